import type { Data } from '@/core/answer';
import type { PageLink } from '@/core/navigation/pages';
import { text } from '@/core/utils/read';
import { type AccountRole, roleOf } from '@/services/account/account';

/** The page that a push notification is about; none for other kinds, nor for the other kind of account. */
export function pageOfNotice(payload: Data, reader: AccountRole): PageLink | null {
  const { RelateType, ReceiverFlag, RelateContent } = (payload.extras ?? payload) as Data;
  if (![1, 2, 7].includes(Number(ReceiverFlag)) || roleOf(ReceiverFlag) !== reader) return null;
  const isStaff = reader === 'supplier';
  const subject = { oddNumber: text(RelateContent) };
  const type = text(RelateType);
  if (type.includes('order')) return [isStaff ? 'SupplierOrderDetail' : 'OrderDetail', subject];
  if (type.includes('retreat')) return [isStaff ? 'SupplierRetreatDetail' : 'RetreatDetail', subject];
  return null;
}
