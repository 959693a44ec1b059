import type { Done } from '../answer';
import { flags } from '../context/flags';

/** Once another login has begun, the answer tells of the account before: it ends the question and says nothing. */
export function forThisLogin<T>(done: Done<T>): Done<T> {
  const login = flags.loginCount;
  return (...answer) => {
    if (login === flags.loginCount) done(...answer);
    else done(false, '');
  };
}
