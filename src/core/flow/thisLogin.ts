import type { Done } from '../answer';
import { flags } from '../context/flags';

/** If another account has logged in meanwhile, the answer is replaced by an empty refusal: no message is shown. */
export function forThisLogin<T>(done: Done<T>): Done<T> {
  const login = flags.loginCount;
  return (...answer) => {
    if (login === flags.loginCount) done(...answer);
    else done(false, '');
  };
}
