import type { Call } from '../call.ts';
import { refuse } from '../call.ts';
import type { Goods, Product, Step } from '../goods/seed.ts';
import type { FlashGoods } from '../marketing/activities.ts';
import { discountOf, stateOf, takenBy } from '../marketing/coupons.ts';
import { flashOf, laddersFor } from '../marketing/markets.ts';
import type { Coupon, Promotion } from '../marketing/promotions.ts';
import { cents, centsUp } from '../money.ts';
import type { State } from '../state.ts';
import type { Xml } from '../xml.ts';

/** A goods that is about to be bought. */
export interface Line extends Sale {
  product: Product;
  goods: Goods;
  /** The chosen unit, how many base units it holds, how many of it are wanted and what one costs. */
  AuxUnit: string;
  AuxRate: number;
  AuxQty: number;
  AuxPrice: number;
  /** What one costs in points, in place of money or beside it. */
  AuxPoints: number;
  /** The special price that counts what it has sold. */
  flash?: FlashGoods;
  /** The row of the cart that it comes from, or 0, and the promotion of single goods that the app names for it. */
  cartId: number;
  promotionId: number;
}

export interface Gift {
  goods: Goods;
  product: Product;
  /** The product that it comes with. */
  from: Product;
  Quantity: number;
}

export interface Quote {
  lines: Line[];
  gifts: Gift[];
  /** The goods at their ladder prices, in money and in points. */
  amount: number;
  points: number;
  /** What promotions take off, and how they are called. */
  discount: number;
  notes: string[];
}

/** "购>9箱": nine and a half boxes cost what ten do. */
const stepFor = (steps: Step[] | undefined, count: number) =>
  steps?.findLast((one) => one.MinQuantity - 1 < count) ?? steps?.[0];

export const findGoods = (state: State, goodsId: number) => {
  for (const product of state.products) {
    const goods = product.Goods.find((one) => one.GoodsId === goodsId);
    if (goods) return { product, goods };
  }
  return undefined;
};

/** How a goods is bought: at its own price (0), at a special one (2), or in a package (5) with its id. */
export interface Sale {
  DiscountType: number;
  DiscountId: number;
}

/** The ladders that hold for a store. */
export function ladders(state: State, storeId: number, goods: Goods, sale: Sale): Record<string, Step[]> {
  if (sale.DiscountType === 2) {
    const flash = flashOf(state, goods.GoodsId);
    // A special price is the same for all levels.
    if (flash) return flash.goods.UnitPrices;
  }
  if (sale.DiscountType === 5) {
    const found = findGoods(state, goods.GoodsId)?.product;
    const held = state.packages.find((one) => one.Id === sale.DiscountId)?.Goods;
    const Price = held?.find((one) => one.GoodsId === goods.GoodsId)?.PackedSalePrice;
    const all = { MinQuantity: 1, MaxQuantity: 2147483647, Integral: 0 };
    if (found && Price !== undefined) return { [found.AuxRate]: [{ ...all, Price }] };
  }
  return laddersFor(state, goods.UnitPrices, storeId);
}

/** What one unit costs when so many are bought. */
export function unitPrice(of: Record<string, Step[]>, rate: number, count: number): number {
  const single = of['1']?.[0]?.Price;
  return stepFor(of[rate], count)?.Price ?? cents((single ?? 0) * rate);
}

/** The `Goods` elements that the app writes for goods to be ordered; their names vary in letter case. */
export const readLines = (state: State, source: Xml, storeId: number): Line[] =>
  source.all('Goods').map((one) => {
    const read = (name: string) => Number(one.get(name)) || 0;
    const found = findGoods(state, read('GoodsId')) ?? refuse('商品不存在或已下架');
    const AuxRate = read('AuxRate') || 1;
    const count = read('AuxQty') || read('Quantity') / AuxRate;
    const sale = { DiscountType: read('DiscountType'), DiscountId: read('DiscountId') };
    const agreed = one.get('PickingPrice');
    const prices = ladders(state, storeId, found.goods, sale);
    return {
      ...found,
      ...sale,
      AuxUnit: one.get('AuxUnit') || found.product.Unit,
      AuxRate,
      AuxQty: sale.DiscountType === 5 ? count * (read('Multiple') || 1) : count,
      AuxPoints: found.product.IsDeduction ? 0 : (stepFor(prices[AuxRate], count)?.Integral ?? 0),
      AuxPrice: agreed && Number(agreed) >= 0 ? Number(agreed) : unitPrice(prices, AuxRate, count),
      flash: sale.DiscountType === 2 ? flashOf(state, found.goods.GoodsId)?.goods : undefined,
      cartId: read('Id'),
      promotionId: read('PromotRuleId'),
    };
  });

type Ladder = Promotion['PromotLadder'][number];

