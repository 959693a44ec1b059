import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import {
  amountText,
  currency,
  type LadderRule,
  takesMoney,
  takesPoints,
  tierAbove,
  tierEnd,
} from '@/models/goods/prices';
import type { CartDiscount } from './records';

/** What of a cart row decides its price. */
export interface PricedRow {
  /** The count in base units, or in the chosen unit where that is the base unit. */
  quantity: number;
  /** The count in the chosen unit. */
  auxQty: number;
  auxRate: number;
  salesPrice: number;
  salesIntegral: number;
  priceRules?: LadderRule[];
}

/** From where on a tier holds: counts between two tiers belong to the upper one. */
const tierStart = (rule: LadderRule) => Math.max(0, num(rule.MinQuantity) - 1);

function findTier(rules: LadderRule[], count: number): LadderRule {
  let below: LadderRule | undefined;
  let lowest = rules[0];
  for (const rule of rules) {
    const start = tierStart(rule);
    if (start <= count) {
      if (count <= tierEnd(rule)) return rule;
      if (!below || start > tierStart(below)) below = rule;
    }
    if (start < tierStart(lowest)) lowest = rule;
  }
  return below ?? lowest;
}

/** The price and points of one unit under the ladder of the goods. */
export function loadPrice(row: PricedRow): { price: number; integral: number } {
  const count = num((num(row.auxRate) || 1) === 1 ? row.quantity : row.auxQty);
  const tier = row.priceRules?.length ? findTier(row.priceRules, count) : null;
  return {
    price: toFloat(tier ? tier.Price : row.salesPrice, 4),
    integral: toFloat(tier ? tier.Integral : row.salesIntegral, 0),
  };
}

/** Writes the ladder price into the goods, as far as the way it is sold asks for it. */
export function displayPrice(goods: PricedRow & { isDeduction: number; saleMode: number }): void {
  const { price, integral } = loadPrice(goods);
  if (takesMoney(goods)) goods.salesPrice = price;
  if (takesPoints(goods) && (!takesMoney(goods) || integral > 0)) goods.salesIntegral = integral;
}

export interface LadderTextGoods {
  unit: string;
  /** How many base units the chosen unit holds. */
  translated: number;
  discountType: CartDiscount;
  buyLowerLimit: number;
  buyUpperLimit: number;
  priceType: number;
  priceRules?: LadderRule[];
  isDeduction: number;
  deductRate: number;
  saleMode: number;
}

export interface CartOptions {
  priceDigits?: number;
  quantityDigits?: number;
  /** Write a ladder of a single tier too. */
  mustShow?: boolean | number;
}

function limitTexts(goods: LadderTextGoods): string[] | string {
  const { unit, buyLowerLimit, buyUpperLimit } = goods;
  const rate = goods.translated || 1;
  const lower = rate !== 1 ? toFloat(buyLowerLimit / rate, 0, 0, 'ceil') : buyLowerLimit;
  const limited = buyUpperLimit > 0 && buyUpperLimit < Number.MAX_SAFE_INTEGER;
  if (!limited) return lower > 0 ? [`${lower}${unit}起`] : [];
  const upper = rate !== 1 ? toFloat(buyUpperLimit / rate, 0, 0, 'floor') : buyUpperLimit;
  if (upper <= 0 || (rate !== 1 && upper < lower)) return `不能购买此单位：${unit}`;
  return [lower === upper ? `限购${lower}${unit}` : `限购${lower}-${upper}${unit}`];
}

/** The ladder, or the limits of a discounted goods, as texts; one text alone says that the unit cannot be bought. */
export function ladderTexts(goods: LadderTextGoods, options: CartOptions = {}): string[] | string {
  if (goods.discountType > 0) return limitTexts(goods);
  const rules = goods.priceRules ?? [];
  if (goods.priceType !== 0 || (rules.length < 2 && !options.mustShow)) return [];
  const digits = options.priceDigits || 2;
  return rules.map((rule) => {
    const integral = num(rule.Integral);
    const head = `购>${tierAbove(rule)}${goods.unit} `;
    const price = ` ${amountText(rule.Price, digits)}`;
    if (goods.isDeduction === 1) {
      const off = toFloat(integral * goods.deductRate, digits);
      return head + price + (off > 0 ? ` 可抵${currency()}${off}` : '');
    }
    if (!takesMoney(goods)) return `${head} ${integral}积分`;
    return head + price + (takesPoints(goods) && integral > 0 ? `+${integral}积分` : '');
  });
}

export const parsePriceRules = (goods: LadderTextGoods, options?: CartOptions): string[] | string =>
  ladderTexts({ ...goods, unit: goods.unit || '件' }, options);
