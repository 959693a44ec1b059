import { type Done, IN_DOUBT_TEXT, isLost, MISSING_TEXT, NO_REPLY_TEXT, SLOW_TEXT } from '../answer';
import { user } from '../context/account';
import { feedback } from '../feedback';
import { StorageUtils } from '../storage/storage';
import { forThisLogin } from './thisLogin';

/**
 * For a write that may be sent twice without harm, such as a changed name. If its reply gets lost, the message says
 * that the result is unknown and that the user may try again.
 */
export const mayBeDone =
  <T>(done: Done<T>): Done<T> =>
  (...answer) =>
    isLost(answer[1]) ? done(false, IN_DOUBT_TEXT) : done(...answer);

/**
 * For what is to be deleted. After a refusal or a lost reply `isGone` looks whether it is still there: if it is not, an
 * earlier try or somebody else has deleted it, and that is a success. `isGone` is given the refusal, since a server
 * that refuses everything has deleted nothing.
 */
export const deleting =
  (send: (done: Done<unknown>) => void, isGone: (done: Done<boolean>, refusal: string) => void) =>
  (done: Done<unknown>): void =>
    send((...answer) => {
      if (answer[0] || !answer[1]) return done(...answer);
      isGone((ok, gone) => (ok && gone ? done(true, null) : done(...answer)), answer[1]);
    });

/** For this time a server's lists may not show yet what was just saved. */
export const BEHIND = 2000;

/**
 * Looks for what was saved at `endedAt`. If it is missing, the server's lists may only be late: it looks again two
 * seconds after the save.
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

/** Shown when an earlier save, whose reply got lost, turns out to have succeeded. */
const EARLIER_TEXT = '上次已提交成功，本次未重复提交';
/**
 * The first save had no reply but has succeeded. Meanwhile the form was changed: saved again, there would be two.
 */
export const SAVED_TEXT = '上次提交的内容已保存，请返回核对';
/** Nobody can tell whether the record was saved, such as a user who may not read the list in which it would stand. */
export const HIDDEN = '无法核对上次提交的结果';
/** For this time a write without an answer is remembered. */
const DAY = 86_400_000;
/** For this time the server may still finish a write whose answer nobody could receive, e.g. after a reload. */
const ON_ITS_WAY = 20_000;
/**
 * Until when the server may still finish a write without an answer. After a time-out it is probably still working on
 * it.
 */
export const mayComeUntil = (sentAt: number): number => (Date.now() - sentAt > 25_000 ? Date.now() + ON_ITS_WAY : 0);
/**
 * Whether that time is in the future. If it is too far ahead, the phone's clock has been set back, and it does not
 * count.
 */
export const isAhead = (until: number, longest = ON_ITS_WAY): boolean => {
  const left = until - Date.now();
  return left > 0 && left <= longest;
};
/** A write that has no answer yet. */
interface Sent {
  trace: object | null;
  parts: unknown[];
  since: number;
  /** Until then the server may still finish it. */
  until: number;
  /** When its answer came, or got lost. */
  endedAt?: number;
}
/** Running writes, and the callers that wait for them. They are told when one has succeeded. */
let running: { key: string; parts: unknown[]; waiting: ((done?: Sent) => void)[] }[] = [];
/** Notes on the device are changed one after the other, since several writes share one note. */
let noting: Promise<unknown> = Promise.resolve();

const share = (some: unknown[], others: unknown[]) => some.some((part) => others.includes(part));

interface Options<Trace, T> {
  /**
   * What is written, such as "order 101". The next write of the same name first checks whether this one has succeeded.
   */
  name: string;
  /** The parts that are written, such as the ids of an order's goods. A write that shares no part is independent. */
  what?(): (string | number)[];
  /** Looks for the written record. `done(true, null)`: it does not exist. A refusal: it could not be checked. */
  find(trace: Trace, done: Done<T | null>): void;
  /** How long the server may take. Until then a missing record is not sent again. */
  takes?: number;
  /** Doing it twice does no harm: it may be sent again at once. */
  isHarmless?: boolean;
}

export interface LookFirst<Trace, T> {
  /** Finds out whether an earlier write without an answer has succeeded. `null`: no, the next one may be sent. */
  checkEarlier(done: Done<T | null>): void;
  /** The same before the next one is sent. If it can't be found out, the user is asked. */
  checkBeforeSending(done: Done<T | null>): void;
  /**
   * Sends, unless an earlier write has succeeded: then `done` gets that one. `trace` is what `find` needs to tell the
   * new record from older ones (see `beforehand`). `send` may add to it what it learns on the way. `whole`: the whole
   * content, if the user can change more of it than `what` tells. An earlier write with another content is no success.
   */
  write(
    trace: Trace | null,
    send: (done: Done<T>, learn: (more: Partial<Trace>) => void) => void,
    done: Done<T>,
    whole?: string,
  ): void;
}

/**
 * Call it before a new record is saved: it reads the existing ones, so that the new one can be found later. Without a
 * reply nothing is saved. If the user may save such records but not list them, `next` gets null and he saves all the
 * same. If that reply gets lost, he is asked before it is sent again.
 */
