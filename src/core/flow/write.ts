import { type Done, isInDoubt, reasonOf } from '../answer';
import { feedback } from '../feedback';
import { BEHIND } from './lookFirst';

export interface WriteAction {
  /** A write is running, or has succeeded and the page is about to close. */
  readonly busy: boolean;
  /** A write is under way. */
  readonly running: boolean;
  /**
   * Starts a write unless one is under way. `send` gets `end`, to be called when the write is over: after `end(true)`
   * the page takes no further write until `reset`, after `end(false)` the user may try again. False: it was refused.
   */
  run(send: (end: (finished: boolean) => void) => void): boolean;
  /** Takes writes again, on a page that stays open after a success. */
  reset(): void;
}

type Changed = (running: boolean) => void;

let lastEnd = 0;
export const noteEnd = (): void => {
  lastEnd = Date.now();
};
/** How long a server's lists may still lack what the last write has changed, in milliseconds. */
export const mayLag = (): number => Math.min(lastEnd + BEHIND - Date.now(), BEHIND);

/** Called for the write that the current press starts. */
let follower: Changed | undefined;

/** Runs the handler of a press. If it starts a write, `changed` is called when that begins and ends. */
export function followWrite(press: () => void, changed: Changed): void {
  follower = changed;
  try {
    press();
  } finally {
    follower = undefined;
  }
}

/** Sends a write only once, however often its button is pressed. `changed` is called when it begins and ends. */
export function writeAction(changed?: Changed): WriteAction {
  let state: 'free' | 'running' | 'finished' = 'free';
  let round = 0;
  let followed: Changed | undefined;
  const tell: Changed = (running) => {
    changed?.(running);
    followed?.(running);
  };
  return {
    get busy() {
      return state !== 'free';
    },
    get running() {
      return state === 'running';
    },
    run(send) {
      if (state !== 'free') return false;
      state = 'running';
      round += 1;
      const mine = round;
      followed = follower;
      follower = undefined;
      tell(true);
      const end = (finished: boolean) => {
        if (state !== 'running' || mine !== round) return;
        noteEnd();
        state = finished ? 'finished' : 'free';
        tell(false);
      };
      try {
        send(end);
      } catch (error) {
        end(false);
        throw error;
      }
      return true;
    },
    reset() {
      const was = state;
      round += 1;
      state = 'free';
      if (was === 'running') tell(false);
    },
  };
}

/** One `writeAction` for each key, such as a row's id: the rows do not block each other. */
export function writeActions(changed?: Changed): (key: unknown) => WriteAction {
  const known = new Map<unknown, WriteAction>();
  return (key) => {
    const action = known.get(key) ?? writeAction(changed);
    known.set(key, action);
    return action;
  };
}

/** The messages of a write. */
export interface Telling<T> {
  /** Shown after a success. */
  success?: string | ((content: T) => string);
  /** Shown after a refusal if the server gave no reason. */
  failure?: string;
  /** The service shows the messages itself. */
  isTold?: boolean;
}

interface Sending<T> extends Telling<T> {
  /** The button stays and can be pressed again after a success. */
  again?: boolean;
  /** Gets the server's answer, after the message was shown. Not called if the user cancelled and nothing was sent. */
  over?: Done<T>;
  /** If the user has gone on and something is lost, tells him so in its own way and returns true. */
  lost?(why: string): boolean;
}

/** Sends a write once, and says how it went. Pages have `commit()` for it, which also leads on. */
export function sendOnce<T>(action: WriteAction, send: (done: Done<T>) => void, sending: Sending<T> = {}): void {
  const { success = '', failure = '', isTold, again, over, lost } = sending;
  action.run((end) =>
    send((...answer) => {
      end(answer[0] && !again);
      if (answer[0]) {
        const said = typeof success === 'function' ? success(answer[1]) : success;
        if (said && !isTold) feedback.success(said, 2);
        return over?.(...answer);
      }
      // The user has seen a message already, or nothing was sent.
      if (!answer[1]) return;
      const why = reasonOf(answer[1]) || (isTold ? '' : failure) || answer[1];
      // No reply: nobody knows the result, so it is not shown as an error.
      const tell = isInDoubt(why) ? feedback.message : feedback.error;
      if (!lost?.(why) && !isTold) tell(why, 2);
      over?.(false, why);
    }),
  );
}
