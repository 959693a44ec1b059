import { type Done, IN_DOUBT_TEXT, isLost, NO_REPLY_TEXT } from '../answer';
import { user } from '../context/account';
import { feedback } from '../feedback';
import { StorageUtils } from '../storage/storage';

/** Answers a write that can be sent again, since twice it does the same: without a reply it may have come through. */
export const mayBeDone =
  <T>(done: Done<T>): Done<T> =>
  (...answer) =>
    isLost(answer[1]) ? done(false, IN_DOUBT_TEXT) : done(...answer);

/** Deletes what may be gone however that is answered: the reply got lost, or somebody else was first. */
export const deleting =
  (send: (done: Done<unknown>) => void, isGone: (done: Done<boolean>) => void) =>
  (done: Done<unknown>): void =>
    send((...answer) => {
      if (answer[0] || !answer[1]) return done(...answer);
      isGone((ok, gone) => (ok && gone ? done(true, null) : done(...answer)));
    });

/** Said of what another page has written without hearing of it. */
const EARLIER_TEXT = '上次已提交成功，本次未重复提交';
/** So long an unanswered write is looked for. */
const DAY = 86_400_000;
/** So long one that isn't there may still arrive, when a reload or another tab took its answer away. */
const ON_ITS_WAY = 20_000;
/** Writes that have no answer yet, with those who wait for it. They are told of one that has come through. */
const running = new Map<string, ((done?: object) => void)[]>();

interface Options<Trace, T> {
  /** What is written, such as "order 101": whoever writes the same next looks for this one first. */
  name: string;
  /** Looks for what was written; null: it isn't there, or is not what is wanted now. */
  find(trace: Trace, done: Done<T | null>): void;
  /** The server does it some time after it has been asked to: as long as it can't be found it is not sent again. */
  isSlow?: boolean;
}

export interface LookFirst<Trace, T> {
  /** Tells what has become of an earlier write without an answer; null: nothing, the next one may go. */
  settle(done: Done<T | null>): void;
  /**
   * Sends, unless an earlier write has come through after all: then that one is the answer. `trace` tells it from what
   * stood there before; `send` may add to it what it learns on the way, from which others can tell the outcome too.
   */
  write(trace: Trace, send: (done: Done<T>, learn: (more: Partial<Trace>) => void) => void, done: Done<T>): void;
}

/**
 * A write without a reply is neither done nor failed. It is remembered beyond its page, through a reload and in other
 * tabs, and looked for before anything is sent again:
 *
 *     const sent = lookFirst<{ last: number }, number>({ name: 'stockin', find });
 *     sent.write({ last: newestId }, (done) => StockService.save(form, done), (ok, id) => …);
 *
 * `done` hears the outcome also when its page has been left: any answer ends the matter, so that the same can be written
 * once more.
 */
export function lookFirst<Trace extends object, T>({ name, find, isSlow }: Options<Trace, T>): LookFirst<Trace, T> {
  const key = `write_${user.fkFlag}_${user.fkId}_${name}`;
  /** `sentAt`: when it was sent, as long as it may still be on its way. */
  type Sent = Trace & { sentAt?: number };
  /** This page's own write: another tab may have heard of it and forgotten it. */
  let own: Sent | null = null;
  const read = async () => own ?? ((await StorageUtils.getItemAsync(key).catch(() => null)) as Sent | null);
  const keep = (trace: Sent) => {
    own = trace;
    return StorageUtils.setItemAsync(key, trace, DAY).catch(() => false);
  };
  const forget = () => {
    own = null;
    StorageUtils.removeAsync(key).catch(() => {});
  };
  const release = (done?: Sent) => {
    const waiting = running.get(key) ?? [];
    running.delete(key);
    for (const next of waiting) next(done);
  };

  const look = (trace: Trace, done: Done<T | null>) => {
    let isAnswered = false;
    try {
      find(trace, (...answer) => {
        isAnswered = true;
        if (answer[0] && answer[1] !== null) forget();
        done(...answer);
      });
    } catch (error) {
      if (isAnswered) throw error;
      // Another release has kept it in another shape: nobody can look for it any more.
      forget();
      done(true, null);
    }
  };

  const settle = async (done: Done<T | null>, awaited?: Sent): Promise<void> => {
    const waiting = running.get(key);
    if (waiting) return void waiting.push((one) => settle(done, one as Sent));
    const trace = awaited ?? (await read());
    if (!trace) return done(true, null);
    const isOnItsWay = !awaited && Math.abs(Date.now() - (trace.sentAt ?? 0)) < ON_ITS_WAY;
    look(trace, (...answer) => (isOnItsWay && answer[1] === null ? done(false, NO_REPLY_TEXT) : done(...answer)));
  };

  return {
    settle,
    write(trace, send, done) {
      const isAgain = own !== null;
      void settle(async (ok, found) => {
        if (!ok) return done(false, isLost(found) ? IN_DOUBT_TEXT : found);
        if (found !== null) {
          // Who meant a second one learns that it was not sent, once the success has been read.
          if (!isAgain) setTimeout(() => feedback.message(EARLIER_TEXT, 3), 2000);
          return done(true, found);
        }
        running.set(key, []);
        const sent: Sent = { ...trace, sentAt: Date.now() };
        await keep(sent);
        // What the server knows of has arrived.
        const learn = (more: Partial<Trace>) => void keep({ ...trace, ...more }).then(() => release());
        send((...answer) => {
          if (!isLost(answer[1])) {
            forget();
            release(answer[0] ? sent : undefined);
            return done(...answer);
          }
          release();
          const doubted = { ...(own ?? sent), sentAt: isSlow ? sent.sentAt : 0 };
          void keep(doubted);
          // It may still arrive: what isn't there yet stays in doubt.
          look(doubted, (...late) => (late[0] && late[1] !== null ? done(true, late[1]) : done(false, IN_DOUBT_TEXT)));
        }, learn);
      });
    },
  };
}
