import { refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import type { Step } from '../goods/seed.ts';
import type { State } from '../state.ts';
import type { FlashGoods, FlashSale, GroupActivity, Package } from './activities.ts';

/** 1 coming, 2 running, 3 over. */
export function phaseOf(start: string, end: string): 1 | 2 | 3 {
  const now = stamp(new Date());
  return now < start ? 1 : now < end ? 2 : 3;
}

export const groupPhase = ({ BeginTime, EndTime }: GroupActivity) => phaseOf(BeginTime, EndTime);
export const salePhase = ({ StartTime, EndTime }: FlashSale | Package) => phaseOf(StartTime, EndTime);

/** A package that can be bought now. */
export function runningPackage({ packages }: State, id: number): Package {
  const held = packages.find((one) => one.Id === id) ?? refuse('套餐已下架');
  if (salePhase(held) !== 2) refuse(salePhase(held) === 1 ? '套餐尚未开始' : '套餐已结束');
  return held;
}

const sum = <T>(rows: T[], of: (row: T) => number) => rows.reduce((total, row) => total + of(row), 0);
export const joinedOf = ({ Items }: GroupActivity): number => sum(Items, (one) => one.ActualQuantity);
export const offeredOf = ({ Items }: GroupActivity): number => sum(Items, (one) => one.Quantity);

/** What a base unit costs: in a group buy by what all join with, this order included, in a presale by what it takes. */
export function groupPrice(group: GroupActivity, ordered = 0): number {
  // "购>19kg": in a presale nineteen and a half cost what twenty do.
  const holds = ({ MinQuantity }: Step) =>
    group.Flag === 1 ? MinQuantity <= joinedOf(group) + ordered : MinQuantity - 1 < ordered;
  return (group.PriceRules.findLast(holds) ?? group.PriceRules[0])?.Price ?? 0;
}

/** The running special price of a goods, as long as some is left. */
export function flashOf(state: State, goodsId: number): { sale: FlashSale; goods: FlashGoods } | undefined {
  for (const sale of state.flashSales) {
    const goods = sale.Goods.find((one) => one.GoodsId === goodsId);
    if (goods && salePhase(sale) === 2 && goods.BuyQuantity < goods.Quantity) return { sale, goods };
  }
  return undefined;
}

/** Stores of higher levels buy cheaper; guests see what the lowest level pays. */
const SURCHARGE = [0.02, 0.02, 0.01, 0];

export const levelOf = (state: State, storeId: number): number =>
  state.stores.find((one) => one.Id === storeId)?.LevelId ?? 0;

/** The ladders of a goods for a store. */
export const laddersFor = (state: State, ladders: Record<string, Step[]>, storeId: number): Record<string, Step[]> => {
  const factor = 1 + (SURCHARGE[levelOf(state, storeId)] ?? 0);
  if (factor === 1) return ladders;
  const raise = (step: Step) => ({ ...step, Price: Math.round(step.Price * factor * 100) / 100 });
  return Object.fromEntries(Object.entries(ladders).map(([rate, steps]) => [rate, steps.map(raise)]));
};
