import { isZero, num, text } from '@/core/utils/read';

export const CASH_ON_DELIVERY = 1;
const OFFLINE = 5;
const PAY_NAMES = ['', '货到付款', '在线支付', '授信支付', '转账汇款', '线下付款'];

export const parsePayName = (name: unknown, payType: unknown): string => text(name) || (PAY_NAMES[num(payType)] ?? '');

export const isUnpaid = (payStatus: number) => payStatus === 0 || payStatus === 3;

const paysLater = (payType: unknown) => [CASH_ON_DELIVERY, OFFLINE].includes(num(payType));

export function parseOrderStatus(payType?: unknown, orderStatus?: unknown, payState?: unknown): string {
  const status = num(orderStatus);
  const payStatus = num(payState);
  const inProgress = status >= 1 && status <= 5;
  if (inProgress && isUnpaid(payStatus) && !paysLater(payType)) return '待支付';
  if (status === 3) return '待审核';
  if (inProgress) return payStatus === 1 || paysLater(payType) ? '待发货' : '--';
  const texts: Record<number, string> = {
    [-2]: '已删除',
    0: '待提交',
    6: '待收货',
    7: '已完成',
    8: '已作废',
    10: '部分发货',
  };
  return texts[status] ?? '--';
}

/**
 * The state of an order on its own page: as in lists, save that it still says "待支付" once unpaid goods are on their
 * way.
 */
export function detailStatusText({
  Status,
  PayStatus,
  PayTypeId,
}: Partial<Record<'Status' | 'PayStatus' | 'PayTypeId', unknown>>): string {
  const owes = isUnpaid(num(PayStatus)) && !paysLater(PayTypeId);
  return owes && ![-2, 0, 8].includes(num(Status)) ? '待支付' : parseOrderStatus(PayTypeId, Status, PayStatus);
}

const PAY_STATES = ['未付款', '已付款', '待入账', '部分付'];

export const payStatusText = (payStatus: unknown): string => PAY_STATES[num(payStatus)] ?? '未付款';

/** How far an order has come: somebody has to act, done or closed. */
export const statusTone = (status: unknown) => (num(status) === 7 ? 'success' : num(status) === 8 ? 'gray' : 'warning');

/** Whether its buyer has asked to cancel an order, and waits for an answer. Without a request there is no status at all. */
export const wantsCancel = isZero;
