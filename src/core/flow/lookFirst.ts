import { type Done, IN_DOUBT_TEXT, isLost, MISSING_TEXT, NO_REPLY_TEXT, SLOW_TEXT } from '../answer';
import { user } from '../context/account';
import { feedback } from '../feedback';
import { StorageUtils } from '../storage/storage';

/**
 * For a write that does the same when it is sent twice, such as a changed name. After a lost reply its caller is told that
 * the outcome is open and the same may be sent again.
 */
export const mayBeDone =
  <T>(done: Done<T>): Done<T> =>
  (...answer) =>
    isLost(answer[1]) ? done(false, IN_DOUBT_TEXT) : done(...answer);

/**
 * For what is to be deleted. After a refusal or a lost reply `isGone` looks whether it is still there: if it is not, an
 * earlier try or somebody else has deleted it, and that is a success. `isGone` is given the refusal, since a server that
 * refuses everything has deleted nothing.
 */
export const deleting =
  (send: (done: Done<unknown>) => void, isGone: (done: Done<boolean>, refusal: string) => void) =>
  (done: Done<unknown>): void =>
    send((...answer) => {
      if (answer[0] || !answer[1]) return done(...answer);
      isGone((ok, gone) => (ok && gone ? done(true, null) : done(...answer)), answer[1]);
    });

/** So long a server's lists may lack what it has written. */
export const BEHIND = 2000;

/**
 * Looks for what was written until `endedAt`. Where it is missing so soon after, the server's lists may only be behind: it
 * is looked for once more, two seconds after the write.
 */
export function catchUp<T>(
  endedAt: number,
  read: (done: Done<T>) => void,
  lacks: (found: T) => boolean,
  done: Done<T>,
): void {
  const wait = endedAt + BEHIND - Date.now();
  read((...answer) => {
    if (wait <= 0 || !answer[0] || !lacks(answer[1])) return done(...answer);
    setTimeout(() => read(done), Math.min(wait, BEHIND));
  });
}

/** Said of what another page has written without hearing of it. */
const EARLIER_TEXT = '上次已提交成功，本次未重复提交';
/** Why nobody can look for a write: what would tell it from others may not be read. */
const HIDDEN = '无法核对上次提交的结果';
/** So long an unanswered write is looked for. */
const DAY = 86_400_000;
/** So long one that isn't there may still arrive, when a reload or another tab took its answer away. */
const ON_ITS_WAY = 20_000;
/** Until when a write whose answer got lost may still be done: one that was waited for in vain keeps the server busy. */
export const mayComeUntil = (sentAt: number): number => (Date.now() - sentAt > 25_000 ? Date.now() + ON_ITS_WAY : 0);
/** Whether that time is still to come, unless the phone's clock has been set back. */
export const isAhead = (until: number, longest = ON_ITS_WAY): boolean => {
  const left = until - Date.now();
  return left > 0 && left <= longest;
};
/** What has been sent and has no answer yet. */
interface Sent {
  trace: object | null;
  parts: unknown[];
  since: number;
  /** Until then it may still arrive. */
  until: number;
  /** When its answer came, or got lost. */
  endedAt?: number;
}
/** Writes under way, with those who wait for them. They are told of one that has come through. */
let running: { key: string; parts: unknown[]; waiting: ((done?: Sent) => void)[] }[] = [];
/** Notes are changed one after the other: several writes of one name stand in one. */
let noting: Promise<unknown> = Promise.resolve();

const share = (some: unknown[], others: unknown[]) => some.some((part) => others.includes(part));

interface Options<Trace, T> {
  /** What is written, such as "order 101": whoever writes the same next looks for this one first. */
  name: string;
  /** What of that name it is, such as a text, or each goods of an order: who writes none of it writes something else. */
  what?(): (string | number)[];
  /** Looks for what was written; null: it isn't there. A refusal: nobody can tell. */
  find(trace: Trace, done: Done<T | null>): void;
  /** So long after the call the server may still do it: until then what isn't there is not sent again. */
  takes?: number;
  /** Done twice it does no harm: where the server was late, nobody has to wait until it may be sent again. */
  isHarmless?: boolean;
}

export interface LookFirst<Trace, T> {
  /** Tells what has become of an earlier write without an answer; null: nothing, the next one may go. */
  settle(done: Done<T | null>): void;
  /** The same for whoever is about to send: where nobody can tell, that is his to decide. */
  agree(done: Done<T | null>): void;
  /**
   * Sends, unless an earlier write has come through after all: then that one is the answer. `trace` tells it from what
   * stood there before (see `beforehand`); `send` may add to it what it learns on the way, from which others can tell the
   * outcome too.
   */
  write(trace: Trace | null, send: (done: Done<T>, learn: (more: Partial<Trace>) => void) => void, done: Done<T>): void;
}

/**
 * Called before a new record is written: reads what is there already, so that the new one can be found later. Without a
 * reply nothing is written. A user who is refused that question (he may write such records, but not list them) writes all
 * the same: `next` gets null then, and if the reply to his write gets lost, he is asked before it is sent again.
 */
export const beforehand = <T>(
  read: (done: Done<T>) => void,
  next: (known: T | null) => void,
  done: Done<never>,
): void =>
  read((ok, known) => {
    if (ok) next(known);
    else if (!known || isLost(known)) done(false, known);
    else next(null);
  });

/**
 * For a write that must not happen twice: an order, a document, a comment. When its reply gets lost, nobody knows whether
 * it happened. So it is remembered on the device, also after its page has been left, after a reload and in other tabs.
 * Whoever sends the same again waits until it has been looked for: if it is there, that is the answer, and nothing is sent.
 *
 *     const sent = lookFirst<{ last: number }, number>({ name: 'stockin', find });
 *     sent.write({ last: newestId }, (done) => StockService.save(form, done), (ok, id) => …);
 *
 * Any answer, a refusal too, ends the matter: the same can be written once more then. `done` hears it also when the page has
 * been left.
 */
