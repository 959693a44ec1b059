import { setBadge } from '@/platform/notices';
import { user } from '../context/account';
import { dns } from '../context/site';
import { call } from '../http/http';
import { StorageUtils } from '../storage/storage';
import { globalCartCount, toInt } from '../utils/common';

const KEY = 'global_storage_key_cartCount';

/** The count on the cart's tab: kept for an hour and announced as "globalCartCount". */
export function setCartCount(count: number): void {
  globalCartCount(count);
  StorageUtils.setItem(KEY, count, 3600000);
}

export const getCartCount = (): number => toInt(StorageUtils.getItem(KEY), 0);

export function addCartCount(count: number): void {
  if (count > 0) setCartCount(getCartCount() + count);
}

export function loadCartCount(userId = 0, done?: (count: number) => void): void {
  const fields = {
    FKId: dns.proprietorId,
    FKFlag: dns.proprietor,
    UserId: userId || 0,
    Token: user.token,
    areaId: user.area.areaId || 0,
  };
  call('order.cart.count', fields, (ok, content) => {
    if (!ok) return;
    const count = toInt(content, 0);
    setCartCount(count);
    done?.(count);
  });
}

/** The number on the app's icon. */
export const setIconBadgeNumber = (count: number): void => {
  setBadge(count).catch(() => {});
};
