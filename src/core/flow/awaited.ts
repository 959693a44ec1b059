/** The longest time that a press waits for what is still to be heard. */
export const PATIENCE = 4000;

/**
 * For requests that run while the user goes on. `after(step)` waits until all of them are answered, also those sent
 * meanwhile, but at most four seconds.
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

/** Hands on what `load` tells, or `missing` if that takes longer than four seconds. */
export function inTime<T>(load: (told: (answer: T) => void) => void, missing: T, then: (answer: T) => void): void {
  const reading = awaited();
  let answer = missing;
  reading.ask((end) =>
    load((given) => {
      answer = given;
      end();
    }),
  );
  reading.after(() => then(answer));
}
