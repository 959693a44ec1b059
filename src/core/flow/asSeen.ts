import { type Done, isLost } from '../answer';
import { toFloat } from '../utils/numbers';
import { isEmpty } from '../utils/records';
import { sharedRecord, type Writing } from './sharedRecord';

interface Seen<R> {
  /** As for `sharedRecord`. */
  name: string;
  /** The record as the page, or a list, shows it. */
  shown: R;
  read(done: Done<R>): void;
  /** The states and amounts that must not have changed, as the server sends them. */
  told(record: R): Record<string, unknown>;
}

/**
 * Records that were found changed, and what they were compared with. If a list has been loaded again and still differs
 * in the same way, the record has not changed: the server only sends it differently in lists and in details.
 */
const known = new Map<string, { text: string; shown: unknown }>();

/** A list may leave out a field, or the cents of a sum: that is no change. */
function isOther(was: unknown, is: unknown): boolean {
  if (isEmpty(was) || isEmpty(is)) return false;
  const [before, now] = [toFloat(was), toFloat(is)];
  return before !== now && (!Number.isInteger(before) || Math.abs(now - before) >= 1);
}

/**
 * For a step on a record that a list or a page shows, such as 确认收货 on an order. The record is read when the button is
 * pressed: the step is sent if states and sums are those on the screen, otherwise the user reads that they have
 * changed. If he has no right to read the record, the step is sent without this check.
 */
export function asSeen<R>(
  { name, shown, read, told }: Seen<R>,
  { send, isDone }: Omit<Writing<R>, 'shown'>,
  done: Done<unknown>,
): void {
  const seen = told(shown);
  const textOf = (now: R) => JSON.stringify(told(now));
  const last = known.get(name);
  const isKnown = (now: R) => last?.shown !== shown && last?.text === textOf(now);
  const isChanged = (now: R) =>
    isDone?.(now) !== isDone?.(shown) ||
    Object.entries(told(now)).some(([field, value]) => isOther(seen[field], value));
  const record = sharedRecord<R>({
    name,
    read: (answer) => read((...now) => (now[0] || !now[1] || isLost(now[1]) ? answer(...now) : answer(true, shown))),
    isChanged: (now) => isChanged(now) && !isKnown(now),
    renew: (now) => known.set(name, { text: textOf(now), shown }),
  });
  record.write({ shown, send, isDone }, done);
}
