import { useState } from 'react';
import { Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { newKey, tellPressed } from './pressedLinks';
import { loadsInside } from './webAddress';
import { WebView } from './webView';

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

/** A web page as a block of a screen: the screen scrolls it. Out of rich text only a pressed link opens other apps. */
export function WebFrame({ html, uri = '', script, onMessage, mayLoad, style }: WebFrameProps) {
  const [key] = useState(newKey);
  const page = html?.replace('<head>', () => `<head><script>${tellPressed(key, false)}</script>`);
  return (
    <WebView
      source={page === undefined ? { uri, headers: { 'TUL-APP': Platform.OS } } : { html: page, baseUrl: '' }}
      originWhitelist={['*']}
      mixedContentMode="always"
      scrollEnabled={false}
      mediaPlaybackRequiresUserAction
      androidLayerType="hardware"
      injectedJavaScript={`${script};true;`}
      onMessage={({ nativeEvent: { data } }) =>
        data.startsWith(key) ? loadsInside(data.slice(key.length)) : onMessage(data)
      }
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        loadsInside(url, html === undefined) && (isTopFrame === false || url.startsWith('about:') || mayLoad(url))
      }
      style={[styles.view, style]}
    />
  );
}

const styles = StyleSheet.create({
  // Fully opaque web views crash some Android versions when they are scrolled.
  view: { flex: 1, overflow: 'hidden', opacity: 0.99, backgroundColor: 'transparent' },
});
