import { afterPress } from '@/core/flow/afterPress';

export const focusedElement = (): unknown => document.activeElement;

let isHeld = false;

/**
 * While an overlay is open, everything beside its host is out of reach for Tab and screen readers: from the moment in which
 * it shows, since a browser then looks at the whole page anew.
 */
export function keepFocusIn(host: unknown, held: boolean): void {
  isHeld = held;
  const hold = () => {
    if (!(host instanceof HTMLElement)) return;
    for (const beside of host.parentElement?.children ?? []) {
      if (beside !== host && beside instanceof HTMLElement) beside.inert = isHeld;
    }
  };
  if (held) afterPress(hold);
  else hold();
}

/** Moves the focus into a new layer; the result gives it back to where it was, unless the user is elsewhere already. */
export function enterLayer(layer: unknown, before: unknown): () => void {
  let isOpen = true;
  // Once it shows, too.
  afterPress(() => {
    if (isOpen && layer instanceof HTMLElement && !layer.contains(document.activeElement))
      layer.focus({ preventScroll: true });
  });
  return () => {
    isOpen = false;
    const now = document.activeElement;
    const isFree = !now || now === document.body || (layer instanceof HTMLElement && layer.contains(now));
    if (isFree && before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true });
  };
}

export function onEscape(pressed: () => boolean): () => void {
  const key = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.isComposing && pressed()) event.preventDefault();
  };
  // On the way down: text fields keep their keys to themselves.
  document.addEventListener('keydown', key, true);
  return () => document.removeEventListener('keydown', key, true);
}

export const selectsNumbers = false;
