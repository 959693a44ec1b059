import type { Done } from '../answer';
import { flags } from '../context/flags';

/** Ask the returned function once something has been awaited: whether the login is still the one of this moment. */
export function thisLogin(): () => boolean {
  const login = flags.loginCount;
  return () => login === flags.loginCount;
}

/** If another account has logged in meanwhile, the answer is replaced by an empty refusal: no message is shown. */
export function forThisLogin<T>(done: Done<T>): Done<T> {
  const isSameLogin = thisLogin();
  return (...answer) => {
    if (isSameLogin()) done(...answer);
    else done(false, '');
  };
}
