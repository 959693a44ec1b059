import { num } from '@/core/utils/read';
import { getRetreatStatus } from '@/models/orders/orderRecord';

/** What a return is, as the server numbers it (`ReType`). */
export const RetreatKind = { refund: 1, exchange: 2, repair: 3, recycling: 4 };

/** How far a return has come, as the server numbers it. */
export const RetreatState = {
  toAudit: 0,
  /** The store may send the goods. */
  accepted: 10,
  toReceive: 20,
  /** The goods are back: now the money has to follow, or the goods that replace them. */
  toSettle: 30,
  settled: 40,
  done: 50,
  refused: -10,
  cancelled: -20,
};

/** The states by which returns are listed; the first stands for all. */
export const RETREAT_TABS = ['', '0', '10', '20', '30', '40', '50', '-10', '-20'].map((key) => ({
  key,
  name: key ? getRetreatStatus(key) : '全部',
}));

/** How far a return has come: somebody has to act, done or closed. */
export function retreatTone(status: unknown) {
  const code = num(status);
  return code === RetreatState.done ? 'success' : code < 0 ? 'gray' : 'warning';
}

const REFUND_WAYS = ['退款至账户余额', '退款至银行卡', '退款至原付款账户', '退款至授信账户'] as const;
export type RefundWay = (typeof REFUND_WAYS)[number];

/** Where the money of a return goes. */
export const refundWay = (type: unknown): RefundWay => REFUND_WAYS[num(type)] ?? REFUND_WAYS[0];
/** The code of a way; none chosen is the first. */
export const refundType = (way: string): number => Math.max(0, (REFUND_WAYS as readonly string[]).indexOf(way));
