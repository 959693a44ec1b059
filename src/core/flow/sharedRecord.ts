import { type Done, IN_DOUBT_TEXT, isLost } from '../answer';

/** Said when somebody else has changed what the page shows. */
export const CHANGED_TEXT = '内容已被他人更新，请核对后再提交';

interface Options<R> {
  read(done: Done<R>): void;
  /** What the write builds on: where this differs, somebody has been there. */
  print(record: R): string;
  /** Shows the record as it is now, after anything but a success. */
  renew(record: R, isChanged: boolean): void;
}

interface Writing<R> {
  /** The record as the page shows it. */
  shown: R;
  send(done: Done<unknown>): void;
  /** Whether a record that has changed bears what is written: then this write did it, not somebody else. */
  isDone(record: R): boolean;
}

/**
 * Writes on a record that others change, too. It is read before anything is sent, so that nobody's work is undone unseen,
 * and after a refusal or a lost reply, so that the page shows what is true.
 */
export function sharedRecord<R>({ read, print, renew }: Options<R>) {
  /** The last write has no answer. */
  let isDoubted = false;
  return {
    write({ shown, send, isDone }: Writing<R>, done: Done<unknown>): void {
      /** Ends the write if it is done, or can't be looked for; else `then` goes on. */
      const look = (then: (now: R, isChanged: boolean) => void, unread?: string) =>
        read((ok, now) => {
          if (!ok) return done(false, isDoubted ? IN_DOUBT_TEXT : (unread ?? now));
          const isChanged = print(now) !== print(shown);
          if (!isChanged || !isDoubted || !isDone(now)) return then(now, isChanged);
          isDoubted = false;
          done(true, now);
        });
      look((before, isTaken) => {
        if (isTaken) {
          renew(before, true);
          return done(false, CHANGED_TEXT);
        }
        send((...answer) => {
          isDoubted = isLost(answer[1]);
          if (answer[0]) return done(...answer);
          const why = isDoubted ? IN_DOUBT_TEXT : answer[1];
          look((now, isChanged) => {
            renew(now, isChanged);
            done(false, why);
          }, why);
        });
      });
    },
  };
}
