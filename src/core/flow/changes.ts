import { thisLogin } from './thisLogin';

/** Sends a change as it stands at that moment and tells when its answer is here. */
type Send = (done: () => void) => void;

/**
 * For values that are sent after each change, such as a quantity in the cart. Each value has a key. For one key only
 * one request runs at a time; if the value changes meanwhile, only the last one is sent next. What is left when a login
 * ends is not sent.
 */
export function changes() {
  const waiting = new Map<string, { send: Send; timer?: ReturnType<typeof setTimeout> }>();
  const running = new Set<string>();
  let afterwards: (() => void)[] = [];
  let answers = 0;

  const isIdle = () => !waiting.size && !running.size;
  const settle = () => {
    while (afterwards.length && isIdle()) afterwards.shift()?.();
  };

  const start = (key: string) => {
    const next = waiting.get(key);
    if (!next) return;
    clearTimeout(next.timer);
    next.timer = undefined;
    if (running.has(key)) return;
    waiting.delete(key);
    running.add(key);
    next.send(() => {
      answers += 1;
      running.delete(key);
      const later = waiting.get(key);
      if (later && !later.timer) start(key);
      settle();
    });
  };

  const drop = (key: string) => {
    clearTimeout(waiting.get(key)?.timer);
    waiting.delete(key);
  };

  const flush = () => {
    for (const key of [...waiting.keys()]) start(key);
  };

  return {
    /** Changes are waiting, or have no answer yet. */
    get busy() {
      return !isIdle();
    },
    /** Goes up with each answer: what was read before it is out of date. */
    get answers() {
      return answers;
    },
    /** `quiet`: sends only after so many milliseconds without a further change. */
    put(key: string, change: Send, quiet = 0): void {
      drop(key);
      const isSameLogin = thisLogin();
      const send: Send = (done) => (isSameLogin() ? change(done) : done());
      waiting.set(key, { send, timer: quiet ? setTimeout(() => start(key), quiet) : undefined });
      if (!quiet) start(key);
    },
    drop,
    /** Whether a change is waiting, or has no answer yet. */
    has: (key: string): boolean => waiting.has(key) || running.has(key),
    /** Whether a later change of the same thing is still to be sent. */
    waits: (key: string): boolean => waiting.has(key),
    /** Sends at once what waits for quiet. */
    flush,
    /** Runs once everything has been sent and answered; if the login has ended by then, `over` runs in its place. */
    afterAll(then: () => void, over?: () => void): void {
      const isSameLogin = thisLogin();
      afterwards.push(() => (isSameLogin() ? then() : over?.()));
      flush();
      settle();
    },
    /** Forgets what has not been sent. */
    clear(): void {
      for (const key of [...waiting.keys()]) drop(key);
      afterwards = [];
    },
  };
}
