import { type Answer, type Done, isLost, UNHEARD_TEXT } from '../answer';
import { feedback } from '../feedback';
import { CHANGED_TEXT } from './sharedRecord';
import { writeAction } from './write';

export interface RowActions<A extends string, R extends object> {
  run(action: A, row: R): void;
  /** The row's buttons rest: an action is under way, or the row has changed, or may have, and is being read again. */
  isBusy(row: R): boolean;
}

interface Options<A extends string, R extends object> {
  /** What each action does; it ends once, with the answer to what it sent. */
  flows: Record<A, (row: R, end: End) => void>;
  /** An action has begun or ended: the page draws its buttons anew. */
  changed: () => void;
  /** The page loads anew. */
  refresh: (action?: A) => void;
  /** Reads one row again where it stands; without it the page loads anew. */
  renew?: (row: R) => void;
  /** Tells a row that has been read again, while its action is under way, from the others. */
  keyOf?: (row: R) => unknown;
}

/** Takes the answer to a write; an empty refusal (`end(false, '')`) means that nothing was sent. */
export type End = Done<unknown>;

/** Said to whoever presses what could not be read again until now. */
export const READING_TEXT = '内容可能已变化，正在重新加载';
/** After so long a row that has not come anew can be pressed, which reads it again. */
const READING = 4000;

/**
 * For the buttons of a list's rows. While an action runs, its row takes no other. Once something has been sent, the row is
 * read again, whatever came of it, and its buttons rest until the new record stands there.
 */
export function rowActions<A extends string, R extends object>(options: Options<A, R>): RowActions<A, R> {
  const { flows, changed, refresh, renew = () => refresh(), keyOf = (row) => row } = options;
  const running = new Set<unknown>();
  /** Rows that have changed, or may have, and whether they are still being read again. */
  const resting = new WeakMap<object, boolean>();
  const rest = (row: R) => {
    resting.set(row, true);
    setTimeout(() => {
      resting.set(row, false);
      changed();
    }, READING);
  };
  return {
    isBusy: (row) => running.has(keyOf(row)) || resting.get(row) === true,
    run(action, row) {
      if (running.has(keyOf(row))) return;
      // It could not be read again until now.
      if (resting.has(row)) {
        feedback.message(READING_TEXT);
        return renew(row);
      }
      running.add(keyOf(row));
      changed();
      flows[action](row, (ok, answer) => {
        running.delete(keyOf(row));
        // Where only a question had no reply, nothing was sent.
        if (ok || [UNHEARD_TEXT, CHANGED_TEXT].includes(String(answer))) rest(row);
        changed();
        if (ok) refresh(action);
        else if (answer) renew(row);
      });
    },
  };
}

/**
 * For a write that is filled in on a sheet which a row's button has opened. The row's action ends when the sheet has closed
 * and its write is over.
 */
export function sheetWrite(end: End) {
  const action = writeAction();
  let last: Answer<unknown> = [false, ''];
  let isClosed = false;
  return {
    /**
     * A refusal leaves the sheet open for another try. A success ends it by `close`, and so does a lost reply: the row tells
     * what has become of it, while a second try might be refused as if the first had failed. Nor does a sheet outlast the
     * record that it was filled in for.
     */
    send(send: (done: Done<unknown>) => void, close: () => void): void {
      action.run((over) =>
        send((...answer) => {
          over(answer[0]);
          if (answer[0] || answer[1]) last = answer;
          if (isClosed) end(...last);
          else if (answer[0] || isLost(answer[1]) || answer[1] === CHANGED_TEXT) close();
        }),
      );
    },
    closed(): void {
      isClosed = true;
      if (!action.running) end(...last);
    },
  };
}

export type SheetWrite = ReturnType<typeof sheetWrite>;
