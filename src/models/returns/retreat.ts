import { num } from '@/core/utils/read';
import { getRetreatStatus } from '@/models/orders/orderRecord';

/** The states by which returns are listed; the first stands for all. */
export const RETREAT_TABS = ['', '0', '10', '20', '30', '40', '50', '-10', '-20'].map((key) => ({
  key,
  name: key ? getRetreatStatus(key) : '全部',
}));

/** How far a return has come: somebody has to act, done or closed. */
export function retreatTone(status: unknown) {
  const code = num(status);
  return code === 50 ? 'success' : code < 0 ? 'gray' : 'warning';
}

const REFUND_WAYS = ['退款至账户余额', '退款至银行卡', '退款至原付款账户', '退款至授信账户'] as const;
export type RefundWay = (typeof REFUND_WAYS)[number];

/** Where the money of a return goes. */
export const refundWay = (type: unknown): RefundWay => REFUND_WAYS[num(type)] ?? REFUND_WAYS[0];
/** The code of a way; none chosen is the first. */
export const refundType = (way: string): number => Math.max(0, (REFUND_WAYS as readonly string[]).indexOf(way));
