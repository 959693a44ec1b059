const LATEST = 100;
let leaving = 0;

/** A press has led elsewhere, and the page there is not built yet: what stands on the screen takes no more. */
export const isLeaving = (): boolean => leaving > 0;

/** The same for a step that leads to another page. */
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
  /** When the finger did it, in milliseconds: a busy phone hears of it later. */
  at: number;
}

/** Taps that follow within so many milliseconds, as near as this, are a double tap. */
const SOON = 300;
const NEAR = 24;
let last: Press = { control: {}, x: 0, y: 0, at: -SOON };

let isAnswered = false;

/** The press under way has cut a typed number: whoever reads so decides anew. */
export function answerPress(told: boolean): void {
  isAnswered = told;
}

/**
 * Whether a press counts. A double tap's second one is not meant for what has come up under the finger since the first:
 * another page, a sheet, the next row. On what is pressed `once` it is none either.
 */
export function isMeant(press: Press, once = false): boolean {
  const isDouble = press.at - last.at < SOON && Math.hypot(press.x - last.x, press.y - last.y) < NEAR;
  if (isDouble && (once || press.control !== last.control)) return false;
  last = press;
  return !isLeaving() && !(once && isAnswered);
}

/** Runs a step once the press that led to it shows, since building a page takes its time. Steps keep their order. */
export function afterPress(step: () => void): void {
  let isOpen = true;
  const run = () => {
    if (isOpen) step();
    isOpen = false;
  };
  requestAnimationFrame(() => setTimeout(run));
  // A page in the background has no frames.
  setTimeout(run, LATEST);
}
