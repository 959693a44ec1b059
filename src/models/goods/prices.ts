import type { Data } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat, readNumber, round, toFloat } from '@/core/utils/numbers';
import { difference, list, num, record, text } from '@/core/utils/read';

/** One tier of a quantity ladder, as the server sends it. */
export interface LadderRule {
  MinQuantity?: number;
  /** 0 or the largest 32-bit number: the tier has no upper end. */
  MaxQuantity?: number;
  Price?: number;
  Integral?: number;
}

/** The ladders of a goods by unit rate; their quantities are counted in that unit. */
export type UnitLadders = Record<string, LadderRule[]>;

export interface AuxiliaryUnit {
  Id?: number;
  Name?: string;
  /** How many base units one of this unit holds. */
  Translated?: number;
  BarCode?: string;
  IsDefaultUnit?: number;
  IsMinSaleUnit?: number;
}

/** How a goods is discounted. Cart rows number their discounts in another way: never take one for the other. */
export enum ItemDiscount {
  None = 0,
  GroupBuy = 1,
  Presale = 2,
  SpecialPrice = 3,
}

/** How goods are paid: `saleMode` 0 money, 1 points, else both; `isDeduction` 1: points may pay a part of the money. */
export interface SaleTerms {
  saleMode?: number;
  isDeduction?: number;
}

export const deducts = ({ isDeduction }: SaleTerms): boolean => Number(isDeduction) === 1;
export const takesMoney = (terms: SaleTerms): boolean => deducts(terms) || terms.saleMode !== 1;
/** Points are a price of their own, alone or beside the money. */
export const takesPoints = (terms: SaleTerms): boolean => !deducts(terms) && !!terms.saleMode;

/** What of a goods decides its ladder price. */
export interface PricedItem {
  salesPrice: number;
  salesIntegral: number;
  deductPrice: number;
  isDeduction: number;
  deductRate: number;
  discountType: ItemDiscount;
  translated: number;
  translatedPrices: UnitLadders;
  /** The ladder of a group buy or presale, counted in base units. */
  rulePrices?: LadderRule[];
}

export interface LadderPrice {
  success: boolean;
  price: number;
  integral: number;
  deductPrice: number;
  isDeduction: number;
}

export interface LadderTextOptions {
  priceDigits?: number;
  quantityDigits?: number;
  /** Write a ladder of a single tier too. */
  mustShow?: boolean | number;
  /** Write the tiers as ranges. */
  ladderSetting?: boolean | number;
}

/** As the largest quantity of a tier: it has no upper end. */
export const NO_END = 2147483647;

/** The last quantity of a tier. */
export function tierEnd(rule: LadderRule): number {
  const end = num(rule.MaxQuantity);
  return end <= 0 || end >= NO_END ? Number.POSITIVE_INFINITY : end;
}

/** The ladder of the unit that holds `rate` base units, which may be a part of one: a 斤 is half a kg. */
export function unitLadder(ladders: UnitLadders | undefined, rate: unknown): LadderRule[] {
  return list<LadderRule>(ladders?.[num(rate) || 1]);
}

/** The ladder price for a quantity in the chosen unit; for 0 the lowest price. */
export function parsePriceRulesByQuantity(item: PricedItem, quantity = 0): LadderPrice {
  const presale = item.discountType === ItemDiscount.Presale;
  const rules = presale ? list<LadderRule>(item.rulePrices) : unitLadder(item.translatedPrices, item.translated);
  const count = presale ? toFloat(num(quantity) * (num(item.translated) || 1), 4) : num(quantity);
  const result: LadderPrice = {
    success: false,
    price: item.salesPrice,
    integral: item.salesIntegral,
    deductPrice: item.deductPrice,
    isDeduction: item.isDeduction === 1 ? 1 : 0,
  };
  rules.forEach((rule, index) => {
    const price = num(rule.Price);
    const integral = num(rule.Integral);
    const applies =
      count > 0
        ? num(rule.MinQuantity) - 1 < count && count <= tierEnd(rule)
        : price < result.price || integral < result.integral;
    if (index > 0 && !applies) return;
    result.success = true;
    result.price = price;
    result.integral = result.isDeduction ? 0 : integral;
    if (result.isDeduction) result.deductPrice = toFloat(integral * num(item.deductRate), 4);
  });
  return result;
}

/** The lowest price of what isn't chosen yet: of several goods, and of any quantity in the unit that holds `rate`. */
export const lowestPrice = (known: number, ladders: readonly unknown[], rate: number): number =>
  Math.min(known, ...ladders.flatMap((steps) => unitLadder(record(steps), rate)).map((rule) => num(rule.Price)));

/** The decimals that a price needs for its multiples to be right: a share in a discount leaves more than usual. */
export const decimalsOf = (price: number, usual: number): number =>
  Math.max(usual, String(price).split('.')[1]?.length ?? 0);

export const currency = (): string => wholesale.coreConfig.Currency;
/** What goods come to. Money has cents, however few decimals a price has. */
export const toMoney = (amount: number, priceDigits: number): number => toFloat(amount, Math.max(priceDigits, 2));
/** An amount of money, its sign in front: "-¥12.50". */
export const amountText = (amount: unknown, digits = 2): string => {
  const value = toFloat(amount, digits);
  return (value < 0 ? '-' : '') + currency() + formatFloat(Math.abs(value), digits);
};

/** The quantity above which a tier holds, as texts name it. */
export const tierAbove = (rule: LadderRule): number => difference(num(rule.MinQuantity) || 1, 1);

