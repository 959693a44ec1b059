import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { beginWith, isFresh, newKey, tellPressed } from './pressedLinks';
import type { WebFrameProps } from './webFrame';

export const isWeb = (address: string): boolean => /^https?:/.test(address);

/** What a phone's web view gives to its pages. To Safari a bound `postMessage` of the app's would come from the app. */
const BRIDGE = `(function(app){
  window.ReactNativeWebView={postMessage:function(text){app.postMessage(text,'*')}};
})(parent);`;

/** No page takes the whole app elsewhere. */
const CLOSED = 'allow-scripts allow-forms allow-popups allow-modals allow-downloads';

/** For pages that the app itself opens: those of its own origin can be looked into, and see what it keeps. */
export const SANDBOX = `${CLOSED} allow-same-origin`;

interface Framed {
  frame: RefObject<HTMLIFrameElement | null>;
  /** Runs first in a page, which can then speak to the app. */
  bridge: string;
  /** The link that was pressed last, if it belongs here. */
  opened: string;
}

/** Hears what the page in a frame says; links are asked about before they are followed. */
export function useFrame(given: Pick<WebFrameProps, 'onMessage' | 'mayLoad'>): Framed {
  const frame = useRef<HTMLIFrameElement>(null);
  const calls = useRef(given);
  calls.current = given;
  const [key] = useState(newKey);
  const pressedAt = useRef(0);
  const [opened, setOpened] = useState('');

  useLayoutEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (!frame.current || source !== frame.current.contentWindow || typeof data !== 'string') return;
      if (!data.startsWith(key)) return calls.current.onMessage(data, isFresh(pressedAt.current));
      const link = data.slice(key.length);
      if (!link) pressedAt.current = Date.now();
      else if (isWeb(link) && calls.current.mayLoad(link)) setOpened(link);
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, [key]);

  return { frame, bridge: BRIDGE + tellPressed(key), opened };
}

/** Pages that can't be measured get a screen's height and scroll by themselves. */
const closedPage = () => JSON.stringify({ type: 'getheight', height: Math.round(window.innerHeight * 0.8) });

/**
 * Rich text, and what it leads to, runs without access to the app's own origin, and so to what it keeps there. Pages of
 * other origins need their own: many do nothing without their cookies.
 */
export function WebFrame({ html, uri = '', script, onMessage, mayLoad }: WebFrameProps) {
  /** Links that were pressed: each time the same file is saved again. */
  const [presses, setPresses] = useState(0);
  const [hasPage, setHasPage] = useState(false);
  const follow = (link: string) => {
    const isOurs = mayLoad(link);
    if (isOurs) setPresses((before) => before + 1);
    return isOurs;
  };
  const { frame, bridge, opened } = useFrame({ onMessage, mayLoad: follow });
  const [nonce] = useState(newKey);
  const style = { border: 0, width: '100%', height: '100%', display: 'block' };
  // A link may lead to a file, which is saved: the text stays until there is a page.
  const isText = html !== undefined && !hasPage;
  const address = opened || uri;
  const isClosed = opened && new URL(opened).origin === window.location.origin;
  const coming = useRef<HTMLIFrameElement>(null);
  const isAwaited = isText && opened && !isClosed;
  useEffect(() => {
    if (!isAwaited) return;
    // It has loaded only with its last picture. From its beginning on, the app may not read it.
    const look = () => coming.current && !coming.current.contentDocument && setHasPage(true);
    const timer = setInterval(look, 100);
    return () => clearInterval(timer);
  }, [isAwaited]);
  return (
    <>
      {isText ? (
        <iframe
          ref={frame}
          title="内容"
          sandbox="allow-scripts allow-popups"
          srcDoc={`${beginWith(bridge, html, `nonce-${nonce}`)}<script nonce="${nonce}">${script}</script>`}
          style={style}
        />
      ) : null}
      {opened || html === undefined ? (
        <iframe
          key={`${presses} ${address}`}
          ref={isText ? coming : frame}
          title="网页"
          src={isWeb(address) ? address : undefined}
          sandbox={isClosed ? CLOSED : SANDBOX}
          onLoad={({ currentTarget }) => {
            const page = currentTarget.contentDocument;
            if (opened && page && !isWeb(page.URL)) return;
            frame.current = currentTarget;
            setHasPage(true);
            if (!page?.body) return onMessage(closedPage(), false);
            runIn(page, bridge);
            runIn(page, script);
          }}
          style={isText ? { ...style, position: 'absolute', visibility: 'hidden' } : style}
        />
      ) : null}
    </>
  );
}

export function runIn(page: Document, script: string): void {
  const element = page.createElement('script');
  element.textContent = script;
  page.body.append(element);
}
