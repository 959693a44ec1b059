/** So long a step waits. */
const PATIENCE = 4000;

/**
 * What is asked for while the page goes on: a step that needs it waits for the last answer, also to what is asked for
 * meanwhile, and goes on without where that takes too long.
 */
export function awaited() {
  let last = Promise.resolve();
  const answered = (): Promise<void> => {
    const mine = last;
    return mine.then(() => (mine === last ? undefined : answered()));
  };
  return {
    ask(send: (end: () => void) => void): void {
      last = new Promise(send);
    },
    after(step: () => void): void {
      const late = new Promise<void>((end) => setTimeout(end, PATIENCE));
      void Promise.race([answered(), late]).then(step);
    },
  };
}
