import { type Done, isLost } from '@/core/answer';
import { deleting } from '@/core/flow/lookFirst';
import { isOff, num } from '@/core/utils/read';
import { type PurchaseRow, purchases } from '@/services/stock/purchases';

/** It can still be changed: the goods have not come yet. */
export const isOpen = ({ Id, BillStatus, IfClosed }: Partial<PurchaseRow>): boolean =>
  num(Id) > 0 && BillStatus === '草稿' && (isOff(IfClosed) || num(IfClosed) < 0);

export const isCancelled = ({ BillStatus = '' }: Partial<PurchaseRow>): boolean => BillStatus.includes('取消');

export const purchaseTone = (purchase: Partial<PurchaseRow>) =>
  purchase.BillStatus === '草稿' ? 'warning' : isCancelled(purchase) ? 'gray' : 'success';

/** After a lost reply it looks whether the purchase can still be read: in a list the next one stands in its place by then. */
export const deletePurchase = (id: number, done: Done<unknown>): void =>
  deleting(
    (sent) => purchases.deletePurchaseStorage(id, sent),
    (told, refusal) =>
      purchases.getPurchaseStorageDetail(id, (ok, why) => told(true, !ok && isLost(refusal) && !isLost(why))),
  )(done);
