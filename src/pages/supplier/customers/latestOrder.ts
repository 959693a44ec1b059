import type { TagTone } from '@/kit/Tag';
import type { LatestDeeds } from '@/services/customers/clerk';

type LatestOrder = NonNullable<LatestDeeds['Order']>;

const names: Record<number, [text: string, tone: TagTone]> = {
  6: ['待收货', 'warning'],
  7: ['已完成', 'success'],
  8: ['已作废', 'gray'],
  10: ['部分发货', 'warning'],
};

/** What a customer's latest order waits for. */
export function orderState({ Status = 0, PayStatus = 0, PayTypeId = 0 }: LatestOrder): [text: string, tone: TagTone] {
  const isCash = PayTypeId === 1;
  if (PayStatus === 0 && !isCash && Status !== 8 && Status > 0) return ['待付款', 'warning'];
  if (Status === 0) return ['待提交', 'warning'];
  if (Status === 3) return ['待审核', 'warning'];
  if (Status < 6 && (PayStatus === 1 || PayStatus === 3 || isCash)) return ['待发货', 'warning'];
  return names[Status] ?? ['', 'gray'];
}
