import type { GroupFlag, GroupOrderDetail } from '@/services/marketing/groupBuyOrder';
import { awaitsFirst } from './groupActions';

/** A presale without a deposit. */
export const paysOnce = ({ GroupType }: GroupOrderDetail): boolean => GroupType === 1;

export const owesRetainage = ({ PayStatus, Status, OrderPayStatus }: GroupOrderDetail): boolean =>
  PayStatus === 1 && Status === 2 && OrderPayStatus === 3;

export function groupStatusText(order: GroupOrderDetail): string {
  if (awaitsFirst(order)) return '待付定金';
  return owesRetainage(order) ? '待付尾款' : (order.GroupStatus ?? '');
}

export function groupPayText(flag: GroupFlag, order: GroupOrderDetail): string {
  const isPaid = order.PayStatus === 1;
  if (flag === 1 || order.GroupType === 2) return isPaid ? '已付定金' : '未付定金';
  return isPaid && paysOnce(order) ? '已付款' : '未付款';
}
