import { useRef, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { beginWith, isFresh, newKey, tellPressed } from './pressedLinks';
import { loadsInside } from './webAddress';
import { WebView } from './webView';

export interface WebFrameProps {
  /** The document's text; without it the page at `uri` is shown. */
  html?: string;
  uri?: string;
  /** Runs in each page that has loaded; it reports through `ReactNativeWebView.postMessage`. */
  script: string;
  /** What a page says, be it the script or the page's own. `isPressed`: somebody has just pressed a picture in it. */
  onMessage: (text: string, isPressed: boolean) => void;
  /** Whether an address may load here. */
  mayLoad: (url: string) => boolean;
  style?: StyleProp<ViewStyle>;
}

/** A web page as a block of a screen: the screen scrolls it. Out of rich text only a pressed link leads anywhere. */
export function WebFrame({ html, uri = '', script, onMessage, mayLoad, style }: WebFrameProps) {
  const [key] = useState(newKey);
  const pressedAt = useRef(0);
  /** The link that was pressed last, if it belongs here, and when. */
  const [opened, setOpened] = useState({ link: '', time: '' });
  const page = opened.link || html === undefined ? undefined : beginWith(tellPressed(key), html);
  const hear = (data: string) => {
    if (!data.startsWith(key)) return onMessage(data, page === undefined || isFresh(pressedAt.current));
    const link = data.slice(key.length);
    if (!link) pressedAt.current = Date.now();
    else if (loadsInside(link) && mayLoad(link)) setOpened({ link, time: `${Date.now()}` });
  };
  // A file leaves the text where it is. Its link leads on once more, though only a source that has changed is loaded.
  const address = { uri: opened.link || uri, headers: { 'TUL-APP': Platform.OS }, baseUrl: opened.time };
  return (
    <WebView
      source={page === undefined ? address : { html: page, baseUrl: '' }}
      originWhitelist={['*']}
      mixedContentMode="always"
      scrollEnabled={false}
      mediaPlaybackRequiresUserAction
      androidLayerType="hardware"
      injectedJavaScript={`${script};true;`}
      onMessage={({ nativeEvent }) => hear(nativeEvent.data)}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        loadsInside(url, html === undefined) &&
        (isTopFrame === false || url.startsWith('about:') || (page === undefined && mayLoad(url)))
      }
      style={[styles.view, style]}
    />
  );
}

const styles = StyleSheet.create({
  // Fully opaque web views crash some Android versions when they are scrolled.
  view: { flex: 1, overflow: 'hidden', opacity: 0.99, backgroundColor: 'transparent' },
});
