import { formatFloat } from '@/core/utils/numbers';
import { ids, list, num, text } from '@/core/utils/read';
import { parseCouponModel } from '@/models/marketing/coupons';
import { type PromotionRecord, parseSinglePromotion } from '@/models/marketing/promotion';
import type { CartOptions } from './ladder';
import { CartDiscount, type GiftRecord, isDiscounted } from './records';
import { allGoods, type GoodsMatch, getItem } from './select';
import { type CartSeller, type MarketLabel, noPromotion } from './tree';

/** Lists of server records under keys such as "2_" and the seller's id. */
export type Lists<T> = Record<string, T[] | null | undefined>;

const every = <T>(lists: Lists<T> | null | undefined): T[] =>
  Object.values(lists ?? {})
    .flatMap((each) => list<T>(each))
    .filter(Boolean);

export const giftLabel = (gift: GiftRecord, digits = 0): MarketLabel => ({
  name: '赠品',
  detail: `${text(gift.Name)}  x${formatFloat(num(gift.Quantity), digits)}`,
  num: num(gift.Quantity),
});

export function parseCoupons(sellers: CartSeller[], coupons?: Lists<object> | null): CartSeller[] {
  for (const seller of sellers) {
    seller.coupons = list<object>(coupons?.[`2_${seller.id}`]).map((coupon, index) => parseCouponModel(index, coupon));
    seller.hasCoupon = seller.coupons.length > 0;
  }
  return sellers;
}

export function parseGifts(
  tree: CartSeller[],
  gifts?: Lists<GiftRecord> | null,
  options: CartOptions = {},
): CartSeller[] {
  // A row that is being counted outlasts a new reading of the cart, and has been given them before.
  for (const { goods } of allGoods(tree)) if (goods.market.length) goods.market = [];
  for (const gift of every(gifts)) {
    for (const { product } of getItem(tree, num(gift.FKId), num(gift.PriProductId), 1)) {
      for (const goods of product?.goods ?? []) {
        if (goods.discountType === CartDiscount.Package) continue;
        // A new list: rows that show it are drawn again only when something changed.
        goods.market = [...goods.market, giftLabel(gift, options.quantityDigits)];
      }
    }
  }
  return tree;
}

/** Binds each promotion to its goods or, when it is for a combination of goods, to their rule. */
export function parsePromotion(tree: CartSeller[], promotions?: Lists<PromotionRecord> | null): CartSeller[] {
  // A goods may lie in the cart more than once: its promotion is for the first row that is sold at its own price.
  const first = new Map<string, GoodsMatch>();
  for (const match of allGoods(tree)) {
    // Those that were known before may have ended.
    Object.assign(match.goods, noPromotion());
    match.rule.source = {};
    if (isDiscounted(match.goods.discountType)) continue;
    for (const sellerId of [match.seller.id, 0]) {
      const key = `${sellerId}_${match.goods.goodsId}`;
      if (!first.has(key)) first.set(key, match);
    }
  }
  for (const promotion of every(promotions)) {
    for (const goodsId of ids(promotion.GoodsIds)) {
      const match = first.get(`${num(promotion.FKId)}_${goodsId}`);
      if (!match) continue;
      const { opts, prom } = parseSinglePromotion(goodsId, promotion);
      if (!opts.length) continue;
      const { rule, goods } = match;
      const [shown] = opts;
      goods.isPromotion = true;
      if (shown.type === 1) {
        goods.marketId = shown.id;
        goods.marketName = shown.name;
        goods.marketText = shown.detail;
        goods.Promotion = prom;
        goods.promotionId = num(promotion.Id);
      } else {
        rule.name = shown.name;
        rule.text = shown.detail;
        rule.source = promotion;
        goods.promotionId = 0;
      }
    }
  }
  return tree;
}
