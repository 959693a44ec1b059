import type { Data } from '@/core/answer';
import { addUp, toFloat } from '@/core/utils/numbers';
import { list, num, record, text } from '@/core/utils/read';
import { specialStock } from '@/models/marketing/markets';
import { lowestOf, unitsOf } from './goods';
import { limitedText, lowerLimit, payWithMoney, priceByLadder } from './item';
import type { ItemModel, SpecialGoods } from './itemModel';
import { ItemDiscount } from './prices';
import { type DetailProductModel, isOnSale, sellerStatus } from './productDetail';
import { parseProduct, specialPrice } from './productDetailPrices';

/** Fields that tell what a goods is; the rest of its record changes by the minute. */
const OWN = ['GoodsCode', 'BarCode', 'Weight', 'SpecValue', 'DefaultPic', 'Pics'];

/**
 * Takes over what changes by the minute: prices, stock, and what the buyer may do. Answers with the full records of the
 * goods.
 */
export function bindInstantInfo(pageType: ItemDiscount, model: DetailProductModel, info: Data): Data[] {
  const { deductRate } = model;
  const [minIntegral, maxIntegral] = [num(info.MinSalesIntegral), num(info.MaxSalesIntegral)];
  const favouriteId = num(info.FavoriteId);
  Object.assign(model, {
    purchasePower: num(info.BuyPower),
    stock: num(info.Stock),
    stockText: text(info.StockText),
    favouriteId,
    isFavourite: favouriteId > 0,
    minPrice: lowestOf(info, model.auxiliaryUnits),
    maxPrice: num(info.MaxSalesPrice),
    minIntegral,
    maxIntegral,
    minDeductPrice: toFloat(minIntegral * deductRate, 4),
    maxDeductPrice: toFloat(maxIntegral * deductRate, 4),
  });
  model.sellerStatus = sellerStatus(model, isOnSale(model));
  parseProduct(pageType, model);

  const known = new Map(model.goods.map((goods) => [num(goods.GoodsId), goods]));
  return list(info.Goods).map((goods) => {
    const first = known.get(num(goods.GoodsId)) ?? {};
    const own = Object.fromEntries(OWN.filter((name) => name in first).map((name) => [name, first[name]]));
    return {
      ...goods,
      ...own,
      AuxiliaryUnits: unitsOf(first, goods.AuxiliaryUnits),
      ProductName: model.productName,
      CartCount: num(goods.AuxQty),
      Translated: num(goods.AuxRate) || 1,
    };
  });
}

export interface AreaStock {
  GoodsId: number;
  Stock?: number;
  StockText?: string;
}

/** The stock from which an area is served. What an activity offers stays the most that it sells. */
export function bindAreaStock(
  model: DetailProductModel,
  goodsArray: readonly ItemModel[],
  stocks: readonly AreaStock[],
): void {
  for (const goods of goodsArray) {
    const found = stocks.find((one) => num(one.GoodsId) === goods.goodsId);
    if (!found || goods.discountType === ItemDiscount.SpecialPrice) continue;
    const { GroupStock, BuyUpperLimit } = goods.source;
    const stock = goods.discountType ? Math.min(num(found.Stock), num(GroupStock)) : num(found.Stock);
    const upper = goods.discountType ? num(BuyUpperLimit) : model.buyUpperLimit;
    goods.stock = stock;
    goods.stockText = (stock === num(found.Stock) && text(found.StockText)) || `${stock}${goods.unit}`;
    const isUnstocked = goods.zeroStockBuy === 1 && !goods.discountType;
    goods.buyUpperLimit = isUnstocked ? upper : lowerLimit(upper, stock);
  }
  model.stock = addUp(goodsArray, (goods) => goods.stock);
  model.sellerStatus = sellerStatus(model, isOnSale(model));
}

/** Gives the goods of a special-price activity its price, its limits and what is left of them. */
export function bindPanicBuyGoods(
  goodsArray: readonly ItemModel[],
  panicGoods: readonly SpecialGoods[],
  discountId: number,
  quantityDigits: number,
): void {
  const round = (quantity: unknown) => toFloat(quantity, quantityDigits);
  for (const goods of goodsArray) {
    const special = panicGoods.find((one) => num(one.GoodsId) === goods.goodsId);
    if (!special) continue;
    const stock = specialStock(special, quantityDigits);
    const [lower, upper] = [num(special.MinQuantity), num(special.MaxQuantity)];
    const limits = stock > lower ? limitedText(round(lower), round(upper), goods.defaultUnit) : '';
    Object.assign(goods, {
      discountType: ItemDiscount.SpecialPrice,
      discountId,
      discountMark: '特价',
      stock,
      stockText: limits || `${stock}${goods.defaultUnit}`,
      buyLowerLimit: lower,
      buyUpperLimit: upper > 0 && upper <= stock ? upper : stock,
      translatedPrices: record(special.UnitPrices),
      salesPrice: specialPrice(special, goods.translated),
      ladderText: '',
    });
    payWithMoney(goods);
    priceByLadder(goods, goods.cartCount);
  }
}

/** No goods is left at its ordinary price. */
export const isAllPanicGoods = (goodsArray: readonly ItemModel[]): boolean =>
  goodsArray.every(({ discountMark }) => discountMark === '特价');
