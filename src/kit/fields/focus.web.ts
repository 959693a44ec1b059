export const focusedElement = (): unknown => document.activeElement;

/** While an overlay is open, everything beside its host is out of reach for Tab and screen readers. */
export function keepFocusIn(host: unknown, held: boolean): void {
  if (!(host instanceof HTMLElement)) return;
  for (const beside of host.parentElement?.children ?? []) {
    if (beside !== host && beside instanceof HTMLElement) beside.inert = held;
  }
}

/** Moves the focus into a new layer; the result gives it back to where it was, unless the user is elsewhere already. */
export function enterLayer(layer: unknown, before: unknown): () => void {
  if (layer instanceof HTMLElement && !layer.contains(document.activeElement)) layer.focus({ preventScroll: true });
  return () => {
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
