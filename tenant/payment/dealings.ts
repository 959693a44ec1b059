import { ago } from '../dates.ts';
import { groupBy, owedOf, salesOf, sumOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { isIn, type Span } from '../periods.ts';
import { records } from '../records.ts';
import { returns } from '../returns/returns.ts';
import type { State } from '../state.ts';
import { bookings } from './prestore.ts';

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

/** Returned goods whose money has yet to go back. The credit line is no part of the account: neither is what lowers its bill. */
const toRefund = (of: Of) => returns(of).filter((row) => row.ReType === 1 && row.Status === 30 && row.RefundType !== 3);

/** Of some stores, newest first. */
export function dealingsOf(of: Of, stores: number[]): Dealing[] {
  const [named, none] = [new Set(stores), { Amount0: 0, Amount1: 0, Amount2: 0 }];
  const orders = salesOf(of.state, 0).map((order) => {
    const { Id, StoreId, OddNumber, AddTime } = order;
    return { ...none, Id, StoreId, Type: 0 as const, OddNumber, Amount0: owedOf(order), AddTime };
  });
  // Every movement counts, so that the documents add up to the balances.
  const money = bookings(of).map(({ Id, FKId: StoreId, PayNumber, PayName, DepositMoney, DepositTime }) => ({
    ...none,
    Id,
    StoreId,
    Type: PayName === '退款' ? (2 as const) : (1 as const),
    OddNumber: PayNumber,
    Amount1: DepositMoney,
    AddTime: DepositTime,
  }));
  const back = toRefund(of).map(({ Id, StoreId, OddNumber, Amount, AddTime }) => ({
    ...none,
    Id,
    StoreId,
    Type: 2 as const,
    OddNumber,
    Amount2: Amount,
    AddTime,
  }));
  return [...orders, ...money, ...back]
    .filter((one) => named.has(one.StoreId))
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
}

/** What is open between them: owed by a store, paid by it in advance, and owed to it for returned goods; ever, or of some days. */
export function balances(of: Of, span: Span = { from: '', to: '9' }) {
  const stores = of.state.stores.map((one) => one.Id);
  const dealings = groupBy(
    dealingsOf(of, stores).filter((one) => isIn(span, one.AddTime)),
    (one) => one.StoreId,
  );
  return (storeId: number) => {
    const sum = (name: 'Amount0' | 'Amount1' | 'Amount2') => sumOf(dealings.get(storeId) ?? [], (one) => one[name]);
    return { Amount0: sum('Amount0'), Amount1: sum('Amount1'), Amount2: sum('Amount2') };
  };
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
