import { type Answer, type Done, isLost, UNHEARD_TEXT } from '../answer';
import { feedback } from '../feedback';
import { afterPress } from './afterPress';
import { CHANGED_TEXT } from './sharedRecord';
import { noteEnd, writeAction } from './write';

export interface RowActions<A extends string, R extends object> {
  run(action: A, row: R): void;
  /** The row's buttons are disabled: an action is running, or the row is being loaded again after one. */
  isBusy(row: R): boolean;
}

/**
 * What an action does. It must call `end` once, with the server's answer. A page that it opens after an answer opens only
 * if `isLast`: the user has pressed no other row meanwhile.
 */
export type Flow<R> = (row: R, end: End, isLast: () => boolean) => void;

/** An action that only opens something: nothing is sent. */
export const opening =
  <R>(open: (row: R) => void): Flow<R> =>
  (row, end) => {
    end(false, '');
    open(row);
  };

interface Options<A extends string, R extends object> {
  flows: Record<A, Flow<R>>;
  /** Called when an action begins or ends, to draw the buttons again. */
  changed: () => void;
  /** Loads the whole page again. */
  refresh: (action?: A) => void;
  /** Loads one row again. Without it, the whole page is loaded. */
  renew?: (row: R) => void;
}

/** Recognises a row that has been loaded again during an action. */
const keyOf = (row: { Id?: unknown; id?: unknown }): unknown => row.Id || row.id || row;

/** Gets the server's answer. `end(false, '')` means that nothing was sent. */
export type End = Done<unknown>;

/** Shown when the user presses a button of a row that could not be loaded again yet. */
export const READING_TEXT = '内容可能已变化，正在重新加载';
/** After this time the buttons work again even if the row has not been loaded. The next press loads it. */
const READING = 4000;

/**
 * For the buttons of a list's rows. A row runs only one action at a time. After something was sent, the row is loaded
 * again, also after a failure, and until then its buttons are disabled.
 */
export function rowActions<A extends string, R extends object>(options: Options<A, R>): RowActions<A, R> {
  const { flows, changed, refresh, renew = () => refresh() } = options;
  const running = new Set<unknown>();
  let last: unknown;
  /** Rows that may have changed. `true`: they are still being loaded again. */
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
      // The row has not been loaded again since its last action.
      if (resting.has(row)) {
        feedback.message(READING_TEXT);
        return renew(row);
      }
      last = keyOf(row);
      running.add(last);
      // The press shows what it opens. The page with its buttons is drawn after that, unless the action is over by then.
      afterPress(() => {
        if (running.has(keyOf(row))) changed();
      });
      const end: End = (ok, answer) => {
        running.delete(keyOf(row));
        noteEnd();
        // If only a check before the write had no reply, nothing was sent.
        if (ok || [UNHEARD_TEXT, CHANGED_TEXT].includes(String(answer))) rest(row);
        changed();
        if (ok) refresh(action);
        else if (answer) renew(row);
      };
      flows[action](row, end, () => last === keyOf(row));
    },
  };
}

/**
 * For a row's button that opens a sheet with a form. The row's action ends when the sheet is closed and its write has
 * been answered.
 */
export function sheetWrite(end: End) {
  const action = writeAction();
  let last: Answer<unknown> = [false, ''];
  let isClosed = false;
  return {
    isClosed: (): boolean => isClosed,
    /**
     * After a refusal the sheet stays open, so that the user can try again. It closes after a success, and also after a
     * lost reply or when the record has changed: then the row is loaded again and shows what has happened.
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
