import type { Data } from '@/core/answer';
import { list, num, text } from '@/core/utils/read';
import { hasAny, isAmount, parseTerminalName, promotionLine, rowsOf, TITLES, threshold } from './promotionTexts';

export interface InfoRow {
  name: string;
  /** What the row leads to: "Customer", "Goods" and "Product" do. */
  type: string;
  values: string[];
  list: Data[];
}

const group = (name: string, rows: unknown) => ({
  name,
  data: list(rows).map((row) => ({ name: text(row.Name), num: num(row.Num) || 1 })),
});

function toLadder(from: Data, row: Data) {
  const measure = isAmount(num(from.DiscountMode)) ? '金额' : '数量';
  return {
    name: promotionLine(from, row, measure + threshold(from, row)),
    /** The gifts and coupons that it brings. */
    detail: [
      ...(hasAny(row.Gifts) && hasAny(row.GiftsList) ? [group('赠品', row.GiftsList)] : []),
      ...(hasAny(row.Coupons) ? [group('优惠券', row.CouponsList)] : []),
    ],
  };
}

export type LadderEntry = ReturnType<typeof toLadder>;

interface Scope {
  type: string;
  ids: unknown;
  records: unknown;
  id?: string;
  name?: string;
  /** Only the first record stands for all. */
  isLong?: boolean;
}

/** Whom or what a promotion covers. Of several scopes the last one decides where the row leads. */
function toInfoRow(name: string, scopes: Scope[]): InfoRow {
  const row: InfoRow = { name, type: '', values: [], list: [] };
  for (const { type, ids, records, id = 'Id', name: field = 'Name', isLong } of scopes) {
    const all = list(records);
    const wanted = text(ids).split(/[,|]/).filter(Boolean);
    if (!wanted.length || !all.length) continue;
    const found = all.filter((one) => wanted.includes(String(one[id])));
    row.type = type;
    row.list.push(...found);
    row.values.push(...found.filter((one) => !isLong || one === all[0]).map((one) => text(one[field])));
  }
  return row;
}

function targets(from: Data): InfoRow[] {
  const customers = toInfoRow('活动对象', [
    { type: 'Customer', ids: from.CustomerIds, records: from.Customers, isLong: true },
    { type: 'Level', ids: from.UseLevelIds, records: from.UseLevels },
    { type: 'Type', ids: from.UseTypeIds, records: from.UseTypes, name: 'TypeName' },
  ]);
  const goods = toInfoRow('活动商品', [
    { type: 'Goods', ids: from.GoodsIds, records: from.Goods, isLong: true },
    { type: 'Brand', ids: from.Brands, records: from.EnrollScopeToBrand, id: 'RelateId' },
    { type: 'Category', ids: from.Categorys, records: from.EnrollScopeToCategory, name: 'CateName' },
  ]);
  return [customers, goods.values.length ? goods : { ...goods, type: 'Category', values: ['全部商品'] }];
}

/** A promotion as its page tells it; only staff learn whom it is meant for. */
export function toPromotionInfo(from: Data, isStaff: boolean) {
  const isOnce = num(from.DiscountCalcType) === 1;
  const ladders = list(from.PromotLadder);
  return {
    name: text(from.Name),
    terminal: `（${parseTerminalName(num(from.Terminal)).replace(/^不限$/, '不限终端') || '不限终端'}）`,
    detail: (num(from.PromotionType) === 2 ? '商品组合' : '单品') + (TITLES[num(from.DiscountMode)] || '满赠'),
    promotLadder: rowsOf(from).map((row) => toLadder(from, row)),
    /** Where every goods has rules of its own. */
    goodsList:
      num(from.EnableSkuMode) === 1
        ? list(from.EnrollProduct).map((goods) => ({
            name: `${text(goods.Name)}[${text(goods.SpecValue)}]`,
            ladders: ladders
              .filter((row) => row.GoodsId === goods.GoodsId)
              .slice(0, isOnce ? 1 : undefined)
              .map((row) => toLadder(from, row)),
          }))
        : [],
    promoteList: [
      { name: '活动期限', type: 'Term', values: [`${text(from.StartTime)} - ${text(from.EndTime)}`], list: [] },
      ...(isStaff ? targets(from) : [{ name: '活动商品', type: 'Product', values: ['查看活动商品'], list: [] }]),
    ],
  };
}

export type PromotionInfo = ReturnType<typeof toPromotionInfo>;
