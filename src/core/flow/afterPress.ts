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
