import { type Done, IN_DOUBT_TEXT, NO_REPLY_TEXT } from '../answer';
import { user } from '../context/account';
import { StorageUtils } from '../storage/storage';

/** Answers a write that can be sent again, since twice it does the same: without a reply it may have come through. */
export const mayBeDone =
  <T>(done: Done<T>): Done<T> =>
  (...answer) =>
    answer[0] || answer[1] !== NO_REPLY_TEXT ? done(...answer) : done(false, IN_DOUBT_TEXT);

/** So long an unanswered write is looked for. */
const DAY = 86_400_000;
/** So long one that isn't there may still arrive, when a reload or another tab took its answer away. */
const ON_ITS_WAY = 20_000;
/** Writes that have no answer yet, with those who wait for it. */
const running = new Map<string, (() => void)[]>();

interface Options<Trace, T> {
  /** What is written, such as "order 101": whoever writes the same next looks for this one first. */
  name: string;
  /** Looks for what was written; null: it isn't there, or is not what is wanted now. */
  find(trace: Trace, done: Done<T | null>): void;
  /** Whether the page is still there. An answer that nobody hears leaves the write in doubt. */
  isHeard(): boolean;
  /** An answer has come and nobody hears it: what stands on the pages beneath may have changed. */
  unheard?(): void;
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
 *     const sent = lookFirst<{ last: number }, number>({ name: 'stockin', find, isHeard: () => this.alive });
 *     sent.write({ last: newestId }, (done) => StockService.save(form, done), (ok, id) => …);
 */
export function lookFirst<Trace extends object, T>({
  name,
  find,
  isHeard,
  unheard,
}: Options<Trace, T>): LookFirst<Trace, T> {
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
  const release = () => {
    const waiting = running.get(key) ?? [];
    running.delete(key);
    for (const next of waiting) next();
  };

  const look = (trace: Trace, done: Done<T | null>) =>
    find(trace, (...answer) => {
      if (!isHeard()) return;
      if (answer[0] && answer[1] !== null) forget();
      done(...answer);
    });

  const settle = async (done: Done<T | null>): Promise<void> => {
    const waiting = running.get(key);
    if (waiting) return void waiting.push(() => settle(done));
    const trace = await read();
    if (!isHeard()) return;
    if (!trace) return done(true, null);
    const isOnItsWay = Math.abs(Date.now() - (trace.sentAt ?? 0)) < ON_ITS_WAY;
    look(trace, (...answer) => (isOnItsWay && answer[1] === null ? done(false, NO_REPLY_TEXT) : done(...answer)));
  };

  return {
    settle,
    write: (trace, send, done) =>
      settle(async (ok, found) => {
        if (!ok) return done(false, found === NO_REPLY_TEXT ? IN_DOUBT_TEXT : found);
        if (found !== null) return done(true, found);
        running.set(key, []);
        const sent: Sent = { ...trace, sentAt: Date.now() };
        await keep(sent);
        // What the server knows of has arrived.
        const learn = (more: Partial<Trace>) => void keep({ ...trace, ...more }).then(release);
        send((...answer) => {
          release();
          if (isHeard() && (answer[0] || answer[1] !== NO_REPLY_TEXT)) {
            forget();
            return done(...answer);
          }
          const doubted = { ...(own ?? sent), sentAt: 0 };
          void keep(doubted);
          if (!isHeard()) return unheard?.();
          // It may still arrive: what isn't there yet stays in doubt.
          look(doubted, (...late) => (late[0] && late[1] !== null ? done(true, late[1]) : done(false, IN_DOUBT_TEXT)));
        }, learn);
      }),
  };
}
