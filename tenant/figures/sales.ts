import { cents } from '../money.ts';
import type { Order } from '../orders/order.ts';
import { isIn, type Span } from '../periods.ts';
import type { State } from '../state.ts';

/** The orders that count in figures: placed, and neither void nor deleted; of one clerk's customers or all. */
export const salesOf = (state: State, clerkId: number, span?: Span): Order[] =>
  state.orders.filter(
    (one) =>
      ![-2, 0, 8].includes(one.Status) && (!clerkId || one.ClerkId === clerkId) && (!span || isIn(span, one.AddTime)),
  );

export const sumOf = <T>(rows: readonly T[], amount: (row: T) => number): number =>
  cents(rows.reduce((sum, row) => sum + amount(row), 0));

const ONLINE = ['微信支付', '支付宝', '预存款支付'];

/** Money that came in for an order, with the way on which it came. */
export interface Receipt {
  order: Order;
  PaymentName: string;
  TotalAmount: number;
  AddTime: string;
}

/** Newest first. */
export const receiptsOf = (state: State, clerkId: number, span?: Span): Receipt[] =>
  salesOf(state, clerkId)
    .filter((order) => order.PaidMoney > 0)
    .map((order) => ({
      order,
      PaymentName: order.PayName === '在线支付' ? (ONLINE[order.Id % ONLINE.length] as string) : order.PayName,
      TotalAmount: order.PaidMoney,
      AddTime: order.PayTime || order.AddTime,
    }))
    .filter((one) => !span || isIn(span, one.AddTime))
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
