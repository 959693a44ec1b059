import { isOff, num } from '@/core/utils/read';
import type { PurchaseRow } from '@/services/stock/purchases';

/** It can still be changed: the goods have not come yet. */
export const isOpen = ({ Id, BillStatus, IfClosed }: Partial<PurchaseRow>): boolean =>
  num(Id) > 0 && BillStatus === '草稿' && (isOff(IfClosed) || num(IfClosed) < 0);

export const purchaseTone = ({ BillStatus = '' }: Partial<PurchaseRow>) =>
  BillStatus === '草稿' ? 'warning' : BillStatus.includes('取消') ? 'gray' : 'success';
