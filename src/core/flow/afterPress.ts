/** A page in the background has no frames. Any sooner, a busy iPhone would build the next page before it shows the press. */
const LATEST = 1000;
let leaving = 0;

/** True from a press that opens another page until that page opens. Meanwhile the old page ignores presses. */
export const isLeaving = (): boolean => leaving > 0;

/** As `afterPress`, for a step that opens another page: until then the old page ignores presses. */
export function leaveAfterPress(step: () => void): void {
  leaving += 1;
  afterPress(() => {
    leaving -= 1;
    step();
  });
}

interface Press {
  control: object;
  x: number;
  y: number;
  /** The time of the touch in milliseconds, not of the event: a busy phone gets that later. */
  at: number;
}

/** Taps that follow within so many milliseconds, as near as this, are a double tap. */
const SOON = 300;
const NEAR = 24;
/** Nobody has read a button any sooner after it has come up under the finger. */
const UNREAD = 650;
let last: Press = { control: {}, x: 0, y: 0, at: -SOON };

let turnedAt = 0;

/** Another page is in front. */
export function pageTurned(): void {
  turnedAt = Date.now();
}

let isAnswered = false;

/** The current press has corrected a typed number, and a message says so: the press does nothing else. */
export function answerPress(told: boolean): void {
  isAnswered = told;
}

/**
 * Whether a press counts. The second tap of a double tap is ignored if something else is under the finger by then, such
 * as a new page, a sheet or the next row. With `once` it is always ignored, and so is a slow one on a button that nobody
 * can have read: on a slow line people go on tapping, and would order what they have not seen. `since`: from when on the
 * button could be pressed.
 */
export function isMeant(press: Press, once = false, since = 0): boolean {
  const isNear = Math.hypot(press.x - last.x, press.y - last.y) < NEAR;
  const isOther = press.control !== last.control;
  const gap = press.at - last.at;
  // A clock that is set back makes the age negative.
  const age = Math.abs(Date.now() - Math.max(since, turnedAt));
  const isUnread = once && isOther && Math.min(gap, age) < UNREAD;
  if (isNear && (isUnread || (gap < SOON && (once || isOther)))) return false;
  last = press;
  return !isLeaving() && !(once && isAnswered);
}

/** Runs a step after the screen has shown the press, since building a page takes time. Steps keep their order. */
export function afterPress(step: () => void): void {
  let isOpen = true;
  const run = () => {
    if (isOpen) step();
    isOpen = false;
  };
  requestAnimationFrame(() => setTimeout(run));
  setTimeout(run, LATEST);
}