export function lookFirst<Trace extends object, T>(options: Options<Trace, T>): LookFirst<Trace, T> {
  const { name, what = () => [''], find, takes = 0, isHarmless } = options;
  const longest = Math.max(takes, ON_ITS_WAY);
  const doubt = takes ? SLOW_TEXT : IN_DOUBT_TEXT;
  const key = `write_${user.fkFlag}_${user.fkId}_${name}`;
  /** This page's own writes: another tab may have heard of them and forgotten them. */
  let own: Sent[] = [];

  const read = async (): Promise<Sent[]> => {
    const kept = await StorageUtils.getItemAsync(key).catch(() => null);
    return Array.isArray(kept) ? kept.filter(({ since }) => Date.now() - since < DAY) : [];
  };
  /** Notes a write in the place of those that share a part with it, or only lets these go. */
  const note = (parts: unknown[], ...sent: Sent[]) => {
    const renewed = (all: Sent[]) => [...all.filter((one) => !share(one.parts, parts)), ...sent];
    own = renewed(own);
    noting = noting.then(async () => {
      const all = renewed(await read());
      await (all.length ? StorageUtils.setItemAsync(key, all, DAY) : StorageUtils.removeAsync(key)).catch(() => {});
    });
    return noting;
  };

  const look = (sent: Sent, done: Done<T | null>) => {
    if (!sent.trace) return done(false, HIDDEN);
    let isAnswered = false;
    try {
      const read = (told: Done<T | null>) => find(sent.trace as Trace, told);
      const isMissing = (found: T | null) => found === null;
      catchUp(sent.endedAt ?? 0, read, isMissing, (...answer) => {
        isAnswered = true;
        if (answer[0] && answer[1] !== null) void note(sent.parts);
        done(...answer);
      });
    } catch (error) {
      if (isAnswered) throw error;
      // Another release has kept it in another shape: nobody can look for it any more.
      void note(sent.parts);
      done(true, null);
    }
  };

  /** Looks for one after the other, until one is there or nobody can tell. */
  const lookForEach = ([sent, ...others]: Sent[], done: Done<T | null>): void => {
    if (!sent) return done(true, null);
    const mayArrive = isAhead(sent.until, longest);
    look(sent, (...answer) => {
      const isMissing = answer[0] && answer[1] === null;
      // A server that is busy placing it may be too busy to tell: so early, sent again it would be there twice.
      if (mayArrive && (isMissing || (!answer[0] && answer[1]))) done(false, NO_REPLY_TEXT);
      else if (isMissing) lookForEach(others, done);
      else done(...answer);
    });
  };

  const settle = async (parts: unknown[], done: Done<T | null>): Promise<void> => {
    const before = running.find((one) => one.key === key && share(one.parts, parts));
    if (before) return void before.waiting.push((sent) => (sent ? look(sent, done) : settle(parts, done)));
    await noting;
    const kept = (await read()).filter(({ since }) => own.every((one) => one.since !== since));
    lookForEach(
      [...own, ...kept].filter((one) => share(one.parts, parts)),
      done,
    );
  };

  const agree = (parts: unknown[], done: Done<T | null>): void =>
    void settle(parts, (...answer) => {
      if (answer[0]) return done(...answer);
      if (!answer[1] || isLost(answer[1])) return done(false, answer[1] && doubt);
      feedback.ask({
        title: '上次提交的结果未知',
        text: '可能已提交成功，现在无法核对。再次提交可能会重复。',
        buttons: [
          { text: '再次提交', press: () => done(true, null) },
          { text: '取消', main: true, press: () => done(false, '') },
        ],
      });
    });

  return {
    settle: (done) => void settle(what(), done),
    agree: (done) => agree(what(), done),
    write(trace, send, done) {
      const parts = what();
      const isAgain = own.some((one) => share(one.parts, parts));
      const begin = async () => {
        const mine = { key, parts, waiting: [] as ((done?: Sent) => void)[] };
        running.push(mine);
        const release = (done?: Sent) => {
          running = running.filter((one) => one !== mine);
          for (const next of mine.waiting.splice(0)) next(done);
        };
        let sent: Sent = { trace, parts, since: Date.now(), until: Date.now() + longest };
        await note(parts, sent);
        // What the server knows of has arrived.
        const learn = (more: Partial<Trace>) => {
          sent = { ...sent, trace: trace && { ...trace, ...more }, until: 0 };
          void note(parts, sent).then(() => release());
        };
        send((...answer) => {
          sent = { ...sent, endedAt: Date.now() };
          if (!isLost(answer[1])) {
            void note(sent.parts);
            release(answer[0] ? sent : undefined);
            return done(...answer);
          }
          const until = takes ? Date.now() + takes : isHarmless ? 0 : mayComeUntil(sent.since);
          sent = { ...sent, until: sent.until && until };
          void note(parts, sent);
          release();
          look(sent, (...late) => {
            if (late[0] && late[1] !== null) done(true, late[1] as T);
            else done(false, late[0] && !takes && !sent.until ? MISSING_TEXT : doubt);
          });
        }, learn);
      };
      agree(parts, (ok, found) => {
        if (!ok) return done(false, found);
        if (found === null) return void begin();
        // Who meant a second one learns that it was not sent, once the success has been read.
        if (!isAgain) setTimeout(() => feedback.message(EARLIER_TEXT, 3), 2000);
        done(true, found);
      });
    },
  };
}
