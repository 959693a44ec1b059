import { keyValueStore } from '@/platform/storage';
import { restartApp } from '@/platform/updates';
import { ApiConfig } from '../config/apiConfig';
import { user } from '../context/account';
import { ekeys } from '../context/ekeys';
import { flags } from '../context/flags';
import { locks } from '../context/locks';
import { dns } from '../context/site';
import { setIconBadgeNumber } from '../site/cartCount';
import { getProprietor, type SiteFound } from '../site/resolve';
import { Setting } from '../site/settings';
import { StorageUtils } from '../storage/storage';
import { stopNewMessageTimer } from './messages';

/** Resolves the site again. */
export function appInitialize(done?: SiteFound): void {
  dns.reload = true;
  getProprietor(done);
}

const LOGGED_OUT = 'logged_out';
const account = () => [user.proprietorId, user.fkFlag, user.fkId, user.userName].join();
const lastLogout = () => `${LOGGED_OUT}_${account()}`;

/** Tells the app's other tabs in a browser that the user logs out; `onLogoutElsewhere` hears of it there. */
export const tellLogout = (): Promise<unknown> =>
  Promise.all([
    keyValueStore.write(lastLogout(), String(Date.now())),
    keyValueStore.write(LOGGED_OUT, account()).finally(() => keyValueStore.remove(LOGGED_OUT)),
  ]);
export function onLogoutElsewhere(heard: () => void): void {
  keyValueStore.watch(LOGGED_OUT, (text) => text === account() && heard());
  // Somebody may have logged in again since.
  keyValueStore.watchWhileKept(lastLogout, restartApp);
}

/** Logs out. With `restart` the site is resolved again, unless the app is bound to one. */
export function loginOut(restart = false, done?: (found?: boolean) => void): void {
  // The account's own server may have moved: back to the one that has answered.
  ApiConfig.setConfig();
  flags.isRememberMe = false;
  locks.unlock('global_inital_site');
  user.clear();
  StorageUtils.remove(ekeys.global_dns_key);
  StorageUtils.remove(ekeys.upload_token_key);
  setIconBadgeNumber(0);
  stopNewMessageTimer();
  Setting.deleteJPushAlias(1);
  if (!flags.isAlone) dns.clear();
  if (!flags.isAlone && restart) appInitialize(done);
  else done?.();
}
