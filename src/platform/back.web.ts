const listeners: (() => boolean)[] = [];
let leaving = false;

// The browser's back button is the app's back key: one spare history entry takes each press.
const spare = () => history.pushState({ tessaly: 1 }, '');

function pressed(): void {
  if (leaving) return;
  spare();
  for (const listener of [...listeners].reverse()) if (listener()) return;
}

export function onBackKey(listener: () => boolean): () => void {
  if (!listeners.length && !(history.state as { tessaly?: number } | null)?.tessaly) spare();
  if (!listeners.length) window.addEventListener('popstate', pressed);
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.indexOf(listener), 1);
    if (!listeners.length) window.removeEventListener('popstate', pressed);
  };
}

/** Leaves for the page before the app; `left` comes only where there is one. */
export function exitApp(left = () => {}): void {
  leaving = true;
  const hide = () => {
    left();
    // The browser may keep the page as it is, to show it again.
    window.addEventListener('pageshow', () => location.reload(), { once: true });
  };
  window.addEventListener('pagehide', hide, { once: true });
  history.go(-2);
  setTimeout(() => {
    leaving = false;
  }, 500);
}

export function shortNotice(text: string): void {
  const box = document.createElement('div');
  box.textContent = text;
  box.setAttribute('role', 'status');
  box.style.cssText =
    'position:fixed;left:50%;bottom:80px;transform:translateX(-50%);padding:8px 16px;border-radius:18px;background:#1F2329;color:#fff;font:13px sans-serif;z-index:9999';
  document.body.append(box);
  setTimeout(() => box.remove(), 2000);
}
