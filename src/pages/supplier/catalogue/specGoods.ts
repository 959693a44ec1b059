import { num, record, text } from '@/core/utils/read';
import type { ItemModel } from '@/models/goods/itemModel';
import type { Difference } from '@/models/goods/managedProduct';
import type { PriceStep } from '@/models/goods/priceSteps';
import type { SpecGroup, SpecValue } from '@/services/goods/management';

/** One variant of a product while it is edited; the names are those under which it is sent. */
export interface EditedGoods {
  Id: number;
  /** The ids of its values, and the values themselves. */
  GoodsKey: string;
  GoodsText: string;
  SpecValue: SpecValue[];
  BarCode: string;
  Unit: string;
  Price: number | null;
  IsDeduction: number;
  DeductRate: number;
  SaleMode: number;
  SalesPrice: number;
  SalesIntegral: number;
  PriceRule: PriceStep[];
  Stock: number;
  RealStock: number;
  ZoneRealStock: number;
}

export const copySteps = (steps: readonly PriceStep[]): PriceStep[] => steps.map((step) => ({ ...step }));

export const toEditedGoods = (goods: ItemModel): EditedGoods => ({
  Id: goods.Id,
  GoodsKey: goods.goodsKey,
  GoodsText: goods.goodsText,
  SpecValue: goods.specArray.map((one) => ({
    id: num(one.Id),
    specId: 0,
    orderId: 0,
    name: text(one.SpecName),
    value: text(one.SpecValue_Text),
    imagePath: text(one.ImagePath),
  })),
  BarCode: goods.barCode,
  Unit: goods.unit,
  Price: goods.price,
  IsDeduction: goods.isDeduction,
  DeductRate: goods.deductRate,
  SaleMode: goods.saleMode,
  SalesPrice: goods.salesPrice,
  SalesIntegral: goods.salesIntegral,
  PriceRule: copySteps(record<Record<string, PriceStep[]>>(goods.translatedPrices)[1] ?? []),
  Stock: goods.stock,
  RealStock: goods.realStock,
  ZoneRealStock: goods.zoneRealStock ?? 0,
});

const newGoods = {
  Id: 0,
  BarCode: '',
  Unit: '',
  Price: null,
  IsDeduction: 0,
  DeductRate: 0,
  SaleMode: 0,
  SalesPrice: 0,
  SalesIntegral: 0,
  Stock: 0,
  RealStock: 0,
  ZoneRealStock: 0,
};

/**
 * Gives one typed bar code to all variants. `before`: the codes when the field was entered. If the typed code is
 * deleted, or is the old one again, each variant gets its own code back. Variants that had the product's old code lose
 * it with the product.
 */
export const withBarCode = (
  goods: readonly EditedGoods[],
  code: string,
  before: { barCode: string; goods: readonly EditedGoods[] },
): EditedGoods[] =>
  goods.map((one) => {
    const own = before.goods.find(({ GoodsKey }) => GoodsKey === one.GoodsKey)?.BarCode ?? one.BarCode;
    const isOwn = code === before.barCode || (!code && own !== before.barCode);
    return { ...one, BarCode: isOwn ? own : code };
  });

/** The groups with what is ticked in them. */
const tickedIn = (groups: readonly SpecGroup[], ticked: ReadonlySet<number>): SpecGroup[] =>
  groups
    .map((group) => ({ ...group, specValues: group.specValues.filter((value) => ticked.has(value.id)) }))
    .filter((group) => group.specValues.length);

/** The properties, such as colour and size, in which the variants with the ticked values differ. */
export const differences = (groups: readonly SpecGroup[], ticked: ReadonlySet<number>): Difference[] =>
  tickedIn(groups, ticked).map(({ id, name, showType }) => ({ Id: id, Name: name, ShowType: showType || '文字' }));

/** Every variant that the ticked values make; one that there was already keeps its id, bar code, prices and stock. */
export function combine(
  groups: readonly SpecGroup[],
  ticked: ReadonlySet<number>,
  now: readonly EditedGoods[],
  barCode: string,
): EditedGoods[] {
  const kept = tickedIn(groups, ticked);
  if (!kept.length) return [];
  const variants = kept.reduce<SpecValue[][]>(
    (all, group) => all.flatMap((variant) => group.specValues.map((value) => [...variant, value])),
    [[]],
  );
  return variants.map((variant) => {
    const SpecValue = [...variant].sort((a, b) => a.id - b.id);
    const GoodsKey = SpecValue.map((value) => value.id).join('_');
    const known = now.findLast((goods) => goods.GoodsKey === GoodsKey) ?? { ...newGoods, PriceRule: [] };
    const GoodsText = SpecValue.map((value) => value.value).join(',');
    return { ...known, GoodsKey, GoodsText, SpecValue, BarCode: known.BarCode || barCode };
  });
}

/**
 * What a product's goods may differ in. One that differs already keeps to its ways; values that orders know can't be
 * given up.
 */
export function offeredGroups(
  all: readonly SpecGroup[],
  goods: readonly EditedGoods[],
  specification: readonly Difference[],
  isQuoted: boolean,
): SpecGroup[] {
  const used = goods.flatMap((one) => one.SpecValue);
  if (!used.length) return [...all];
  return [...new Set(used.map((value) => value.name))].map((name) => {
    const own = used.filter((value) => value.name === name);
    const listed = all.find((group) => group.name === name);
    const { Id = 0, ShowType = '文字' } = specification.find((one) => one.Name === name) ?? {};
    const values = [...(listed?.specValues ?? []), ...own];
    const ids = [...new Set(values.map((value) => value.id))];
    return {
      id: listed?.id ?? Id,
      name,
      showType: listed?.showType ?? ShowType,
      specValues: ids.map((id) => ({
        ...(values.find((value) => value.id === id) as SpecValue),
        isInUse: isQuoted && own.some((value) => value.id === id),
      })),
    };
  });
}
