import type { Data } from '@/core/answer';
import { getImageUrl } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { difference, ids, list, num, record, text } from '@/core/utils/read';
import { applyMarkets, specialStock } from '@/models/marketing/markets';
import { type ItemOptions, limitedText, toItemModel } from './item';
import type { ItemModel, MarketEntry, SpecialGoods } from './itemModel';
import {
  type AuxiliaryUnit,
  auxiliaryUnitsReader,
  ItemDiscount,
  lowestPrice,
  parseAuxiliaryUnits,
  parseLimitText,
} from './prices';

/** What the goods of a product take from it: an item of a list, or the model of a product's own page. */
export type ProductModel = Partial<Omit<ItemModel, 'pics' | 'displayTags'>> & { groupPrice?: number };

const digitsOf = (options: ItemOptions) => options.quantityDigits ?? 2;

/** The fields that a special price puts in place of the goods' own. */
export function specialFields(goods: SpecialGoods, stock: number): Data {
  const upper = num(goods.MaxQuantity);
  return {
    DiscountType: ItemDiscount.SpecialPrice,
    SalesPrice: num(goods.Price),
    SalesIntegral: 0,
    DeductPrice: 0,
    Stock: stock,
    BuyLowerLimit: num(goods.MinQuantity),
    BuyUpperLimit: upper > 0 && upper <= stock ? upper : stock,
    UnitPrices: record(goods.UnitPrices),
  };
}

/** The units of the goods, or of its product when it has none of its own. */
export const unitsOf = (goods: Data, units: unknown): AuxiliaryUnit[] =>
  list<AuxiliaryUnit>(goods.AuxiliaryUnits).length
    ? list<AuxiliaryUnit>(goods.AuxiliaryUnits)
    : list<AuxiliaryUnit>(units);

/** A goods without a picture of its own shows the product's. */
export function toGoodsModel(
  kind: 'goods' | 'groupGoods',
  goods: Data,
  productPic: unknown,
  options: ItemOptions,
): ItemModel {
  const model = toItemModel(kind, goods, options);
  if (!model.defaultPic && text(productPic)) {
    model.defaultPic = text(productPic);
    model.imageSource = getImageUrl(model.defaultPic, 400, 400);
  }
  return model;
}

/** From what price a product's goods are sold, in the unit shown first. */
export const lowestOf = ({ MinSalesPrice, Goods }: Data, units: AuxiliaryUnit[]): number => {
  const ladders = list(Goods).map((goods) => goods.UnitPrices);
  return lowestPrice(num(MinSalesPrice), ladders, auxiliaryUnitsReader(units).translated);
};

function writeProduct(product: ProductModel, from: Data): void {
  const rate = num(product.deductRate);
  product.auxiliaryUnits = list(from.Units);
  product.auxiliaryUnitsText = parseAuxiliaryUnits(product.auxiliaryUnits, product.unit ?? '');
  product.minPrice = lowestOf(from, product.auxiliaryUnits);
  product.maxPrice = num(from.MaxSalesPrice);
  product.minIntegral = num(from.MinSalesIntegral);
  product.maxIntegral = num(from.MaxSalesIntegral);
  product.minDeductPrice = toFloat(product.minIntegral * rate, 4);
  product.maxDeductPrice = toFloat(product.maxIntegral * rate, 4);
  if (from.Stock !== undefined && from.Stock !== null && num(from.Stock) >= 0) product.stock = num(from.Stock);
  if (text(from.StockText)) product.stockText = text(from.StockText);
}

function findSpecial(product: ProductModel, goods: Data): SpecialGoods | undefined {
  if (product.discountType !== ItemDiscount.SpecialPrice) return undefined;
  return list<MarketEntry>(product.market)
    .flatMap((market) => market.marketGoods)
    .find((special) => num(special.GoodsId) === num(goods.GoodsId));
}

function writeSpecialTexts(model: ItemModel, special: SpecialGoods, stock: number, options: ItemOptions): void {
  const round = (quantity: unknown) => toFloat(quantity, digitsOf(options));
  const { unit } = model;
  model.stockText = `${stock}${unit}`;
  if (stock <= model.buyLowerLimit) return;
  const [lower, upper] = [num(special.MinQuantity), num(special.MaxQuantity)];
  model.buyLimitText = parseLimitText(lower, upper, unit, options.isDesc);
  model.stockText = limitedText(round(lower), round(upper), unit) || model.stockText;
}

