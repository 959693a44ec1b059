import type { Params } from '@/core/navigation/navigate';
import type { Message } from '@/services/account/info';

const ORDERS = ['order', 'supplierorder', 'b2border', 'b2corder'];

/** The page that a message is about: an order, a return, or else the message itself. */
export function targetOf({ Id, RelateType = '', RelateContent, ReceiverFlag }: Message): [route: string, Params] {
  const side = ReceiverFlag === 2 || ReceiverFlag === 7 ? 'Supplier' : '';
  if (ORDERS.includes(RelateType)) return [`${side}OrderDetail`, { oddNumber: RelateContent }];
  if (RelateType === 'retreat') return [`${side}RetreatDetail`, { oddNumber: RelateContent }];
  return ['MessageDetail', { messageId: Id }];
}
