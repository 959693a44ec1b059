import { Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import WebView from 'react-native-webview';
import { loadsInside } from './webAddress';

export interface WebFrameProps {
  /** The document's text; without it the page at `uri` is shown. */
  html?: string;
  uri?: string;
  /** Runs in each page that has loaded; it reports through `ReactNativeWebView.postMessage`. */
  script: string;
  onMessage: (text: string) => void;
  /** Whether an address may load here. */
  mayLoad: (url: string) => boolean;
  style?: StyleProp<ViewStyle>;
}

/** A web page as a block of a screen: the screen scrolls it. */
export function WebFrame({ html, uri = '', script, onMessage, mayLoad, style }: WebFrameProps) {
  return (
    <WebView
      source={html === undefined ? { uri, headers: { 'TUL-APP': Platform.OS } } : { html, baseUrl: '' }}
      originWhitelist={['*']}
      mixedContentMode="always"
      scrollEnabled={false}
      mediaPlaybackRequiresUserAction
      androidLayerType="hardware"
      injectedJavaScript={`${script};true;`}
      onMessage={(event) => onMessage(event.nativeEvent.data)}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        loadsInside(url) && (isTopFrame === false || url.startsWith('about:') || mayLoad(url))
      }
      style={[styles.view, style]}
    />
  );
}

const styles = StyleSheet.create({
  // Fully opaque web views crash some Android versions when they are scrolled.
  view: { flex: 1, overflow: 'hidden', opacity: 0.99, backgroundColor: 'transparent' },
});
