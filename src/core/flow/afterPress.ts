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

interface Touched {
  x: number;
  y: number;
  /** The time of the touch in milliseconds, not of the event: a busy phone gets that later. */
  at: number;
}

interface Press extends Touched {
  control: object;
}

/** Taps that follow within so many milliseconds, as near as this, are a double tap. */
const SOON = 300;
const NEAR = 24;
const isNear = (one: Touched, other: Touched) => Math.hypot(one.x - other.x, one.y - other.y) < NEAR;
let last: Press = { control: {}, x: 0, y: 0, at: -SOON };

/** Whoever waits goes on tapping, each time within so many milliseconds: what comes up meanwhile he has not read. */
const RESTLESS = 650;
let touched: Touched = last;
let isTappingOn = false;

/** Notes each touch, also where nothing takes a press yet. */
export function noteTouch(touch: Touched): void {
  isTappingOn = touch.at - touched.at < RESTLESS && isNear(touch, touched);
  touched = touch;
}

let isAnswered = false;

/** The current press has corrected a typed number, and a message says so: the press does nothing else. */
export function answerPress(told: boolean): void {
  isAnswered = told;
}

/**
 * Whether a press counts. The second tap of a double tap is ignored if something else is under the finger by then, such
 * as a new page, a sheet or the next row. With `once` it is always ignored, and so is a slower one that reaches another
 * button: on a slow line people would order what they have not seen.
 */
export function isMeant(press: Press, once = false): boolean {
  const isOther = press.control !== last.control;
  const isDouble = press.at - last.at < SOON;
  // A press by a key comes without a touch, from a corner of the window.
  const isRestless = isTappingOn && isNear(press, touched);
  if (isNear(press, last) && (isDouble ? once || isOther : isRestless && once && isOther)) return false;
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
