import { type Ref, useImperativeHandle, useRef } from 'react';
import { Platform, StyleSheet } from 'react-native';
import type NativeWebView from 'react-native-webview';
import { loadsInside } from './webAddress';
import { WebView } from './webView';

export interface WebPageHandle {
  /** Runs a script in the page that is shown. */
  run(script: string): void;
}

export interface WebPageProps {
  uri: string;
  /** Whether an address that the page leads to may load here. */
  mayLoad: (url: string) => boolean;
  /** The page is at another address. */
  onMoved: (url: string) => void;
  /** A page has loaded. Its title may be empty, and where it can't be seen there is neither. */
  onLoaded: (title?: string, url?: string) => void;
  onFailed: () => void;
  /** What the page says through `ReactNativeWebView.postMessage`. */
  onMessage: (text: string) => void;
  ref?: Ref<WebPageHandle>;
}

/** A web page that fills its place and scrolls by itself. */
export function WebPage({ uri, mayLoad, onMoved, onLoaded, onFailed, onMessage, ref }: WebPageProps) {
  const view = useRef<NativeWebView>(null);
  useImperativeHandle(ref, () => ({ run: (script) => view.current?.injectJavaScript(`${script};true;`) }));
  return (
    <WebView
      ref={view}
      source={{ uri, headers: { 'TUL-APP': Platform.OS } }}
      originWhitelist={['*']}
      mixedContentMode="always"
      scalesPageToFit={Platform.OS === 'android'}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        loadsInside(url) && (isTopFrame === false || url.startsWith('about:') || mayLoad(url))
      }
      onNavigationStateChange={({ url }) => onMoved(url)}
      onLoad={({ nativeEvent: { title, url } }) => onLoaded(title, url)}
      onError={onFailed}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      style={styles.view}
    />
  );
}

const styles = StyleSheet.create({
  // Fully opaque web views crash some Android versions.
  view: { flex: 1, opacity: 0.99 },
});
