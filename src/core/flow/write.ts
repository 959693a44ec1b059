import { type Done, isInDoubt, reasonOf } from '../answer';
import { feedback } from '../feedback';

export interface WriteAction {
  /** A write is under way, or one has succeeded and the page is about to close. */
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

/** Hears of the write that the press under way begins. */
let follower: Changed | undefined;

/** Runs what a press does; `changed` follows the running mark of the write that it begins, if it begins one. */
export function followWrite(press: () => void, changed: Changed): void {
  follower = changed;
  try {
    press();
  } finally {
    follower = undefined;
  }
}

/** A write happens once, however often its button is pressed. `changed` follows the running mark. */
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

/** One for each row, comment or the like that is written on by itself. */
export function writeActions(changed?: Changed): (key: unknown) => WriteAction {
  const known = new Map<unknown, WriteAction>();
  return (key) => {
    const action = known.get(key) ?? writeAction(changed);
    known.set(key, action);
    return action;
  };
}

/** How a write is told of. */
export interface Telling<T> {
  /** Said once it is done. */
  success?: string | ((content: T) => string);
  /** Said where the server gives no reason. */
  failure?: string;
  /** The service says how it went. */
  isTold?: boolean;
}

interface Sending<T> extends Telling<T> {
  /** What has sent it stays, and sends again after a success. */
  again?: boolean;
  /** Hears the answer to what was sent, once the user has been told. Who thinks better of it has sent nothing. */
  over?: Done<T>;
}

/** Sends a write once, and says how it went. Pages have `commit()` for it, which also leads on. */
export function sendOnce<T>(action: WriteAction, send: (done: Done<T>) => void, sending: Sending<T> = {}): void {
  const { success = '', failure = '', isTold, again, over } = sending;
  action.run((end) =>
    send((...answer) => {
      end(answer[0] && !again);
      if (answer[0]) {
        const said = typeof success === 'function' ? success(answer[1]) : success;
        if (said && !isTold) feedback.success(said, 2);
        return over?.(...answer);
      }
      // Told already, or nothing was sent.
      if (!answer[1]) return;
      const why = reasonOf(answer[1]) || (isTold ? '' : failure) || answer[1];
      // Without a reply it is neither done nor failed.
      const tell = isInDoubt(why) ? feedback.message : feedback.error;
      if (!isTold) tell(why, 2);
      over?.(false, why);
    }),
  );
}
