import { toFloat } from '@/core/utils/numbers';
import { ids, list, num, text } from '@/core/utils/read';
import { type PromotionRecord, parseSinglePromotion } from '@/models/marketing/promotion';
import { goodsXml } from '@/models/orders/cartOrder';
import { giftLabel, type Lists } from './bind';
import {
  addRule,
  allChecked,
  isGroup,
  isOpen,
  isPicked,
  type PickCartGoods,
  type PickCartRule,
  type PickCartSummary,
  priceRow,
  summarise,
  totalRow,
} from './pickingRows';
import { type GiftRecord, isDiscounted, RuleType } from './records';

type Summed = (rules: PickCartRule[], summary: PickCartSummary) => void;
type Checked = (rules: PickCartRule[], allCheck: boolean, summary: PickCartSummary) => void;

const rowsOf = (rules: PickCartRule[]) => rules.flatMap((rule) => rule.data);
const findRow = (rules: PickCartRule[], id: number) => rowsOf(rules).find((row) => row.Id === id);
const markRules = (rules: PickCartRule[]) => {
  for (const rule of rules) rule.Checked = rule.data.some(isOpen) ? 0 : 1;
};
/** A promotion may have the same number. */
const isPackage = (rule: PickCartRule, id: number) =>
  num(rule.RuleType) === RuleType.Package && num(rule.RuleId) === id;
const isFilled = (lists?: Lists<unknown> | null): boolean => Object.keys(lists ?? {}).length > 0;

/** Gives a row another count, in its chosen unit. */
export function changeQuantity(
  rules: PickCartRule[],
  change: { cartId: number; quantity: number; quantityDigits?: number },
  callback?: Summed,
): void {
  if (!rules.length) return;
  const row = findRow(rules, change.cartId);
  if (row) {
    row.AuxQty = num(change.quantity);
    row.Quantity = toFloat(row.AuxQty * row.AuxRate, change.quantityDigits);
    priceRow(row);
  }
  callback?.(rules, summarise(rules));
}

/** Takes the price that a clerk agreed with the customer. */
export function changePickingPrice(
  rules: PickCartRule[],
  change: { cartId: number; price: number | string; priceDigits?: number },
  callback?: Summed,
): void {
  if (!rules.length) return;
  const row = findRow(rules, change.cartId);
  if (row) {
    row.SalesPrice = toFloat(change.price, change.priceDigits);
    totalRow(row);
  }
  callback?.(rules, summarise(rules));
}

export function bindCartGifts(
  rules: PickCartRule[],
  gifts: Lists<GiftRecord> | null | undefined,
  quantityDigits: number,
  callback?: (rules: PickCartRule[]) => void,
): void {
  for (const row of rowsOf(rules)) {
    const held = list<GiftRecord>(gifts?.[`2_${row.SellerId}_${row.ProductId}`]);
    // A new list: rows that show it are drawn again only when something changed.
    if (row.market && row.market.length + held.length > 0) {
      row.market = held.map((gift) => giftLabel(gift, quantityDigits));
    }
  }
  callback?.(rules);
}

/** Binds promotions to groups and to single rows, and puts what they take off into the summary. */
export function bindCartPromotions(
  rules: PickCartRule[],
  promotions: Lists<PromotionRecord> | null | undefined,
  summary: PickCartSummary,
  callback?: Summed,
): void {
  if (!rules.length || !isFilled(promotions)) return;
  const byGoods = new Map<string, PromotionRecord>();
  for (const [key, records] of Object.entries(promotions ?? {})) {
    for (const promotion of list<PromotionRecord>(records)) {
      for (const goodsId of ids(promotion.GoodsIds)) {
        if (!byGoods.has(`${key}_${goodsId}`)) byGoods.set(`${key}_${goodsId}`, promotion);
      }
    }
  }
  for (const rule of rules) {
    if (isGroup(rule)) {
      const own = list<PromotionRecord>(promotions?.[`2_${num(rule.FKId)}`]);
      rule.promotion = own.find((promotion) => num(promotion.Id) === num(rule.RuleId)) ?? rule.promotion;
    } else if (num(rule.RuleType) !== RuleType.Package) {
      for (const row of rule.data) {
        const promotion = byGoods.get(`2_${row.SellerId}_${row.GoodsId}`);
        if (!promotion || isDiscounted(row.DiscountType)) continue;
        row.promotion = parseSinglePromotion(row.GoodsId, promotion).prom;
        totalRow(row);
      }
    }
  }
  summary.discount = summarise(rules).discount;
  callback?.(rules, summary);
}

