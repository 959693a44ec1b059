import type { PageLink } from '@/core/navigation/pages';
import type { Message } from '@/services/account/messages';

const ORDERS = ['order', 'supplierorder', 'b2border', 'b2corder'];

/** The page that a message is about: an order, a return, or else the message itself. */
export function targetOf({ Id, RelateType = '', RelateContent = '', ReceiverFlag }: Message): PageLink {
  const isStaff = ReceiverFlag === 2 || ReceiverFlag === 7;
  const subject = { oddNumber: RelateContent };
  if (ORDERS.includes(RelateType)) return [isStaff ? 'SupplierOrderDetail' : 'OrderDetail', subject];
  if (RelateType === 'retreat') return [isStaff ? 'SupplierRetreatDetail' : 'RetreatDetail', subject];
  return ['MessageDetail', { messageId: Id }];
}
