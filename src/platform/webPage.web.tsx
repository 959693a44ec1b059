import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { BRIDGE, SANDBOX } from './webFrame.web';
import type { WebPageProps } from './webPage';

const isWeb = (address: string) => /^https?:/.test(address);

/** A page of the app's own origin can be looked into; of others the browser tells nothing. */
const pageIn = (frame: HTMLIFrameElement | null): Document | null => {
  const page = frame?.contentDocument;
  return page?.body && isWeb(page.URL) ? page : null;
};

function runIn(page: Document, script: string): void {
  const element = page.createElement('script');
  element.textContent = script;
  page.body.append(element);
}

/** The same in a frame of the browser. */
export function WebPage({ uri, ref, ...given }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const calls = useRef(given);
  calls.current = given;
  const [opened, setOpened] = useState('');
  const address = opened || uri;

  useImperativeHandle(ref, () => ({
    run(script) {
      const page = pageIn(frame.current);
      if (page) runIn(page, script);
    },
  }));

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (!frame.current || source !== frame.current.contentWindow) return;
      if (typeof data === 'string') return calls.current.onMessage(data);
      const { open } = (data ?? {}) as { open?: unknown };
      if (typeof open === 'string' && isWeb(open) && calls.current.mayLoad(open)) setOpened(open);
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, []);

  const loaded = () => {
    const { onMoved, onLoaded, onFailed } = calls.current;
    const page = pageIn(frame.current);
    if (!page) return new URL(address).origin === window.location.origin ? onFailed() : onLoaded();
    runIn(page, BRIDGE);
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
