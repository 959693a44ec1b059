import type { Done } from '../answer';

export interface Latest {
  /** Wraps a callback: it runs only as long as no later one has been wrapped. */
  <T>(callback: Done<T>): Done<T>;
  <A extends unknown[]>(callback: (...args: A) => void): (...args: A) => void;
  /** Drops every reply still on its way, as when the page goes. */
  cancel(): void;
}

/**
 * The latest question wins: `const only = latest(); load(id, only((ok, answer) => …))`. A reply to a question that has
 * been asked again since (older tab, filter, period, customer) is dropped.
 */
export function latest(): Latest {
  let current = 0;
  const only = <A extends unknown[]>(callback: (...args: A) => void) => {
    current += 1;
    const mine = current;
    return (...args: A) => {
      if (mine === current) callback(...args);
    };
  };
  return Object.assign(only, {
    cancel: () => {
      current += 1;
    },
  });
}
