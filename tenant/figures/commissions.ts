import { keptOf, receiptsOf, soldOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { worthOf } from '../orders/order.ts';
import { spanAround } from '../periods.ts';
import type { State } from '../state.ts';
import { clerksOf } from './goals.ts';

/** Two percent of what a clerk's customers have paid for goods that they keep, and half a percent for the manager of the clerks. */
const RATES = { sales: 0.02, managing: 0.005 };

/** Who manages the sales clerks. */
const chiefOf = ({ staff }: State) => staff.find((one) => one.Department === '销售部' && one.Post === '经理')?.Id ?? 0;

export interface Commission {
  ClerkId: number;
  /** 0 for managing, 1 for selling. */
  kind: 0 | 1;
  PercentageType: string;
  PercentageAmount: number;
  StoreId: number;
  OrderNumber: string;
  ProductName: string;
  CategoryName: string;
  GenerateTime: string;
  /** Commissions of a month are paid with its end. */
  SettleTime: string;
}

/** What one person has earned, or (0) all, line by line, newest first. */
export function commissionsOf(state: State, clerkId: number): Commission[] {
  const chief = chiefOf(state);
  const month = spanAround('month').from;
  const own = clerkId !== chief;
  const categories = new Map(state.products.map((one) => [one.ProductId, one.CategoryName]));
  const rows = clerksOf(state, own ? clerkId : 0).length ? receiptsOf(state, own ? clerkId : 0) : [];
  return rows.flatMap(({ order, AddTime, TotalAmount }) =>
    order.Children.filter((item) => !item.IsGift && keptOf(item) > 0).flatMap((item) => {
      const worth = worthOf(item, keptOf(item)) * (TotalAmount / soldOf(order));
      const base = {
        StoreId: order.StoreId,
        OrderNumber: order.OddNumber,
        ProductName: item.ProductName,
        CategoryName: categories.get(item.ProductId) ?? '',
        GenerateTime: AddTime,
        SettleTime: AddTime >= month ? '' : endOfMonth(AddTime),
      };
      const sales = { ...base, ClerkId: order.ClerkId, kind: 1 as const, PercentageType: '销售提成' };
      const managing = { ...base, ClerkId: chief, kind: 0 as const, PercentageType: '管理提成' };
      return [
        ...(own ? [{ ...sales, PercentageAmount: cents(worth * RATES.sales) }] : []),
        ...(!clerkId || !own ? [{ ...managing, PercentageAmount: cents(worth * RATES.managing) }] : []),
      ];
    }),
  );
}

const endOfMonth = (time: string) => `${spanAround('month', 0, new Date(time.replace(' ', 'T'))).to} 18:00:00`;
