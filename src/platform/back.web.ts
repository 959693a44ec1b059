// The browser's history while the app is open. Its back button leads to the entry on the left; the app hears of it, goes back
// within itself, and returns to the topmost one:
//   … page before | the app's own (place 0) | spare (1) | spare (2)
const listeners: (() => boolean)[] = [];
let leaving = false;

/** The spare entries that the app has put upon its own one in the browser's history; the topmost, where it stands. */
let last = 0;
let stood = 0;

const place = () => (history.state as { tessaly?: number } | null)?.tessaly ?? 0;

function spare(): void {
  history.pushState({ tessaly: place() + 1 }, '');
  stood = last = place();
}

/** Safari's back button passes over entries that no press has made, and with them over the whole app. */
function spareOnPress(): void {
  if (place() < 2) spare();
}

/** The browser's back button is the app's back key: a spare entry takes the press, and is returned to. */
function moved(): void {
  const isBack = place() < stood;
  stood = place();
  if (leaving) return;
  if (isBack) for (const listener of [...listeners].reverse()) if (listener()) break;
  if (!leaving && stood < last) history.go(last - stood);
}

export function onBackKey(listener: () => boolean): () => void {
  if (!listeners.length) {
    // A page that is loaded anew stands where it stood.
    stood = place();
    last = Math.max(last, stood);
    if (!last) spare();
    window.addEventListener('popstate', moved);
    window.addEventListener('click', spareOnPress, true);
  }
  listeners.push(listener);
  return () => {
    listeners.splice(listeners.indexOf(listener), 1);
    if (listeners.length) return;
    window.removeEventListener('popstate', moved);
    window.removeEventListener('click', spareOnPress, true);
  };
}

/** Leaves for the page before the app, if there is one. */
export function exitApp(): void {
  leaving = true;
  // The browser may keep the page as it is, to show it again.
  const hide = () => window.addEventListener('pageshow', () => location.reload(), { once: true });
  window.addEventListener('pagehide', hide, { once: true });
  history.go(-1 - place());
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
