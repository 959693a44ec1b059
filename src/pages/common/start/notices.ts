import type { Data } from '@/core/answer';
import { readLink } from '@/core/navigation/pages';

const pages = {
  order: ['OrderDetail', 'SupplierOrderDetail'],
  retreat: ['RetreatDetail', 'SupplierRetreatDetail'],
};

/** The page that a push notification is about; none for other kinds. */
export function pageOfNotice(payload: Data) {
  const { RelateType, ReceiverFlag, RelateContent } = (payload.extras ?? payload) as Data;
  const type = String(RelateType ?? '');
  const kind = type.includes('order') ? pages.order : type.includes('retreat') ? pages.retreat : [];
  const route = { 1: kind[0], 2: kind[1], 7: kind[1] }[Number(ReceiverFlag)];
  return readLink(route, { oddNumber: RelateContent });
}
