/** So long a step waits for it. */
const PATIENCE = 4000;

/**
 * Something that is asked for while the page goes on: a step that needs it waits for the last answer, and goes on without
 * one where none comes.
 */
export function awaited() {
  let last = Promise.resolve();
  return {
    ask(send: (end: () => void) => void): void {
      last = new Promise((end) => {
        setTimeout(end, PATIENCE);
        send(end);
      });
    },
    after(step: () => void): void {
      const mine = last;
      void mine.then(() => (mine === last ? step() : this.after(step)));
    },
  };
}
