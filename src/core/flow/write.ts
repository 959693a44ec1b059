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