/**
 * The goods of a product with its price settings and activities; the product takes the units, price range and stock of
 * the record in exchange.
 */
export function toGoodsModels(detail: object, product: ProductModel, options: ItemOptions = {}): ItemModel[] {
  const from = record(detail);
  writeProduct(product, from);
  return list(from.Goods).map((goods) => {
    const special = findSpecial(product, goods);
    const stock = special ? specialStock(special, digitsOf(options)) : 0;
    const own = {
      FKFlag: product.fkFlag,
      FKId: product.fkId,
      ProductId: product.productId,
      SaleMode: product.saleMode,
      ZeroStockBuy: product.zeroStockBuy,
      ...goods,
      AuxiliaryUnits: unitsOf(goods, from.Units),
      PriceRule: list(goods.PriceRules),
      PriceType: num(product.priceType),
      IsDeduction: num(product.isDeduction),
      DeductRate: num(product.deductRate),
      SourcePrice: num(goods.SalesPrice),
      ...(special && { ...specialFields(special, stock), DiscountId: product.discountId }),
    };
    const model = toGoodsModel('goods', own, product.defaultPic, options);
    if (special) writeSpecialTexts(model, special, stock, options);
    else applyMarkets(model, list<MarketEntry>(product.market), options);
    return model;
  });
}

/** Goods that take seller, discount, limits and sale settings from their product. */
export function toNewGoodsModels(product: ProductModel, rows: unknown, options: ItemOptions = {}): ItemModel[] {
  return list(rows).map((goods) => {
    const own = {
      ...goods,
      FKFlag: product.fkFlag || 2,
      FKId: product.fkId || goods.SupplierId,
      DiscountId: num(product.discountId),
      DiscountType: num(product.discountType),
      BuyLowerLimit: num(product.buyLowerLimit),
      BuyUpperLimit: num(product.buyUpperLimit),
      PriceType: num(product.priceType),
      SaleMode: num(product.saleMode),
      IsDeduction: num(product.isDeduction),
      DeductRate: num(product.deductRate),
      ZeroStockBuy: num(product.zeroStockBuy),
    };
    return toGoodsModel('goods', own, product.defaultPic, options);
  });
}

/** The goods of a group buy (1) or presale, with the activity's own stock. */
export function toMarketGoodsModel(
  groupType: number,
  product: ProductModel,
  rows: unknown,
  options: ItemOptions = {},
): ItemModel[] {
  return list(rows).map((goods) => {
    const stock = difference(num(goods.Quantity), num(goods.ActualQuantity));
    const lower = num(product.buyLowerLimit);
    const limit = num(product.buyUpperLimit);
    const upper = limit > 0 && limit < stock ? limit : stock;
    const own = {
      ...goods,
      AuxiliaryUnits: unitsOf(goods, product.auxiliaryUnits),
      FKFlag: product.fkFlag || 2,
      FKId: num(product.fkId),
      Unit: product.unit || '件',
      GroupStock: stock,
      BuyLowerLimit: lower === 0 && upper === 0 ? 1 : lower,
      BuyUpperLimit: upper,
      SalesPrice: num(product.groupPrice),
      GroupId: product.groupId,
    };
    return toGoodsModel('groupGoods', own, product.defaultPic, {
      ...options,
      discountType: groupType === 1 ? ItemDiscount.GroupBuy : ItemDiscount.Presale,
    });
  });
}

type Ids = readonly (number | string)[];

/** The ids that stand in every list, in the order of the first. */
function intersect(lists: Ids[]): number[] {
  const [first = [], ...rest] = lists.map((each) => each.map(num));
  return first.filter((id) => rest.every((other) => other.includes(id)));
}

/** The goods that the checked values of all spec groups stand for, or 0. */
export function getSelectGoodsId(groups: unknown): number {
  const checked = list(groups).map((group) => {
    const value = list(group.SpecValue).find((each) => num(each.Checked) === 1 && ids(each.GoodsIds).length);
    return ids(value?.GoodsIds);
  });
  return intersect(checked)[0] ?? 0;
}

/** Whether any of the goods may be bought. */
export function goodsReader(goods: unknown): { success: boolean; allowBuy: boolean } {
  const allowBuy = list<ItemModel>(goods).some((item) => item.zeroStockBuy === 1 || item.stock > 0);
  return { success: Array.isArray(goods), allowBuy };
}
