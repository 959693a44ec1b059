import { toFloat } from '@/core/utils/numbers';
import { num, record } from '@/core/utils/read';
import type { SpecialGoods } from './itemModel';
import { ItemDiscount, type LadderRule, unitLadder } from './prices';

/** What a product costs, and how it is paid. */
export interface Priced {
  /** The unit that prices are told in. */
  defaultUnit: string;
  salesPrice: number;
  minPrice: number;
  maxPrice: number;
  minIntegral: number;
  maxIntegral: number;
  minDeductPrice: number;
  maxDeductPrice: number;
  isDeduction: number;
  /** 0 money, 1 points, 2 both. */
  saleMode: number;
}

export const noPrices = (showUnit = '') => ({
  /** -1: no price in money. */
  showMinPrice: 0,
  /** The upper end of a range; 0 without one. */
  showMaxPrice: 0,
  showMinIntegral: 0,
  showMaxIntegral: 0,
  /** What the price is for. */
  showUnit,
  /** The part of the chosen goods' price that points may pay. */
  deductPrice: 0,
  tipTitle: '',
  tipMinPrice: 0,
  tipMaxPrice: 0,
  tipMinIntegral: 0,
  tipMaxIntegral: 0,
  /** The figures beside are former ones, struck through. */
  tipDisabled: false,
});

/** The figures that a product's page shows: the price, and beside it a former price or what points may pay. */
export type DisplayPrices = ReturnType<typeof noPrices>;

/** The upper end of a range of prices, where it is one. */
const above = (max: number, min: number) => (max > 0 && max !== min ? max : 0);

function figures(pageType: ItemDiscount, model: Priced): Partial<DisplayPrices> {
  const { minPrice, maxPrice, minIntegral, maxIntegral, minDeductPrice, saleMode } = model;
  const prices = { showMinPrice: minPrice, showMaxPrice: above(maxPrice, minPrice) };
  if (pageType === ItemDiscount.GroupBuy || pageType === ItemDiscount.Presale) {
    return { ...prices, tipMinPrice: model.salesPrice, tipTitle: '市场价：', tipDisabled: true };
  }
  if (model.isDeduction === 1) {
    const tipMaxPrice = prices.showMaxPrice && minDeductPrice > 0 ? model.maxDeductPrice : 0;
    return { ...prices, tipMinPrice: Math.max(0, minDeductPrice), tipMaxPrice };
  }
  if (saleMode === 1) {
    const showMaxIntegral = above(maxIntegral, minIntegral);
    return { showMinPrice: -1, showMinIntegral: minIntegral, showMaxIntegral };
  }
  if (saleMode !== 2) return prices;
  const isRange = maxPrice !== minPrice || maxIntegral !== minIntegral;
  return {
    showMinPrice: minPrice,
    showMinIntegral: minIntegral,
    ...(isRange && { showMaxPrice: maxPrice, showMaxIntegral: maxIntegral }),
  };
}

/** Works out what the page shows of a product's prices. */
export const parseProduct = <T extends Priced & DisplayPrices>(pageType: ItemDiscount, model: T): T =>
  Object.assign(model, noPrices(model.defaultUnit), figures(pageType, model));

/** Where a group buy stands on its ladder. */
export interface GroupLadder {
  /** The price reached; what is still to be joined for the next one, and that price (0: there is none). */
  price: number;
  nextQuantity: number;
  nextPrice: number;
  minQuantity: number;
  /** What forms the group. */
  targetQuantity: number;
}

export function parsePriceRules(rules: readonly LadderRule[], quantity: number, digits: number): GroupLadder {
  const missing = (rule: LadderRule) => Math.max(0, toFloat(num(rule.MinQuantity) - quantity, digits, 0, 'ceil'));
  const [first] = rules;
  if (!first) return { price: 0, nextQuantity: 0, nextPrice: 0, minQuantity: 0, targetQuantity: 1 };
  const reached = rules.findLastIndex((rule) => num(rule.MinQuantity) <= quantity);
  const next = rules[reached + 1] as LadderRule | undefined;
  const minQuantity = num(first.MinQuantity);
  return {
    price: num((rules[reached] ?? first).Price),
    nextQuantity: next ? missing(next) : 0,
    nextPrice: num(next?.Price),
    minQuantity,
    targetQuantity: minQuantity,
  };
}

/** An activity names the price of a base unit; its ladders, where it has any, that of the others. */
export function specialPrice(goods: SpecialGoods, rate: number): number {
  const [step] = unitLadder(record(goods.UnitPrices), rate);
  return step ? num(step.Price) : toFloat(num(goods.Price) * rate, 4);
}

/** Puts the special prices in front; the ordinary ones become former prices. `rate`: base units in the unit shown. */
export function bindPanicBuy(model: DisplayPrices, panicGoods: readonly SpecialGoods[], rate: number): void {
  const prices = panicGoods.map((goods) => specialPrice(goods, rate)).filter((price) => price > 0);
  if (!prices.length) return;
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)];
  Object.assign(model, {
    tipMinPrice: model.showMinPrice,
    tipMaxPrice: model.showMaxPrice,
    tipMinIntegral: model.showMinIntegral,
    tipMaxIntegral: model.showMaxIntegral,
    tipDisabled: true,
    showMinPrice: lowest,
    showMaxPrice: above(highest, lowest),
    showMinIntegral: 0,
    showMaxIntegral: 0,
  });
}
