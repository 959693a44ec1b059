import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { now } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';

export interface StatusTab {
  /** The list's filter code; it is no order's state, though some numbers coincide. */
  key: number;
  name: string;
}

export const ALL = -1;
const PAID = 10;

/** The tabs that the mall's settings call for. */
export function statusTabs(config: CoreConfig): StatusTab[] {
  const tabs: [code: number, name: string, isShown?: boolean][] = [
    [ALL, '全部'],
    [-5, '待提交', config.IsStoreAffirmOrder],
    [3, '待审核', wholesale.auditsOrders(config)],
    [1, '待支付'],
    [5, '待发货'],
    [6, '待收货'],
    [7, '已完成'],
    [11, '取消中'],
    [8, '已作废'],
    [PAID, '已支付'],
    [-2, '线下未支付'],
    [-3, '待入账'],
    [-4, '部分付'],
  ];
  return tabs.filter(([, , isShown]) => isShown !== false).map(([key, name]) => ({ key, name }));
}

/** What the server calls a tab: paid orders are its 0. */
export const sentCode = (code: number): number => (code === PAID ? 0 : code);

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
