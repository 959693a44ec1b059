import { ago } from '../dates.ts';
import { cents } from '../money.ts';
import { dueOf, isOwed } from '../orders/orderBook.ts';
import { records } from '../records.ts';
import { returns } from '../returns/returns.ts';
import type { State } from '../state.ts';
import { balanceOf, ledgerOf } from './prestore.ts';

type Of = { state: State };

/** One document between a store and the supplier: 0 an order, 1 prepaid money, 2 a refund. */
export interface Dealing {
  Id: number;
  Type: 0 | 1 | 2;
  StoreId: number;
  OddNumber: string;
  /** What the store owes, has paid in advance, and gets back. */
  Amount0: number;
  Amount1: number;
  Amount2: number;
  AddTime: string;
}

/** Returned goods whose money has yet to go back. */
const toRefund = (of: Of, storeId: number) =>
  returns(of).filter((row) => row.StoreId === storeId && row.ReType === 1 && row.Status === 30);

/** Newest first. */
export function dealingsOf(of: Of, StoreId: number): Dealing[] {
  const none = { StoreId, Amount0: 0, Amount1: 0, Amount2: 0 };
  const orders = of.state.orders
    .filter((one) => one.StoreId === StoreId && ![-2, 0, 8].includes(one.Status))
    .map((order) => {
      const { Id, OddNumber, AddTime } = order;
      return { ...none, Id, Type: 0 as const, OddNumber, Amount0: dueOf(order), AddTime };
    });
  // Every movement counts, so that the documents add up to the balances.
  const money = ledgerOf(of, StoreId).map(({ Id, PayNumber, PayName, DepositMoney, DepositTime }) => ({
    ...{ ...none, Id, Type: PayName === '退款' ? (2 as const) : (1 as const) },
    ...{ OddNumber: PayNumber, Amount1: DepositMoney, AddTime: DepositTime },
  }));
  const back = toRefund(of, StoreId).map(({ Id, OddNumber, Amount, AddTime }) => ({
    ...{ ...none, Id, Type: 2 as const, OddNumber, Amount2: Amount, AddTime },
  }));
  return [...orders, ...money, ...back].sort((a, b) => b.AddTime.localeCompare(a.AddTime));
}

/** What is open between them: owed by the store, paid by it in advance, and owed to it for returned goods. */
export function balances(of: Of, storeId: number) {
  const owed = of.state.orders.reduce(
    (sum, order) => (order.StoreId === storeId && isOwed(order) ? sum + dueOf(order) : sum),
    0,
  );
  const back = toRefund(of, storeId).reduce((sum, row) => sum + row.Amount, 0);
  return { Amount0: cents(owed), Amount1: balanceOf(of, storeId), Amount2: cents(back) };
}

export const BRANCHES = ['杭州总部', '余杭分公司', '钱塘分公司'].map((stypeName, at) => ({ sid: at + 1, stypeName }));
const KINDS = ['销售单', '销售退货单', '收款单'];

/** The bills that the supplier keeps outside the app, by branch. */
export const bills = records((state) =>
  state.stores.flatMap(({ Id: StoreId }) =>
    Array.from({ length: 26 }, (_, at) => {
      const TotalMoney = cents(180 + ((at * 137 + StoreId) % 900) + 0.5);
      return {
        StoreId,
        sid: BRANCHES[at % BRANCHES.length]?.sid ?? 0,
        BillCode: `XS${StoreId}${String(1000 + at)}`,
        billType: KINDS[at % 5 ? 0 : at % 2 ? 1 : 2] ?? '',
        TotalMoney,
        NoCompleteTotal: at % 3 ? 0 : TotalMoney,
        BillDate: ago(at * 3, '11:20:00'),
      };
    }),
  ),
);
