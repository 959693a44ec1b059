import { refuse } from '../call.ts';
import type { Store } from '../customers/seed.ts';
import { day, stamp } from '../dates.ts';
import { clerksOf } from '../figures/goals.ts';
import { keptOf, salesOf } from '../ledger.ts';
import { cents } from '../money.ts';
import type { Order, OrderItem } from '../orders/order.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

type Of = { state: State };

/** A store or a member of staff, whose ids don't meet. */
type Person = number;

/** Which stores were brought by whom; all others came by themselves. */
const BROUGHT: Record<Person, number[]> = {
  11: [101, 102, 109, 110, 118, 124, 137],
  101: [103, 111, 112, 120, 128, 133],
  102: [104, 115, 129],
  103: [114, 121, 134],
  111: [116, 130, 138],
};

/** How far a store has come towards being a distributor: -1 refused, 1 under review, 2 approved. */
interface Distributor {
  Id: Person;
  Status: -1 | 1 | 2;
  AddTime: string;
}

/** 1 under review, 2 approved, 3 paid, 0 refused. */
export interface Withdrawal {
  Id: number;
  Distributor: Person;
  Status: 0 | 1 | 2 | 3;
  /** 2 points, 1 money. */
  DistributionMode: 1 | 2;
  Amount: number;
  OddNumber: string;
  /** The way on which it is paid. */
  Name: string;
  AddTime: string;
  AuditTime: string;
  AuditReason: string;
  ConfirmTime: string;
  ConfirmReason: string;
}

const brought = records(
  () => new Map(Object.entries(BROUGHT).flatMap(([by, ids]) => ids.map((id) => [id, Number(by)]))),
);

export const nameOf = ({ state }: Of, id: Person): string =>
  [...state.stores, ...state.staff].find((one) => one.Id === id)?.Name ?? '';

/** Who brought a store; empty when it came by itself. */
export const referrerOf = (of: Of, storeId: number): string => nameOf(of, brought(of).get(storeId) ?? 0);

/** A store has come through a link that somebody shared: "flag_party_manager". */
export function bring(of: Of, storeId: number, code: string): void {
  const [flag, party, manager] = code.split('_').map(Number);
  const by = flag === 1 ? party : manager;
  if (!by || !nameOf(of, by)) return;
  brought(of).set(storeId, by);
  const store = of.state.stores.find((one) => one.Id === storeId);
  // Clerks look after whom they have won.
  if (store && clerksOf(of.state, by).length) store.ClerkId = by;
}

export const distributors = records((): Distributor[] => [
  { Id: 11, Status: 2, AddTime: day(-600) },
  { Id: 101, Status: 2, AddTime: day(-380) },
  { Id: 103, Status: 2, AddTime: day(-150) },
  { Id: 111, Status: 2, AddTime: day(-200) },
  { Id: 105, Status: -1, AddTime: day(-20) },
]);

const withdrawal = (Id: number, Distributor: Person, Status: Withdrawal['Status'], Amount: number, age: number) => {
  const later = (days: number) => day(days - age, '16:05:00');
  return {
    Id,
    Distributor,
    Status,
    DistributionMode: 1 as const,
    Amount,
    Name: Id % 2 ? '银行卡' : '账户余额',
    OddNumber: `TX${String(Id).padStart(8, '0')}`,
    AddTime: day(-age, '10:20:00'),
    AuditTime: Status === 1 ? '' : later(1),
    AuditReason: ['本月已提现过一次，请下月再申请', '', '审核通过，等待财务打款', '审核通过'][Status] as string,
    ConfirmTime: Status === 3 ? later(2) : '',
    ConfirmReason: Status === 3 ? '已打款，请查收' : '',
  };
};

/** Newest first. */
export const withdrawals = records((): Withdrawal[] => [
  withdrawal(6, 101, 1, 120, 1),
  withdrawal(5, 101, 2, 200, 5),
  withdrawal(4, 11, 1, 300, 3),
  withdrawal(3, 101, 0, 150, 32),
  withdrawal(2, 11, 3, 500, 40),
  withdrawal(1, 101, 3, 260, 61),
]);

/** The stores that someone has brought (layer 1), or that those have brought in turn (layer 2). */
export function layer(of: Of, id: Person, depth: 1 | 2): Store[] {
  const by = brought(of);
  const first = of.state.stores.filter((store) => by.get(store.Id) === id && store.Passed === 1);
  if (depth === 1) return first;
  return of.state.stores.filter((store) => store.Passed === 1 && first.some((one) => one.Id === by.get(store.Id)));
}

/** What an order of one's own customers brings, and one of theirs. */
const RATES = { 1: 0.05, 2: 0.02 };

export interface Commission {
  depth: 1 | 2;
  order: Order;
  item: OrderItem;
  amount: number;
  /** Settled a week after the order is done. */
  SettlementTime: string;
}

/** Line by line, the newest first; points count whole ones. */
export function commissionsOf(of: Of, id: Person): Commission[] {
  const depths = new Map([2, 1].flatMap((depth) => layer(of, id, depth as 1 | 2).map((store) => [store.Id, depth])));
  const now = Date.now();
  return salesOf(of.state, 0).flatMap((order) => {
    const depth = depths.get(order.StoreId) as 1 | 2 | undefined;
    if (!depth) return [];
    const end = Date.parse(order.AddTime.replace(' ', 'T')) + 7 * 86_400_000;
    const SettlementTime = order.Status === 7 && end < now ? stamp(new Date(end)) : '';
    // What has come back earns nothing.
    return order.Children.filter((item) => !item.IsGift && keptOf(item) > 0).map((item) => {
      const worth = ((item.AuxPrice * keptOf(item)) / item.AuxRate) * RATES[depth];
      return { depth, order, item, amount: inPoints(of) ? Math.floor(worth) : cents(worth), SettlementTime };
    });
  });
}

/** The office approves those who have applied. */
export function passDistributors(of: Of): void {
  for (const one of distributors(of)) if (one.Status === 1) one.Status = 2;
}

/** The site pays commissions in money, or in points. */
export const inPoints = ({ state }: Of): boolean => state.scenario === 'pointsCommission';

export const earned = (rows: Commission[]): number => cents(rows.reduce((sum, one) => sum + one.amount, 0));

/** What has been settled and not yet asked for. */
export function withdrawable(of: Of, id: Person): number {
  const mode = inPoints(of) ? 2 : 1;
  const taken = withdrawals(of).filter(
    (one) => one.Distributor === id && one.Status > 0 && one.DistributionMode === mode,
  );
  const settled = earned(commissionsOf(of, id).filter((one) => one.SettlementTime));
  return Math.max(0, cents(settled - taken.reduce((sum, one) => sum + one.Amount, 0)));
}

export function withdraw(of: Of, id: Person, Amount: number, Name: string): void {
  if (!(Amount > 0)) refuse('请输入正确的提现金额');
  if (Amount > withdrawable(of, id)) refuse('提现金额不能超过可提现金额');
  const rows = withdrawals(of);
  const fresh = withdrawal(rows.length + 1, id, 1, Amount, 0);
  rows.unshift({ ...fresh, Name, AddTime: stamp(new Date()), DistributionMode: inPoints(of) ? 2 : 1 });
}
