import { refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

type Of = { state: State };

/** One movement of a store's prepaid balance, the newest first. */
export interface Booking {
  Id: number;
  FKId: number;
  FKFlag: 1;
  UserId: number;
  PayName: string;
  PayNumber: string;
  /** After the movement. */
  Balance: number;
  /** Signed. */
  DepositMoney: number;
  DepositTime: string;
  Remark: string;
  /** What the site added to a recharge; it is part of `DepositMoney`. */
  Rewards: number;
}

/** Rewards of a recharge: a fixed sum for an exact amount, or (type 1) percents of an amount in a band. */
export const REWARDS = [
  { Id: 1, RewardType: 0, BaseAmount: 500, MaxAmount: 0, Rewards: 10 },
  { Id: 2, RewardType: 0, BaseAmount: 1000, MaxAmount: 0, Rewards: 30 },
  { Id: 3, RewardType: 0, BaseAmount: 3000, MaxAmount: 0, Rewards: 120 },
  { Id: 4, RewardType: 1, BaseAmount: 2000, MaxAmount: 5000, Rewards: 3 },
  { Id: 5, RewardType: 1, BaseAmount: 5000, MaxAmount: 0, Rewards: 5 },
];

export function rewardOf(amount: number): number {
  const fixed = REWARDS.find((rule) => rule.RewardType === 0 && rule.BaseAmount === amount);
  if (fixed) return fixed.Rewards;
  const rate = REWARDS.findLast(
    (rule) => rule.RewardType === 1 && amount >= rule.BaseAmount && (amount <= rule.MaxAmount || !rule.MaxAmount),
  );
  return rate ? cents((amount * rate.Rewards) / 100) : 0;
}

type Movement = Pick<Booking, 'PayName' | 'DepositMoney'> &
  Partial<Pick<Booking, 'PayNumber' | 'Remark' | 'Rewards' | 'DepositTime'>>;

function add(rows: Booking[], storeId: number, movement: Movement): Booking {
  const before = rows.find((row) => row.FKId === storeId)?.Balance ?? 0;
  const row: Booking = {
    Id: rows.length + 1,
    FKId: storeId,
    FKFlag: 1,
    UserId: storeId,
    PayNumber: `YCK${String(rows.length + 1).padStart(6, '0')}`,
    DepositTime: stamp(new Date()),
    Remark: '',
    Rewards: 0,
    ...movement,
    Balance: cents(before + movement.DepositMoney),
  };
  rows.unshift(row);
  return row;
}

const SPENT = [386.5, 512, 268.4, 745.2, 129.8, 634, 457.6, 298];

/** The movements of all stores, newest first. */
export const bookings = records((state): Booking[] => {
  const rows: Booking[] = [];
  for (const { Id, LevelId } of state.stores.filter((store) => store.LevelId > 1)) {
    for (let month = 8; month > 0; month -= 1) {
      const money = month % 3 ? 500 : 1000;
      const Rewards = rewardOf(money);
      const recharge = { PayName: '预存款充值', Remark: `在线充值，奖励${Rewards}元`, Rewards };
      add(rows, Id, { ...recharge, DepositMoney: money + Rewards, DepositTime: day(-month * 30 - 2, '10:12:00') });
      const spent = SPENT[(month + LevelId) % SPENT.length] as number;
      const order = { PayName: '订单支付', Remark: '使用预存款支付订单' };
      add(rows, Id, { ...order, DepositMoney: -spent, DepositTime: day(-month * 30 + 6, '16:45:00') });
    }
    const refund = { PayName: '退款', Remark: '订单缺货退款，退至预存款' };
    add(rows, Id, { ...refund, DepositMoney: 36.5, DepositTime: day(-9, '09:18:00') });
  }
  return rows;
});

export const ledgerOf = (of: Of, storeId: number): Booking[] => bookings(of).filter((row) => row.FKId === storeId);

export const balanceOf = (of: Of, storeId: number): number => ledgerOf(of, storeId)[0]?.Balance ?? 0;

/** Moves a store's balance; a payment that it does not cover is refused. */
export function book(of: Of, storeId: number, movement: Movement): Booking {
  if (movement.DepositMoney < 0 && balanceOf(of, storeId) + movement.DepositMoney < 0) refuse('预存款余额不足');
  return add(bookings(of), storeId, movement);
}

/** What happens once a recharge has been paid. */
export function recharge(of: Of, storeId: number, amount: number): Booking {
  const Rewards = rewardOf(amount);
  const Remark = Rewards ? `在线充值，奖励${Rewards}元` : '在线充值';
  return book(of, storeId, { PayName: '预存款充值', Remark, Rewards, DepositMoney: cents(amount + Rewards) });
}
