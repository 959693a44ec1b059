import { type Done, IN_DOUBT_TEXT, isLost } from '../answer';
import { user } from '../context/account';
import { isAhead, mayComeUntil } from './lookFirst';

/** Said when the record is another one than the page shows. */
export const CHANGED_TEXT = '内容已有更新，请核对后再提交';

/** Writes under way, by their record, with those who wait for them: a page may be left, and opened again, meanwhile. */
const running = new Map<string, (() => void)[]>();
/** Records whose last write has no answer, until when the server may still be busy with it, and what it writes. */
const doubted = new Map<string, { until: number; wanted?: string }>();

/** What of a record is another than it was shown. */
export const changesOf = <R extends object>(now: R, shown?: Partial<R> | null): Partial<R> => {
  const isOther = ([name, value]: [string, unknown]) => value !== shown?.[name as keyof R];
  return Object.fromEntries(Object.entries(now).filter(isOther)) as Partial<R>;
};

/** For records that are another where this of them is. */
export const differsIn =
  <R>(print: (record: R) => unknown) =>
  (now: R, shown: R): boolean =>
    print(now) !== print(shown);

interface Options<R> {
  /** The record, such as "order 101", whichever page writes on it. */
  name: string;
  read(done: Done<R>): void;
  /** Whether somebody has changed what the write builds on. */
  isChanged(now: R, shown: R): boolean;
  /** Shows the record as it is now, after anything but a success. */
  renew?(record: R, isChanged: boolean): void;
}

export interface Writing<R> {
  /** The record as the page shows it. */
  shown: R;
  send(done: Done<unknown>): void;
  /**
   * Whether a record that has changed bears what is written: then this write did it, not somebody else. Without it a lost
   * reply stays one, and whoever sent looks what has become of it.
   */
  isDone?(record: R): boolean;
  /** What will stand there. The same may be sent again while the server may still be busy with it; anything else waits. */
  wanted?: string;
}

/**
 * For a record that several people change. It is read just before a write: if a colleague has changed it since it was shown,
 * nothing is sent, and the page gets the record as it is now (`renew`). It is read again after a refusal or a lost reply, so
 * that the page shows what is true. One's own writes on it follow each other, also when the page of the first has been left.
 */
export function sharedRecord<R>({ name, read, isChanged, renew }: Options<R>) {
  const key = `${user.fkFlag}_${user.fkId}_${name}`;

  /** `isOwn`: what has changed may be what was written here before. */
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
    /** Ends the write if it is done, or can't be looked for; else `then` goes on. */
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
        // Done a second time, the first may still follow.
        else if (!last || !isAhead(last.until)) doubted.delete(key);
        // Who thinks better of it has sent nothing.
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

  /** For the page that opens: what is being written is part of what it shows. */
  const open = (done: Done<R>): void => {
    const waiting = running.get(key);
    if (waiting) waiting.push(() => open(done));
    else read(done);
  };

  return { write: (writing: Writing<R>, done: Done<unknown>) => write(writing, done), read: open };
}
