import { openText, sealText } from '../storage/sealed';
import { StorageUtils } from '../storage/storage';
import { now } from '../utils/clock';
import type { Login } from './account';
import { ekeys } from './ekeys';

let current: Login | null = null;

/** Keeps the login on the phone, sealed, for as long as it is valid. */
export function writeLogin(login: Login): void {
  current = login;
  const left = login.expireTime > 0 ? Math.max(1, login.expireTime - now()) : -1;
  StorageUtils.setItem(ekeys.login_authorize_key, sealText(JSON.stringify(login)), left);
}

/** The kept login, or nothing when there is none or its time is over. One that is in use ends by a logout alone. */
export function readLogin(): Login | null {
  if (!current) {
    const text = openText(StorageUtils.getItem(ekeys.login_authorize_key));
    current = text ? (JSON.parse(text) as Login) : null;
  }
  return current;
}

export function removeLogin(): void {
  current = null;
  StorageUtils.remove(ekeys.login_authorize_key);
}
