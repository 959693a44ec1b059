import { TextInput } from 'react-native';

/** What elements of a phone's page know of each other. A list carries its own way to scroll. */
interface Element {
  parentElement: Element | null;
  scrollTop: number;
  getBoundingClientRect(): { top: number; bottom: number };
  scrollTo?(to: { y: number }): void;
}

const GAP = 12;

/** Scrolls the field that is being typed in above the keyboard; an iPhone leaves it where it was. */
export function showField(): void {
  const field = TextInput.State.currentlyFocusedInput() as unknown as Element | null;
  let list = field?.parentElement;
  while (list && !list.scrollTo) list = list.parentElement;
  if (!field || !list) return;
  const place = field.getBoundingClientRect();
  const seen = list.getBoundingClientRect();
  // A tall field keeps its first line in sight.
  const hidden = Math.min(place.bottom + GAP - seen.bottom, place.top - seen.top);
  if (hidden > 0) list.scrollTo?.({ y: list.scrollTop + hidden });
}
