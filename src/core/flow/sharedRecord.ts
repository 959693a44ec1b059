import { type Done, IN_DOUBT_TEXT, isLost } from '../answer';
import { user } from '../context/account';
import { isAhead, mayComeUntil } from './lookFirst';
import { thisLogin } from './thisLogin';

/** Shown when the record has changed since the page loaded it. */
export const CHANGED_TEXT = '内容已有更新，请核对后再提交';

/** Records that are being written, and the calls that wait for that. The page may have been closed and opened again. */
const running = new Map<string, (() => void)[]>();
/**
 * Records whose last write has no answer. `until`: the server may still be working on it. `wanted`: what was written.
 */
const doubted = new Map<string, { until: number; wanted?: string }>();

/** The fields of a record that differ from those shown. */
export const changesOf = <R extends object>(now: R, shown?: Partial<R> | null): Partial<R> => {
  const isOther = ([name, value]: [string, unknown]) => value !== shown?.[name as keyof R];
  return Object.fromEntries(Object.entries(now).filter(isOther)) as Partial<R>;
};

/** For `isChanged`: compares only what `print` returns. */
export const differsIn =
  <R>(print: (record: R) => unknown) =>
  (now: R, shown: R): boolean =>
    print(now) !== print(shown);

interface Options<R> {
  /** The record's name, such as "order 101": the same on every page that writes it. */
  name: string;
  read(done: Done<R>): void;
  /** Whether a colleague has changed something that matters for the write. */
  isChanged(now: R, shown: R): boolean;
  /** Gets the current record, to show it, unless the write succeeded. */
  renew?(record: R, isChanged: boolean): void;
}

export interface Writing<R> {
  /** The record as the page shows it. */
  shown: R;
  send(done: Done<unknown>): void;
  /**
   * Whether the changed record contains what was written: then this write has succeeded, although its reply got lost.
   * Without it, the caller has to find out by himself.
   */
  isDone?(record: R): boolean;
  /**
   * The new content as a text. After a lost reply only the same content may be sent again at once; another has to wait.
   */
  wanted?: string;
}

/**
 * For a record that several people change. It is read just before a write: if a colleague has changed it since it was
 * shown, nothing is sent, and the page gets the record as it is now (`renew`). It is read again after a refusal or a
 * lost reply, so that the page shows what is true. Several writes of the same user run one after the other, also from
 * different pages.
 */
export function sharedRecord<R>({ name, read, isChanged, renew }: Options<R>) {
  const key = `${user.fkFlag}_${user.fkId}_${name}`;

  /** `isOwn`: a change may come from an earlier write of this user. */
  function write(writing: Writing<R>, done: Done<unknown>, isOwn = doubted.has(key)): void {
    const waiting = running.get(key);
    if (waiting) return void waiting.push(() => write(writing, done, true));
    running.set(key, []);
    const { shown, send, isDone, wanted } = writing;
    const end: Done<unknown> = (...answer) => {
      const next = running.get(key) ?? [];
      running.delete(key);
      done(...answer);
      for (const step of next) step();
    };
    /** Loads the record. Ends the write if it has already succeeded, or if loading fails; otherwise calls `then`. */
    const look = (isMine: boolean, then: (now: R, isOther: boolean) => void, unread?: string) =>
      read((ok, now) => {
        if (!ok) return end(false, isMine ? IN_DOUBT_TEXT : (unread ?? now));
        const isOther = isChanged(now, shown);
        if (!isOther || !isMine || !isDone?.(now)) return then(now, isOther);
        doubted.delete(key);
        end(true, now);
      });
    look(isOwn, (before, isTaken) => {
      if (isTaken) {
        renew?.(before, true);
        return end(false, CHANGED_TEXT);
      }
      const last = doubted.get(key);
      const isSame = wanted !== undefined && wanted === last?.wanted;
      if (last && !isSame && isAhead(last.until)) return end(false, IN_DOUBT_TEXT);
      const sentAt = Date.now();
      send((...answer) => {
        const isUnheard = isLost(answer[1]);
        if (isUnheard) doubted.set(key, { until: mayComeUntil(sentAt), wanted });
        // The first write may still arrive after the second: then keep the note.
        else if (!last || !isAhead(last.until)) doubted.delete(key);
        // An empty refusal: the user has cancelled, and nothing was sent.
        if (answer[0] || !answer[1] || !isDone) return end(...answer);
        const why = isUnheard ? IN_DOUBT_TEXT : answer[1];
        const show = (now: R, isOther: boolean) => {
          renew?.(now, isOther);
          end(false, why);
        };
        look(isUnheard, show, why);
      });
    });
  }

  /** Loads the record for a page that opens. It waits for a running write, to show its result. */
  const open = (done: Done<R>): void => {
    const waiting = running.get(key);
    if (waiting) waiting.push(() => open(done));
    else read(done);
  };

  return {
    write(writing: Writing<R>, done: Done<unknown>): void {
      const isSameLogin = thisLogin();
      // The record is read first, and somebody else may have logged in by then.
      const send = (sent: Done<unknown>) => (isSameLogin() ? writing.send(sent) : sent(false, ''));
      write({ ...writing, send }, done);
    },
    read: open,
  };
}
