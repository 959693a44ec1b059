import { type Ref, useState } from 'react';
import NativeWebView, { type WebViewProps } from 'react-native-webview';

const AT_ONCE = 10_000;

/** A web view that outlives its process: the system ends one to gain memory, which leaves the view blank. */
export function WebView({ ref, ...props }: WebViewProps & { ref?: Ref<NativeWebView> }) {
  const [renewed, setRenewed] = useState(0);
  const renew = () => {
    // A page that has ended a new one's process at once would do so again.
    if (Date.now() - renewed > AT_ONCE) setRenewed(Date.now());
  };
  return (
    <NativeWebView
      // A new one takes its place: text that the app gave can't be reloaded.
      key={renewed}
      ref={ref}
      {...props}
      onContentProcessDidTerminate={renew}
      onRenderProcessGone={renew}
    />
  );
}
