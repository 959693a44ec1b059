import type { Done } from '../answer';
import { flags } from '../context/flags';

/** Drops the answer when another login has begun since the question: it tells of the account before. */
export function forThisLogin<T>(done: Done<T>): Done<T> {
  const login = flags.loginCount;
  return (...answer) => {
    if (login === flags.loginCount) done(...answer);
  };
}