const ids = (text: string) => text.split(',').filter(Boolean).map(Number);

const covers = (of: Pick<Promotion | Coupon, 'Categorys' | 'ProductIds'>, product: Product) =>
  (!of.ProductIds || ids(of.ProductIds).includes(product.ProductId)) &&
  (!of.Categorys || ids(of.Categorys).includes(product.CategoryId));

/** The running promotion of a product: its own before one for its kind before one for everything. */
export function promotionOf(state: State, product: Product): Promotion | undefined {
  const running = state.promotions.filter((one) => one.DataType === 1 && covers(one, product));
  return running.find((one) => one.ProductIds) ?? running.find((one) => one.Categorys) ?? running[0];
}

const sum = (lines: Line[], of: (line: Line) => number) => lines.reduce((total, line) => total + of(line), 0);
const priceOf = (line: Line) => line.AuxPrice * line.AuxQty;
/** Each line is rounded up to the cent. */
export const amountOf = (line: Line): number => centsUp(priceOf(line));

export function quote(state: State, lines: Line[]): Quote {
  const amount = cents(sum(lines, amountOf));
  const points = sum(lines, (line) => line.AuxPoints * line.AuxQty);
  const result: Quote = { lines, gifts: [], amount, points, discount: 0, notes: [] };
  let due = amount;
  const groups = new Map<string, { promotion: Promotion; group: Line[] }>();
  for (const line of lines) {
    const promotion = promotionOf(state, line.product);
    if (!promotion || line.DiscountType) continue;
    // A promotion of single goods counts each of them by itself.
    const isSingle = promotion.PromotionType === 1;
    if (isSingle && line.cartId && line.promotionId !== promotion.Id) continue;
    const key = `${promotion.Id}_${isSingle ? line.goods.GoodsId : 0}`;
    const known = groups.get(key) ?? { promotion, group: [] };
    known.group.push(line);
    groups.set(key, known);
  }
  for (const { promotion, group } of groups.values()) {
    const isSingle = promotion.PromotionType === 1;
    const [full, money] = [sum(group, amountOf), sum(group, isSingle ? priceOf : amountOf)];
    const pieces = sum(group, (line) => line.AuxQty * line.AuxRate);
    const times = (step: Ladder) =>
      promotion.DiscountMode <= 3 ? money / step.MinimumValue : pieces / (step.MinimumValue * step.Translated);
    const step = promotion.PromotLadder.findLast((one) => times(one) >= 1);
    if (!step) continue;
    const often = promotion.DiscountCalcType ? Math.floor(times(step)) : 1;
    const mode = (promotion.DiscountMode - 1) % 3;
    const off = mode === 0 ? step.DiscountValue * often : mode === 1 ? money * (1 - step.DiscountValue) : 0;
    const left = Math.max(0, money - off);
    due += (isSingle ? centsUp(left) : left) - full;
    if (off) result.notes.push(`${promotion.Name}：减${cents(off)}元`);
    for (const id of mode === 2 ? ids(step.Gifts) : []) {
      const gift = findGoods(state, id);
      const from = group[0]?.product;
      if (!gift || !from) continue;
      result.gifts.push({ ...gift, from, Quantity: step.GiftsNum * often * gift.product.AuxRate });
      result.notes.push(`${promotion.Name}：送${gift.product.ProductName}`);
    }
  }
  result.discount = cents(amount - cents(due));
  return result;
}

/** The store's unused coupons with what each takes off, the best first. */
export function couponsOn(call: Call, storeId: number, { lines, discount }: Quote) {
  return takenBy(call, storeId)
    .filter((coupon) => stateOf(coupon) === 0)
    .map((coupon) => {
      const covered = lines.filter((line) => covers(coupon, line.product));
      const all = covered.length === lines.length;
      const money = cents(sum(covered, amountOf) - (all ? discount : 0));
      const off = covered.length
        ? discountOf(
            coupon,
            money,
            sum(covered, (line) => line.AuxQty),
          )
        : 0;
      return { ...coupon, DiscountAmount: Math.min(off, money) };
    })
    .sort((a, b) => b.DiscountAmount - a.DiscountAmount);
}

/** Stores whose contract says that the wholesaler pays the freight. */
const FREE_STORES = [102];
export const shipsFree = (storeId: number): boolean => FREE_STORES.includes(storeId);

/** Orders from 300 yuan on are brought free of charge. */
export const freightOf = (storeId: number, amount: number): number => (shipsFree(storeId) || amount >= 300 ? 0 : 13);

/** A hundred points are worth one yuan and may pay a tenth of the goods. */
export const pointsWorth = (points: number): number => cents(points / 100);
export const pointsLimit = (amount: number): number => Math.floor(amount / 10) * 100;
