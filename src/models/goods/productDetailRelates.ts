import type { Data } from '@/core/answer';
import { ids, list, num, record, text } from '@/core/utils/read';
import { deUnicode } from '@/core/utils/text';
import { toCouponModels } from '@/models/marketing/coupons';
import { TITLES } from '@/models/marketing/promotionTexts';
import type { ItemModel } from './itemModel';
import { ItemDiscount } from './prices';
import type { DetailGift, DetailParamRow, DetailProductModel, DetailPromotion, NamedValue } from './productDetail';

/** Facts about a medicine that stand in the head of the page. */
export const HEAD_FACTS = ['ModelSpec', 'Manufacturer', 'ApprovalNumber'];

const row = (name: string, value: string, isTitle: 0 | 1 = 0): DetailParamRow => ({ name, value, isTitle });
const coded = ({ Name, Value }: NamedValue) => row(deUnicode(text(Name)), deUnicode(text(Value)));
const hasValue = ({ value }: DetailParamRow) => value !== '';

function toParamRows(model: DetailProductModel): DetailParamRow[] {
  const own = [
    row('品牌', deUnicode(model.brandName)),
    row('类型', deUnicode(model.typeName)),
    row('目录', deUnicode(model.categoryName)),
    row('条码', model.barCode),
    row('单位', model.unit),
    row('重量(kg)', model.weight > 0 ? String(model.weight) : ''),
    row('包装规格', model.packageSpec),
  ];
  const groups = model.params.flatMap(({ GroupName, Values }) => {
    const rows = list<NamedValue>(Values).map(coded).filter(hasValue);
    return rows.length ? [row(deUnicode(text(GroupName)), '', 1), ...rows] : [];
  });
  const edition = Object.entries(model.editionInfo)
    .filter(([key]) => !HEAD_FACTS.includes(key))
    .map(([, entry]) => row(deUnicode(text(entry?.Name)), text(entry?.Value)));
  return [
    ...own.filter(hasValue),
    ...model.extends.map(coded).filter(hasValue),
    ...groups,
    ...edition.filter(hasValue),
  ];
}

const toGift = (from: Data): DetailGift => ({
  goodsId: num(from.GoodsId),
  name: deUnicode(text(from.Name)),
  quantity: num(from.Quantity) || 1,
});

const toPromotion = (from: Data): DetailPromotion => ({
  id: num(from.Id),
  name: deUnicode(text(from.Name)),
  mark: TITLES[num(from.DiscountMode)] ?? '',
  fkFlag: num(from.FKFlag),
  fkId: num(from.FKId),
  goodsIds: text(from.GoodsIds),
});

/** The records of a map from sellers or products to theirs. */
const flat = (map: unknown) => Object.values(record(map)).flatMap((rows) => list(rows));

/** Takes over what belongs to a product: its parameters, gifts, promotions and coupons. */
export function bindProductParams(model: DetailProductModel, relates: Data, pageType: ItemDiscount): void {
  if (relates.Relate) {
    const { Extends, Params } = record(relates.Relate);
    Object.assign(model, { extends: list(Extends), params: list(Params) });
  }
  model.paramMap = toParamRows(model);
  model.gifts = flat(relates.Gifts).map(toGift);
  if (pageType === ItemDiscount.GroupBuy || pageType === ItemDiscount.Presale) return;
  model.promotions = flat(relates.Promotions).map(toPromotion);
  model.coupons = toCouponModels(relates.Coupons, 0);
}

export const covers = ({ goodsIds }: { goodsIds: string }, goodsId: number): boolean =>
  ids(goodsIds).includes(String(goodsId));

/** Marks the goods with the last promotion that covers them; a special price keeps its own mark. */
export function bindMarkets(goodsArray: readonly ItemModel[], promotions: readonly DetailPromotion[]): void {
  for (const goods of goodsArray) {
    if (goods.discountType === ItemDiscount.SpecialPrice) continue;
    const promotion = promotions.findLast((each) => covers(each, goods.goodsId));
    if (promotion) goods.discountMark = promotion.mark;
  }
}
