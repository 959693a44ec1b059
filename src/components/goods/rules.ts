import { type Flag, isOn, num } from '@/core/utils/read';
import type { PickCartGoods } from '@/models/cart';
import { lowerLimit } from '@/models/goods/item';
import { type ItemModel, type MarketEntry, MarketType, type RuleItem } from '@/models/goods/itemModel';
import { type AuxiliaryUnit, unitLadder } from '@/models/goods/prices';

/** What limits how much of a goods may be bought; in base units. */
export interface Limits {
  stock?: number;
  zeroStockBuy?: Flag;
  buyLowerLimit?: number;
  /** 0: none. */
  buyUpperLimit?: number;
  multipleBuy?: number;
  translated?: number;
}

export const pickLimits = (row: Partial<PickCartGoods>): Limits => ({
  stock: row.Stock,
  zeroStockBuy: row.ZeroStockBuy,
  buyLowerLimit: row.BuyLowerLimit,
  buyUpperLimit: row.BuyUpperLimit,
  multipleBuy: row.MultipleBuy,
  translated: row.AuxRate,
});

export const isInStock = ({ stock = 0, buyLowerLimit = 0, zeroStockBuy }: Limits): boolean =>
  isOn(zeroStockBuy) || (stock > 0 && stock >= buyLowerLimit);

export function stepperLimits(goods: Limits) {
  const { stock = 0, buyLowerLimit: min = 0, buyUpperLimit: upper = 0, multipleBuy = 0, translated = 1 } = goods;
  return {
    min,
    max: lowerLimit(upper, isOn(goods.zeroStockBuy) ? 0 : stock),
    translated,
    // A case is no multiple of single pieces.
    multipleBuy: multipleBuy > 0 && translated === 1 ? multipleBuy : 0,
  };
}

/** Whether the price shown is only the lowest of several: nothing is taken yet, and a ladder or other goods decide. */
export function isLowestPrice(
  goods: Partial<Pick<ItemModel, 'isSingle' | 'translatedPrices' | 'translated'>>,
  taken = 0,
) {
  if (goods.isSingle === 0) return true;
  const prices = unitLadder(goods.translatedPrices, goods.translated).map((rule) => rule.Price);
  return taken <= 0 && new Set(prices).size > 1;
}

const SPECIAL = '特价';
/** A special price stands for these. */
const COVERED = ['满减', '打折', '满赠', '领券'];

/** The marks before a goods' name, and the first step of each of its promotions. */
export function activityTags(market: readonly MarketEntry[] = []): { names: string[]; ladders: RuleItem[] } {
  const names: string[] = [];
  const ladders: RuleItem[] = [];
  for (const { name, type, marketLadder } of market) {
    if (names.includes(SPECIAL)) break;
    if (!name || names.includes(name)) continue;
    names.push(name);
    if (type === MarketType.promotion && marketLadder?.length) ladders.push(marketLadder[0]);
  }
  return { names: names.includes(SPECIAL) ? names.filter((name) => !COVERED.includes(name)) : names, ladders };
}

/** "=12个" behind a unit other than the base unit, whose own rate may be 0. */
export function unitRate({ Translated }: AuxiliaryUnit, units: readonly AuxiliaryUnit[], unit = ''): string {
  const rate = num(Translated) || 1;
  const base = units.find((each) => each.Translated === 1) ?? units[0];
  return rate !== 1 ? `=${rate}${base?.Name ?? unit}` : '';
}
