import { useEffect, useRef, useState } from 'react';
import type { WebFrameProps } from './webFrame';

/** What a phone's web view gives to its pages; links are asked about before they are followed. */
export const BRIDGE = `window.ReactNativeWebView={postMessage:function(text){parent.postMessage(text,'*')}};
document.addEventListener('click',function(event){
  var link=event.target.closest&&event.target.closest('a[href]');
  if(!link||!/^http/.test(link.href)||/^#/.test(link.getAttribute('href')))return;
  event.preventDefault();
  parent.postMessage({open:link.href},'*');
});`;

/** No page takes the whole app elsewhere. */
export const SANDBOX = 'allow-scripts allow-same-origin allow-forms allow-popups allow-modals allow-downloads';

/** Pages of another origin can't be measured: they get a screen's height and scroll by themselves. */
const closedPage = () => JSON.stringify({ type: 'getheight', height: Math.round(window.innerHeight * 0.8) });

/** Rich text runs without access to the app's own origin, and so to what it keeps there. */
export function WebFrame({ html, uri = '', script, onMessage, mayLoad }: WebFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const calls = useRef({ onMessage, mayLoad });
  calls.current = { onMessage, mayLoad };
  const [opened, setOpened] = useState('');

  useEffect(() => {
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (!frame.current || source !== frame.current.contentWindow) return;
      if (typeof data === 'string') return calls.current.onMessage(data);
      const { open } = (data ?? {}) as { open?: unknown };
      if (typeof open === 'string' && /^https?:/.test(open) && calls.current.mayLoad(open)) setOpened(open);
    };
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, []);

  const style = { border: 0, width: '100%', height: '100%', display: 'block' };
  if (html !== undefined && !opened) {
    return (
      <iframe
        ref={frame}
        title="内容"
        sandbox="allow-scripts allow-popups"
        srcDoc={`${html}<script>${BRIDGE}${script}</script>`}
        style={style}
      />
    );
  }
  const address = opened || uri;
  return (
    <iframe
      key={address}
      ref={frame}
      title="网页"
      src={/^https?:/.test(address) ? address : undefined}
      sandbox={SANDBOX}
      onLoad={() => {
        const page = frame.current?.contentDocument;
        if (!page?.body) return calls.current.onMessage(closedPage());
        const element = page.createElement('script');
        element.textContent = BRIDGE + script;
        page.body.append(element);
      }}
      style={style}
    />
  );
}