export const beforehand = <T>(
  read: (done: Done<T>) => void,
  next: (known: T | null) => void,
  done: Done<never>,
): void =>
  read(
    forThisLogin((ok, known) => {
      if (ok) next(known);
      else if (!known || isLost(known)) done(false, known);
      else next(null);
    }),
  );

/**
 * For a write that must not happen twice: an order, a document, a comment. When its reply gets lost, nobody knows
 * whether it happened. So it is remembered on the device, also after its page has been left, after a reload and in
 * other tabs. When the user sends the same again, it is first looked for. If it exists, `done` gets it, and nothing is
 * sent.
 *
 *     const sent = lookFirst<{ last: number }, number>({ name: 'stockin', find });
 *     sent.write({ last: newestId }, (done) => StockService.save(form, done), (ok, id) => …);
 *
 * After any answer, also a refusal, it is forgotten, and the same can be written again. `done` is called also when the
 * page has been left.
 */
export function lookFirst<Trace extends object, T>(options: Options<Trace, T>): LookFirst<Trace, T> {
  const { name, what = () => [''], find, takes = 0, isHarmless } = options;
  const longest = Math.max(takes, ON_ITS_WAY);
  const doubt = takes ? SLOW_TEXT : IN_DOUBT_TEXT;
  const key = `write_${user.fkFlag}_${user.fkId}_${name}`;
  /** Writes of this page. They are kept here too, since another tab may delete the notes on the device. */
  let own: Sent[] = [];
  /** What this page has sent last, as a whole. */
  let last = '';
  /** The parts of what was found after the user had changed it: sent again, they would exist twice. */
  let saved: unknown[] = [];

  const read = async (): Promise<Sent[]> => {
    const kept = await StorageUtils.getItemAsync(key).catch(() => null);
    return Array.isArray(kept) ? kept.filter(({ since }) => Date.now() - since < DAY) : [];
  };
  /** Replaces the notes that share a part with this write. Without `sent` it only deletes them. */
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
      // The note was made by another version of the app and can't be used.
      void note(sent.parts);
      done(true, null);
    }
  };

  /** Looks for each of them, until one is found or can't be checked. */
  const lookForEach = ([sent, ...others]: Sent[], done: Done<T | null>): void => {
    if (!sent) return done(true, null);
    const mayArrive = isAhead(sent.until, longest);
    look(sent, (...answer) => {
      const isMissing = answer[0] && answer[1] === null;
      // The server may still be working on it: sent again now, it would exist twice.
      if (mayArrive && (isMissing || (!answer[0] && answer[1]))) done(false, NO_REPLY_TEXT);
      else if (isMissing) lookForEach(others, done);
      else done(...answer);
    });
  };

  const checkEarlier = async (parts: unknown[], done: Done<T | null>): Promise<void> => {
    const before = running.find((one) => one.key === key && share(one.parts, parts));
    if (before) return void before.waiting.push((sent) => (sent ? look(sent, done) : checkEarlier(parts, done)));
    await noting;
    const kept = (await read()).filter(({ since }) => own.every((one) => one.since !== since));
    lookForEach(
      [...own, ...kept].filter((one) => share(one.parts, parts)),
      done,
    );
  };

  const checkBeforeSending = (parts: unknown[], done: Done<T | null>): void =>
    void checkEarlier(parts, (...answer) => {
      if (answer[0]) return done(...answer);
      if (!answer[1] || isLost(answer[1])) return done(false, answer[1] && doubt);
      feedback.ask({
        title: '上次提交的结果未知',
        text: '可能已提交成功，现在无法核对。再次提交可能会重复。',
        buttons: [
          // Forgotten, so that the write itself does not ask again.
          { text: '再次提交', press: () => void note(parts).then(() => done(true, null)) },
          { text: '取消', main: true, stays: true, press: () => done(false, '') },
        ],
      });
    });

  return {
    checkEarlier: (done) => void checkEarlier(what(), done),
    checkBeforeSending: (done) => checkBeforeSending(what(), done),
    write(trace, send, done, whole = '') {
      const parts = what();
      if (share(saved, parts)) return done(false, SAVED_TEXT);
      const isAgain = own.some((one) => share(one.parts, parts));
      const begin = async () => {
        const mine = { key, parts, waiting: [] as ((done?: Sent) => void)[] };
        running.push(mine);
        last = whole;
        const release = (done?: Sent) => {
          running = running.filter((one) => one !== mine);
          for (const next of mine.waiting.splice(0)) next(done);
        };
        let sent: Sent = { trace, parts, since: Date.now(), until: Date.now() + longest };
        await note(parts, sent);
        // The server has received it, so there is no need to wait for it.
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
      const checked: Done<T | null> = (ok, found) => {
        if (!ok) return done(false, found);
        if (found === null) return void begin();
        if (isAgain && whole !== last) {
          saved = parts;
          return done(false, SAVED_TEXT);
        }
        // If the user really wanted a second one, he must know that it was not sent. Wait until he has read the
        // success.
        if (!isAgain) setTimeout(() => feedback.message(EARLIER_TEXT, 3), 2000);
        done(true, found);
      };
      // Sent after another login, it would be somebody else's.
      checkBeforeSending(parts, forThisLogin(checked));
    },
  };
}
