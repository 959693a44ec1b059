import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { now } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';
import { OrderGroup } from '@/models/orders/orderStates';

export interface StatusTab {
  key: number;
  name: string;
}

/** The tabs that the mall's settings call for. */
export function statusTabs(config: CoreConfig): StatusTab[] {
  const tabs: [code: number, name: string, isShown?: boolean][] = [
    [OrderGroup.all, '全部'],
    [OrderGroup.saved, '待提交', config.IsStoreAffirmOrder],
    [OrderGroup.toAudit, '待审核', wholesale.auditsOrders(config)],
    [OrderGroup.unpaid, '待支付'],
    [OrderGroup.toShip, '待发货'],
    [OrderGroup.toReceive, '待收货'],
    [OrderGroup.done, '已完成'],
    [OrderGroup.cancelling, '取消中'],
    [OrderGroup.voided, '已作废'],
    [OrderGroup.paid, '已支付'],
    [OrderGroup.unpaidOffline, '线下未支付'],
    [OrderGroup.toBook, '待入账'],
    [OrderGroup.partlyPaid, '部分付'],
  ];
  return tabs.filter(([, , isShown]) => isShown !== false).map(([key, name]) => ({ key, name }));
}

/** The server's number of a tab: 0 stands for paid orders. */
export const sentCode = (code: number): number => (code === OrderGroup.paid ? 0 : code);

/** The order times that a month, or today alone, limits the list to. */
export function timeRange(month = '', isToday = false, at = new Date(now())): { startTime?: string; endTime?: string } {
  const today = formatDate(at, 'yyyy-MM-dd');
  const until = (day: string) => `${day} 23:59:59`;
  if (isToday) return { startTime: `${today} 00:00:00`, endTime: until(today) };
  if (!month) return {};
  const [year, number] = month.split('-').map(Number);
  const last = today.startsWith(month) ? today : `${month}-${new Date(year, number, 0).getDate()}`;
  return { startTime: `${month}-01 00:00:00`, endTime: until(last) };
}
