import { cents, clean } from './money.ts';
import type { Order, OrderItem } from './orders/order.ts';
import { isIn, type Span } from './periods.ts';
import type { State } from './state.ts';

/*
 * What the wholesaler's figures mean. Orders, returns and stock keep what has happened; whoever adds something up reads it
 * through these, so that every page says the same of it.
 */

export const sumOf = <T>(rows: readonly T[], amount: (row: T) => number): number =>
  cents(rows.reduce((sum, row) => sum + amount(row), 0));

/** Rows under what they have in common, in their order. */
export function groupBy<K, T>(rows: readonly T[], keyOf: (row: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return groups;
}

/* One order */

/** Whether it counts: it was submitted, and is neither void nor deleted. */
export const counts = ({ Status }: Order): boolean => ![-2, 0, 8].includes(Status);

/** What it has sold: what was given back has left the sales, whether it had been paid or not. */
export const soldOf = (order: Order): number => cents(order.Payables - order.Refunded);

export const keptOf = (item: OrderItem): number => item.Quantity - item.RefuQuantity;

/** What of a line is promised to the buyer: it has still to be shipped. */
export const leftOf = (item: OrderItem): number => clean(item.Quantity - item.SippingQuantity - item.StoppedQuantity);

/** What has still to be paid, now or later. */
export const dueOf = (order: Order): number => cents(order.Payables - order.PaidMoney);

export const isUnpaid = (order: Order): boolean => order.PayStatus === 0 || order.PayStatus === 3;

/** Whether its money has still to come. A remittance that waits to be booked is on its way. */
export const isOwed = (order: Order): boolean => counts(order) && isUnpaid(order) && dueOf(order) > 0;

export const owedOf = (order: Order): number => (isOwed(order) ? dueOf(order) : 0);

/* All of them */

/** The orders that count, of one clerk's customers or (0) all, placed in a span or ever. */
export const salesOf = (state: State, clerkId: number, span?: Span): Order[] =>
  state.orders.filter(
    (one) => counts(one) && (!clerkId || one.ClerkId === clerkId) && (!span || isIn(span, one.AddTime)),
  );

const ONLINE = ['微信支付', '支付宝', '预存款支付'];

/** Money that came in for an order and has stayed, with the way on which it came. */
export interface Receipt {
  order: Order;
  PaymentName: string;
  TotalAmount: number;
  AddTime: string;
}

/** Newest first. What was paid in two parts came in twice; money that went back is missing from the last part first. */
export const receiptsOf = (state: State, clerkId: number, span?: Span): Receipt[] =>
  salesOf(state, clerkId)
    .flatMap((order) => {
      const kept = cents(order.PaidMoney - order.Refunded);
      const first = Math.min(order.Deposit?.PaidMoney ?? 0, kept);
      const parts = [
        { ...order, PaidMoney: cents(kept - first) },
        { ...order, ...order.Deposit, PaidMoney: first },
      ];
      return parts.map(({ PayName, PayTime, PaidMoney }) => ({
        order,
        PaymentName: PayName === '在线支付' ? (ONLINE[order.Id % ONLINE.length] as string) : PayName,
        TotalAmount: PaidMoney,
        AddTime: PayTime || order.AddTime,
      }));
    })
    .filter((one) => one.TotalAmount > 0 && (!span || isIn(span, one.AddTime)))
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
