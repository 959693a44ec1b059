import { toFloat } from '@/core/utils/numbers';
import { difference, list, num } from '@/core/utils/read';
import { isMoneyOff, isRate, promotionLine, TITLES, threshold } from './promotionTexts';

export type PromotionLadder = {
  Id?: number;
  GoodsId?: number | string;
  /** The threshold: an amount, or a count of the ladder's unit. */
  MinimumValue?: number;
  /** Money off, or a rate below 1. */
  DiscountValue?: number;
  /** How many base units one unit of the ladder holds. */
  Translated?: number;
  Unit?: string;
  Gifts?: unknown;
  GiftType?: number;
  GiftsNum?: number;
  GiftsUnit?: string;
  Coupons?: unknown;
  FreeFreight?: number;
};

/** A promotion of the server. */
export type PromotionRecord = {
  Id?: number;
  FKId?: number;
  GoodsIds?: string;
  /** 1: for a single goods; others: for a combination of goods. */
  PromotionType?: number;
  /** Above an amount: 1 money off, 2 discount rate, 3 gift; above a quantity: 4, 5 and 6. */
  DiscountMode?: number;
  /** 1: given once more for every full threshold. */
  DiscountCalcType?: number;
  /** 1: each ladder belongs to one goods and names its unit. */
  EnableSkuMode?: number;
  PromotLadder?: PromotionLadder[];
};

export interface PromotionText {
  id: number;
  name: string;
  detail: string;
  type: number;
}

export interface PromotionData {
  price?: number;
  originalPrice?: number;
  /** The count in the chosen unit. */
  quantity?: number;
  /** The count in base units. */
  auxQuantity?: number;
  /** How many base units the chosen unit holds; several goods together are counted in the promotion's own. */
  auxRate?: number;
}

export interface PromotionResult {
  price: number;
  originalPrice: number;
  quantity: number;
  /** What remains to be paid. */
  money: number;
  name: string;
  /** The ladder that is still worth reaching. */
  detail: string;
  /** What is missing to that ladder: money, or a count in the unit of the goods or the promotion. */
  difference: number;
  /** 1: the promotion counts quantities. */
  dataType: number;
}

const countsQuantity = (mode: number) => mode >= 4 && mode <= 6;

/** The ladders of a promotion that hold for one goods, and their texts. */
export function parseSinglePromotion(
  goodsId: string | number,
  promotion?: PromotionRecord | null,
): { opts: PromotionText[]; prom: PromotionRecord } {
  const single = num(promotion?.PromotionType ?? 1) === 1;
  const bySku = num(promotion?.EnableSkuMode) === 1;
  let ladders = list<PromotionLadder>(promotion?.PromotLadder).filter(
    (ladder) => !bySku || String(ladder.GoodsId) === String(goodsId),
  );
  if (num(promotion?.DiscountCalcType) === 1) ladders = ladders.slice(0, 1);
  if (!promotion || !ladders.length) return { opts: [], prom: {} };

  const mode = num(promotion.DiscountMode);
  const measure = countsQuantity(mode) ? '数量' : mode === 3 ? '金额' : '';
  const once = { ...promotion, DiscountCalcType: 0 };
  const opts = ladders.map((ladder) => ({
    id: num(ladder.Id),
    name: TITLES[mode] ?? '',
    detail: promotionLine(promotion, ladder, (single ? '' : '商品组合') + measure + threshold(once, ladder), '满减'),
    type: num(promotion.PromotionType ?? 1),
  }));
  return { opts, prom: { ...promotion, PromotLadder: ladders } };
}

/** Applies a promotion: the money that remains, and the ladder to advertise. */
export function calculatePromotion(promotion?: PromotionRecord | null, data?: PromotionData | null): PromotionResult {
  const price = num(data?.price);
  const result: PromotionResult = {
    price,
    originalPrice: num(data?.originalPrice),
    quantity: num(data?.quantity),
    money: price,
    name: '',
    detail: '',
    difference: 0,
    dataType: 0,
  };
  const mode = num(promotion?.DiscountMode);
  if (!promotion || !data || !TITLES[mode]) return result;

  const byQuantity = countsQuantity(mode);
  const amount = toFloat(price, 6);
  const reached = byQuantity ? toFloat(data.auxQuantity, 6) : amount;
  const perMultiple = num(promotion.DiscountCalcType) === 1;
  const ladders = list<PromotionLadder>(promotion.PromotLadder).slice(0, perMultiple ? 1 : undefined);
  const target = (ladder: PromotionLadder) =>
    byQuantity ? toFloat(num(ladder.MinimumValue) * (num(ladder.Translated) || 1)) : num(ladder.MinimumValue);

  let shown: PromotionLadder | undefined;
  for (const [index, ladder] of ladders.entries()) {
    const least = target(ladder);
    const discount = num(ladder.DiscountValue);
    if (least <= 0 && discount <= 0) continue;
    const times = perMultiple && least > 0 ? toFloat(reached / least, 0, 1, 'floor') : 1;
    let left = amount;
    if (isMoneyOff(mode)) left = amount - discount * times;
    if (isRate(mode)) left = amount * discount;
    // A discount on a quantity is only given on goods that are worth it.
    const isWorth = mode === 4 ? amount >= discount : mode !== 5 || left <= amount;
    if (reached >= least && isWorth) {
      result.money = Math.max(0, toFloat(left, 6));
      shown = ladders[index + 1] ?? ladder;
    } else if (index === 0) {
      shown = ladder;
    }
  }
  if (!shown) return result;
  const missing = Math.max(0, difference(target(shown), reached));
  result.name = TITLES[mode];
  result.detail = promotionLine(promotion, shown);
  result.difference = byQuantity ? toFloat(missing / (num(data.auxRate) || num(shown.Translated) || 1)) : missing;
  result.dataType = byQuantity ? 1 : 0;
  return result;
}
