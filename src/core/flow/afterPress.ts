const LATEST = 100;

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
