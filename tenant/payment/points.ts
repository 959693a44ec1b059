import { refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { soldOf } from '../ledger.ts';
import type { Order } from '../orders/order.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

type Of = { state: State };

/** A movement of a store's points, the newest first. */
export interface PointsEntry {
  Id: number;
  StoreId: number;
  Action: string;
  Description: string;
  /** Signed. */
  Integral: number;
  AddTime: string;
  OddNumber: string;
}

type Movement = Pick<PointsEntry, 'Action' | 'Integral'> & Partial<PointsEntry>;

function add(rows: PointsEntry[], StoreId: number, movement: Movement): void {
  rows.unshift({
    Id: rows.length + 1,
    StoreId,
    Description: '',
    AddTime: stamp(new Date()),
    OddNumber: '',
    ...movement,
  });
}

/** Every ten yuan that an order has sold earn a point. */
const REWARD = '订单奖励';
const earned = (order: Order): Movement => ({
  Action: REWARD,
  Description: `订单${order.OddNumber}已完成，获得采购积分`,
  Integral: Math.floor(soldOf(order) / 10),
  OddNumber: order.OddNumber,
});

const entries = records((state): PointsEntry[] => {
  const rows: PointsEntry[] = [];
  for (const { Id, LevelId } of state.stores.filter((store) => store.LevelId > 1)) {
    for (let month = 6; month > 1; month -= 1) {
      const Description = '活动期间采购满额，赠送积分';
      add(rows, Id, { Action: '活动赠送', Description, Integral: 40 * LevelId, AddTime: day(-month * 30, '11:00:00') });
    }
    const Description = '订单使用积分抵扣货款';
    add(rows, Id, { Action: '积分抵扣', Description, Integral: -50, AddTime: day(-40, '15:32:00') });
  }
  for (const order of state.orders.filter((one) => one.Status === 7).reverse()) {
    add(rows, order.StoreId, { ...earned(order), AddTime: order.AddTime });
  }
  return rows.sort((a, b) => b.AddTime.localeCompare(a.AddTime));
});

export const pointsOf = (of: Of, storeId: number): PointsEntry[] =>
  entries(of).filter((row) => row.StoreId === storeId);

export const pointsBalance = (of: Of, storeId: number): number =>
  pointsOf(of, storeId).reduce((sum, row) => sum + row.Integral, 0);

/** Moves a store's points; more than it has cannot be spent. */
export function movePoints(of: Of, storeId: number, movement: Movement): void {
  if (movement.Integral < 0 && pointsBalance(of, storeId) + movement.Integral < 0) refuse('可用积分不足');
  add(entries(of), storeId, movement);
}

/** What a finished order has earned; goods that were given back take theirs along, as far as they are still there. */
export function rewardOrder(of: Of, order: Order): void {
  const rows = pointsOf(of, order.StoreId).filter((one) => one.OddNumber === order.OddNumber && one.Action === REWARD);
  const reward = earned(order);
  const more = reward.Integral - rows.reduce((sum, one) => sum + one.Integral, 0);
  const taken = { ...reward, Description: `订单${order.OddNumber}退货，扣回采购积分` };
  const Integral = Math.max(more, -pointsBalance(of, order.StoreId));
  if (Integral) movePoints(of, order.StoreId, { ...(more < 0 ? taken : reward), Integral });
}

/** Gives back what goods have cost in points. */
export function returnPoints(of: Of, { StoreId, OddNumber }: Pick<Order, 'StoreId' | 'OddNumber'>, Integral: number) {
  const Description = `${OddNumber}退还积分`;
  if (Integral > 0) movePoints(of, StoreId, { Action: '积分退还', Description, Integral, OddNumber });
}

export const spendPoints = (of: Of, storeId: number, points: number, OddNumber: string): void =>
  movePoints(of, storeId, {
    Action: '积分抵扣',
    Description: `订单${OddNumber}使用积分抵扣`,
    Integral: -points,
    OddNumber,
  });
