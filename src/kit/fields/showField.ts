import { TextInput } from 'react-native';
import { listAround } from '@/platform/listAround';

const GAP = 12;

/** Scrolls the field that is being typed in above the keyboard; an iPhone leaves it where it was. */
export function showField(): void {
  const field = TextInput.State.currentlyFocusedInput() as unknown as Element | null;
  const list = field && listAround(field);
  if (!list) return;
  const place = field.getBoundingClientRect();
  // A tall field keeps its first line in sight.
  const hidden = Math.min(place.bottom + GAP - list.seen.bottom, place.top - list.seen.top);
  if (hidden > 0) list.move(hidden);
}
