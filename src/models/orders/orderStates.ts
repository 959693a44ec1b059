import { isZero, num, text } from '@/core/utils/read';

/** How far an order has come, as the server numbers it: up to `toShip` nothing has been shipped. */
export const OrderStatus = {
  deleted: -2,
  /** The store has put it together, and has still to submit it. */
  saved: 0,
  unpaid: 1,
  toAudit: 3,
  /** Staff may ship it already, as what is `toShip`. */
  accepted: 4,
  toShip: 5,
  shipped: 6,
  done: 7,
  voided: 8,
  partlyShipped: 10,
};

/** Which orders a list shows. These are no states, though some numbers coincide. */
export const OrderGroup = {
  all: -1,
  saved: -5,
  toAudit: 3,
  unpaid: 1,
  toShip: 5,
  toReceive: 6,
  done: 7,
  voided: 8,
  /** Their buyers have asked to cancel them. */
  cancelling: 11,
  /** Shipped, whole or in part: staff bring them to the customer. */
  toDeliver: 60,
  unpaidOffline: -2,
  toBook: -3,
  partlyPaid: -4,
  /** The app's own: the server calls them 0. */
  paid: 10,
  /** The app's own: the server is asked for those that are done and have no comment. */
  toComment: 70,
};

/** What an order's `PayTypeId` says. */
export const PaidBy = { cashOnDelivery: 1, online: 2, credit: 3, remittance: 4, offline: 5 };

const PAY_NAMES = ['', '货到付款', '在线支付', '授信支付', '转账汇款', '线下付款'];

export const parsePayName = (name: unknown, payType: unknown): string => text(name) || (PAY_NAMES[num(payType)] ?? '');

export const isUnpaid = (payStatus: number) => payStatus === 0 || payStatus === 3;

/** It is shipped before anybody has paid, and nothing is due when it is placed. */
export const paysLater = (payType: unknown): boolean => [PaidBy.cashOnDelivery, PaidBy.offline].includes(num(payType));

export function parseOrderStatus(payType?: unknown, orderStatus?: unknown, payState?: unknown): string {
  const status = num(orderStatus);
  const payStatus = num(payState);
  const inProgress = status >= OrderStatus.unpaid && status <= OrderStatus.toShip;
  if (inProgress && isUnpaid(payStatus) && !paysLater(payType)) return '待支付';
  if (status === OrderStatus.toAudit) return '待审核';
  if (inProgress) return payStatus === 1 || paysLater(payType) ? '待发货' : '--';
  const texts: Record<number, string> = {
    [OrderStatus.deleted]: '已删除',
    [OrderStatus.saved]: '待提交',
    [OrderStatus.shipped]: '待收货',
    [OrderStatus.done]: '已完成',
    [OrderStatus.voided]: '已作废',
    [OrderStatus.partlyShipped]: '部分发货',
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
  const isClosed = [OrderStatus.deleted, OrderStatus.saved, OrderStatus.voided].includes(num(Status));
  return owes && !isClosed ? '待支付' : parseOrderStatus(PayTypeId, Status, PayStatus);
}

const PAY_STATES = ['未付款', '已付款', '待入账', '部分付'];

export const payStatusText = (payStatus: unknown): string => PAY_STATES[num(payStatus)] ?? '未付款';

/** How far an order has come: somebody has to act, done or closed. */
export const statusTone = (status: unknown) =>
  num(status) === OrderStatus.done ? 'success' : num(status) === OrderStatus.voided ? 'gray' : 'warning';

/** Whether its buyer has asked to cancel an order, and waits for an answer. Without a request there is no status at all. */
export const wantsCancel = isZero;
