import { useImperativeHandle } from 'react';
import { isWeb, runIn, SANDBOX, useFrame } from './webFrame.web';
import type { WebPageProps } from './webPage';

/** A page of the app's own origin can be looked into; of others the browser tells nothing. */
const pageIn = (frame: HTMLIFrameElement | null): Document | null => {
  const page = frame?.contentDocument;
  return page?.body && isWeb(page.URL) ? page : null;
};

/** The same in a frame of the browser. */
export function WebPage({ uri, ref, ...given }: WebPageProps) {
  const { frame, bridge, opened } = useFrame(given);
  const address = opened || uri;

  useImperativeHandle(ref, () => ({
    run(script) {
      const page = pageIn(frame.current);
      if (page) runIn(page, script);
    },
  }));

  const loaded = () => {
    const { onMoved, onLoaded, onFailed } = given;
    const page = pageIn(frame.current);
    if (!page) return new URL(address).origin === window.location.origin ? onFailed() : onLoaded();
    runIn(page, bridge);
    onMoved(page.URL);
    onLoaded(page.title, page.URL);
  };

  if (!isWeb(address)) return null;
  return (
    <iframe
      // A new frame for each address: the browser's back button stays the app's.
      key={address}
      ref={frame}
      title="网页"
      src={address}
      sandbox={SANDBOX}
      onLoad={loaded}
      style={{ border: 0, width: '100%', height: '100%', display: 'block', background: '#fff' }}
    />
  );
}
