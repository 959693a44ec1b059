import { afterPress } from '@/core/flow/afterPress';

/** The layer that takes the focus once it shows. */
let entered: HTMLElement | undefined;

/** What had the focus last: a button that is disabled while its press is under way loses it. */
let last: EventTarget | null = null;
document.addEventListener('focusin', ({ target }) => {
  last = target;
});
const isOff = (element: unknown) => element instanceof HTMLButtonElement && element.disabled;

export const focusedElement = (): unknown => entered ?? (isOff(last) ? last : document.activeElement);

/**
 * Runs a step for which a browser lays out the whole page: after the press has been answered, or with the next key, which is
 * meant for what has opened.
 */
function onceShown(step: (key?: Event) => void): void {
  document.addEventListener('keydown', step, { capture: true, once: true });
  afterPress(() => {
    document.removeEventListener('keydown', step, true);
    step();
  });
}

let isHeld = false;

/** While an overlay is open, everything beside its host is out of reach for Tab and screen readers. */
export function keepFocusIn(host: unknown, held: boolean): void {
  isHeld = held;
  const hold = () => {
    if (!(host instanceof HTMLElement)) return;
    for (const beside of host.parentElement?.children ?? []) {
      if (beside !== host && beside instanceof HTMLElement) beside.inert = isHeld;
    }
  };
  if (held) onceShown(hold);
  else hold();
}

/** Where the focus was when each layer came. */
const origins = new WeakMap<Node, unknown>();

/** The element itself, or what opened the layer with which it has gone: a menu goes before what its entry opens. */
function standing(element: unknown): HTMLElement | null {
  if (!(element instanceof HTMLElement)) return null;
  if (element.isConnected) return element;
  let layer: Node | null = element;
  while (layer && !origins.has(layer)) layer = layer.parentNode;
  return layer && standing(origins.get(layer));
}

/**
 * Moves the focus into a new layer. The returned function gives it back to where it was, unless the user is elsewhere
 * already.
 */
export function enterLayer(layer: unknown, before: unknown): () => void {
  if (layer instanceof HTMLElement) origins.set(layer, before);
  const waits = layer instanceof HTMLElement && !layer.contains(document.activeElement);
  entered = waits ? layer : undefined;
  if (waits)
    onceShown((key) => {
      if (entered !== layer) return;
      entered = undefined;
      if (layer.contains(document.activeElement)) return;
      layer.focus({ preventScroll: true });
      key?.stopPropagation();
    });
  return () => {
    if (entered === layer) entered = undefined;
    const opener = standing(before);
    const giveBack = () => {
      const now = document.activeElement;
      const isFree = !now || now === document.body || (layer instanceof HTMLElement && layer.contains(now));
      if (isFree && opener?.isConnected) opener.focus({ preventScroll: true });
    };
    giveBack();
    // The button of a row is disabled until its sheet has gone.
    if (isOff(opener)) afterPress(giveBack);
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

/** What is drawn as a box is pressed neither by browsers nor by react-native-web: pages would scroll, links lead nowhere. */
const boxes: Record<string, string> = {
  ' ': ['checkbox', 'radio', 'tab', 'switch', 'option', 'menuitem', 'treeitem']
    .map((role) => `div[role=${role}]`)
    .join(),
  Enter: '[role=link]:not(a)',
};

const pressBox = (event: KeyboardEvent) => {
  const control = event.target;
  // A key that is meant for what has just opened is not for the page beneath.
  if (entered || !(control instanceof HTMLElement) || !control.matches(boxes[event.key] ?? 'none')) return;
  event.preventDefault();
  if (event.repeat) return;
  // Where it stands: the next box, pressed soon after, is no second tap on this one.
  const { x: clientX, y: clientY } = control.getBoundingClientRect();
  control.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY }));
};
// On the way down: react-native-web keeps Enter to itself.
document.addEventListener('keydown', pressBox, true);

export const selectsNumbers = false;