export function removePickCart(rules: PickCartRule[], rowIds: number[], callback?: Checked): void {
  if (!rules.length) return;
  for (const rule of rules) rule.data = rule.data.filter((row) => !rowIds.includes(row.Id));
  rules.splice(0, rules.length, ...rules.filter((rule) => rule.data.length > 0));
  markRules(rules);
  callback?.(rules, allChecked(rules), summarise(rules));
}

export function checkedItem(rules: PickCartRule[], rowId: number, checked: boolean, callback?: Checked): void {
  if (!rules.length) return;
  const row = findRow(rules, rowId);
  if (row) row.IsChecked = checked ? 1 : 0;
  markRules(rules);
  callback?.(rules, allChecked(rules), summarise(rules));
}

function tick(rule: PickCartRule, checked: boolean): void {
  rule.Checked = checked ? 1 : 0;
  for (const row of rule.data) row.IsChecked = rule.Checked;
}

export function checkedAll(
  rules: PickCartRule[],
  checked: boolean,
  callback?: (rules: PickCartRule[], rowIds: number[], summary: PickCartSummary) => void,
): void {
  if (!rules.length) return;
  for (const rule of rules) tick(rule, checked);
  const rowIds = rowsOf(rules).map((row) => row.Id);
  callback?.(rules, rowIds, summarise(rules));
}

export function onCheckedPackage(rules: PickCartRule[], packageId: number, checked: boolean, callback?: Checked): void {
  if (!rules.length) return;
  for (const rule of rules) if (isPackage(rule, packageId)) tick(rule, checked);
  callback?.(rules, allChecked(rules), summarise(rules));
}

export function removePackage(rules: PickCartRule[], packageId: number, callback?: Checked): void {
  if (!rules.length) return;
  rules.splice(0, rules.length, ...rules.filter((rule) => !isPackage(rule, packageId)));
  callback?.(rules, allChecked(rules), summarise(rules));
}

/** Sets how many sets of a package are bought. */
export function changeMultiple(
  rules: PickCartRule[],
  change: { packageId: number; multiple: number },
  summary: PickCartSummary,
  callback?: Summed,
): void {
  if (!rules.length) return;
  Object.assign(summary, { amount: 0, quantity: 0, integral: 0 });
  for (const rule of rules) {
    if (isPackage(rule, change.packageId)) {
      rule.Multiple = change.multiple;
      for (const row of rule.data) row.Multiple = change.multiple;
    }
    addRule(summary, rule);
  }
  callback?.(rules, summary);
}

const orderGoods = (row: PickCartGoods): string =>
  goodsXml({
    sellerId: row.SellerId,
    id: row.Id,
    productId: row.ProductId,
    goodsId: row.GoodsId,
    specValue: text(row.SpecValue),
    quantity: row.Quantity,
    discountType: num(row.DiscountType),
    discountId: num(row.DiscountId),
    auxRate: row.AuxRate,
    auxUnit: text(row.AuxUnit),
    auxQty: row.AuxQty,
    promotionId: num(row.promotion?.Id),
    multiple: num(row.Multiple),
    pickingPrice: row.SalesPrice === row.OriginalPrice ? -1 : row.SalesPrice,
  });

/** The picked rows as the text of an order; empty when there are none. */
export const confirmBuyPickCart = (rules: PickCartRule[]): string =>
  rowsOf(rules).filter(isPicked).map(orderGoods).join('');