/** The ladder as the line of text under a goods. */
export function loadPriceRules(
  item: PricedItem & { priceType: number; saleMode: number; auxUnit: string; defaultUnit: string },
  options: LadderTextOptions = {},
): string {
  const money = (value: number) => amountText(value, options.priceDigits);
  const from = (rule: LadderRule) => num(rule.MinQuantity) || 1;
  if (item.discountType === ItemDiscount.Presale) {
    return list<LadderRule>(item.rulePrices)
      .map((rule) => `购>${tierAbove(rule)}${item.defaultUnit}  ${money(num(rule.Price))}   `)
      .join('');
  }
  const rules = unitLadder(item.translatedPrices, item.translated);
  if (item.priceType < 0 || (rules.length < 2 && !options.mustShow)) return '';
  const unit = item.auxUnit || '件';

  const head = (rule: LadderRule) => {
    if (!options.ladderSetting) return `购>${tierAbove(rule)}${unit} `;
    const end = tierEnd(rule);
    return end === Number.POSITIVE_INFINITY ? `购≥${from(rule)}${unit} ` : `购${from(rule)}-${end}${unit}`;
  };
  const price = (rule: LadderRule) => {
    const integral = num(rule.Integral);
    const plain = ` ${money(num(rule.Price))}`;
    if (item.isDeduction === 1) {
      const off = integral * num(item.deductRate);
      return `${plain} ${off > 0 ? `可抵${money(off)}` : ''}`;
    }
    if (!takesMoney(item)) return ` ${integral}积分`;
    return takesPoints(item) && integral > 0 ? `${plain}+${integral}积分` : plain;
  };
  return rules.map((rule) => `${head(rule)}${price(rule)}  `).join('');
}

/** The range that a ladder covers (`max` 0: no upper end) and its price for a quantity. */
export function getRulePrices(
  rules: LadderRule[],
  quantity = 0,
): { min: number; max: number; qty: number; price: number } {
  const qty = num(quantity);
  const tiers = list<LadderRule>(rules);
  if (!tiers.length) return { min: 1, max: 0, qty, price: 0 };
  const end = Math.max(...tiers.map(tierEnd));
  const tier = tiers.findLast((rule) => num(rule.MinQuantity) <= qty && qty <= tierEnd(rule)) ?? tiers[0];
  return {
    min: Math.min(...tiers.map((rule) => num(rule.MinQuantity))),
    max: end === Number.POSITIVE_INFINITY ? 0 : end,
    qty,
    price: num(tier.Price),
  };
}

/** How much may be bought at once, with signs or in words. */
export function parseLimitText(lower: number, upper: number, unit: string, inWords?: boolean | number): string {
  if (!(lower > 0 || upper > 0)) return '';
  const least = lower >= 0 ? `${inWords ? '最少' : '≥'}${lower}${unit}` : '';
  return upper > 0 ? `${least}${least && '，'}${inWords ? '最多' : '≤'}${upper}${unit}` : least;
}

export function parseAuxiliaryUnits(units: AuxiliaryUnit[], baseUnit: string): string {
  return list<AuxiliaryUnit>(units)
    .filter((unit) => num(unit.Id) > 0)
    .map((unit) => ` 1${text(unit.Name)}=${num(unit.Translated)}${baseUnit}`)
    .join('');
}

/** The name of the unit that holds `rate` base units. */
export function getAuxiliaryUnitText(units: AuxiliaryUnit[], rate = 1): string {
  const wanted = num(rate) || 1;
  return text(list<AuxiliaryUnit>(units).findLast((unit) => num(unit.Translated) === wanted)?.Name);
}

/** The smallest unit on sale, or the unit shown by default. */
export function auxiliaryUnitsReader(
  units: AuxiliaryUnit[],
  saleUnit?: boolean | number,
): { isSaleUnit: boolean; translated: number; unit: string } {
  const isSaleUnit = Boolean(saleUnit);
  const mark = isSaleUnit ? 'IsMinSaleUnit' : 'IsDefaultUnit';
  const unit = list<AuxiliaryUnit>(units).findLast((each) => num(each[mark]) === 1);
  return { isSaleUnit, translated: num(unit?.Translated) || 1, unit: text(unit?.Name) };
}

export interface PriceResult {
  SalesPrice: number;
  /** The money value of the points that may be deducted; -1 when nothing applies, as in the next two. */
  DeductPrice: number;
  SalesIntegral: number;
  DeductIntegral: number;
}

/** What a goods record costs in money and points. */
export function getPrice(goods: object, digits = 2): PriceResult {
  const read = (name: string) => readNumber((goods as Data)[name]) || 0;
  const price: PriceResult = { SalesPrice: 0, DeductPrice: -1, SalesIntegral: -1, DeductIntegral: -1 };
  if (read('PriceType') < 0) return { ...price, SalesPrice: round(read('Price'), digits) };

  const points = read('SalesIntegral');
  if (read('IsDeduction') === 1) {
    const deduct = points * read('DeductRate');
    price.SalesPrice = read('SalesPrice');
    price.DeductIntegral = points;
    if (deduct > 0) price.DeductPrice = round(deduct, digits);
    return price;
  }
  const mode = read('SaleMode');
  if (mode === 0) price.SalesPrice = round(read('SalesPrice'), digits);
  else if (mode === 1) price.SalesIntegral = round(points, 0);
  else {
    price.SalesPrice = read('SalesPrice');
    if (toFloat(points) > 0) price.SalesIntegral = round(points, 0);
  }
  return price;
}
