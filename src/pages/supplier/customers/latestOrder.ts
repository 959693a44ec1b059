import type { TagTone } from '@/kit/Tag';
import { OrderStatus, PaidBy } from '@/models/orders/orderStates';
import type { LatestDeeds } from '@/services/customers/clerk';

type LatestOrder = NonNullable<LatestDeeds['Order']>;

const names: Record<number, [text: string, tone: TagTone]> = {
  [OrderStatus.shipped]: ['待收货', 'warning'],
  [OrderStatus.done]: ['已完成', 'success'],
  [OrderStatus.voided]: ['已作废', 'gray'],
  [OrderStatus.partlyShipped]: ['部分发货', 'warning'],
};

/** What a customer's latest order waits for. */
export function orderState({ Status = 0, PayStatus = 0, PayTypeId = 0 }: LatestOrder): [text: string, tone: TagTone] {
  const isCash = PayTypeId === PaidBy.cashOnDelivery;
  if (PayStatus === 0 && !isCash && Status !== OrderStatus.voided && Status > OrderStatus.saved)
    return ['待付款', 'warning'];
  if (Status === OrderStatus.saved) return ['待提交', 'warning'];
  if (Status === OrderStatus.toAudit) return ['待审核', 'warning'];
  if (Status < OrderStatus.shipped && (PayStatus === 1 || PayStatus === 3 || isCash)) return ['待发货', 'warning'];
  return names[Status] ?? ['', 'gray'];
}
