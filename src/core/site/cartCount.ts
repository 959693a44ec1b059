import { setBadge } from '@/platform/notices';
import type { Done } from '../answer';
import { user } from '../context/account';
import { ekeys } from '../context/ekeys';
import { dns } from '../context/site';
import { emit } from '../events';
import { forThisLogin, thisLogin } from '../flow/thisLogin';
import { callNumber } from '../http/http';
import { StorageUtils } from '../storage/storage';
import { toInt } from '../utils/numbers';

/** What was announced last, and to which login: it holds for longer than it is kept. */
let shown = { count: 0, isSameLogin: () => false };

/** The count on the cart's tab: kept for an hour and announced as "globalCartCount". */
export function setCartCount(count: number): void {
  shown = { count, isSameLogin: thisLogin() };
  if (Number.isInteger(count)) emit('globalCartCount', count);
  StorageUtils.setItem(ekeys.cart_count_key, count, 3600000);
}

const keptCount = () => StorageUtils.getItem(ekeys.cart_count_key) ?? (shown.isSameLogin() ? shown.count : null);
export const getCartCount = (): number => toInt(keptCount(), 0);

export function addCartCount(count: number): void {
  if (!count) return;
  if (keptCount() === null) loadCartCount(user.fkId);
  else setCartCount(Math.max(0, getCartCount() + count));
}

export function loadCartCount(userId = 0, done?: (count: number) => void): void {
  const fields = {
    FKId: dns.proprietorId,
    FKFlag: dns.proprietor,
    UserId: userId || 0,
    Token: user.token,
    areaId: user.area.areaId || 0,
  };
  const before = shown;
  const loaded: Done<number> = (ok, count) => {
    if (!ok) return;
    // What has come or gone meanwhile may not have been counted.
    if (shown !== before && shown.count !== count) return loadCartCount(userId, done);
    setCartCount(count);
    done?.(count);
  };
  callNumber('order.cart.count', fields, forThisLogin(loaded));
}

/** The number on the app's icon. */
export const setIconBadgeNumber = (count: number): void => {
  setBadge(count).catch(() => {});
};
