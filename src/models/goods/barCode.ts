import type { Data } from '@/core/answer';
import { getImageUrl } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { ids, list, num, record, text } from '@/core/utils/read';
import { applyMarkets, computeMarketProduct, computeMarkets, specialStock } from '@/models/marketing/markets';
import { getSelectGoodsId, specialFields, toGoodsModel, unitsOf } from './goods';
import { type ItemOptions, limitedText } from './item';
import type { ItemModel, SpecialGoods } from './itemModel';
import { type AuxiliaryUnit, parseAuxiliaryUnits, parseLimitText } from './prices';

/** A code as it counts. On packages it is printed with blanks: 6 938001 021001. */
export const typedCode = (text: string): string => (/^[\d\s]+$/.test(text) ? text.replace(/\s/g, '') : text.trim());

/** Hands every scanned product its gifts, promotions and special prices. */
export function toBarCodeMarks<T>(products: T, marketReply: unknown): T {
  const reply = record(marketReply);
  for (const product of list(products)) {
    const supplier = num(product.SupplierId);
    const productId = num(product.ProductId);
    const rows = (name: string) =>
      list(record(reply[name])[`2_${supplier}`]).filter((row) => num(row.FKId) === supplier);
    product.Gift = rows('Gifts').filter((gift) => num(gift.PriProductId) === productId);
    product.Promotions = rows('Promotions').filter((row) => ids(row.ProductIds).includes(String(productId)));
    product.Panicbuy = rows('PanicBuy').filter((row) => num(row.ProductId) === productId);
  }
  return products;
}

function toProduct(from: Data) {
  const defaultPic = text(from.DefaultPic);
  const unit = text(from.Unit) || '件';
  const auxiliaryUnits = list<AuxiliaryUnit>(from.AuxiliaryUnits);
  const [lower, upper] = [num(from.BuyLowerLimit), num(from.BuyUpperLimit)];
  const deductRate = num(from.DeductRate);
  const product = {
    productId: num(from.ProductId),
    productName: text(from.ProductName),
    productCode: text(from.ProductCode),
    barCode: text(from.BarCode),
    defaultPic,
    imageSource: getImageUrl(defaultPic, 400, 400),
    buyLowerLimit: lower,
    buyUpperLimit: upper,
    multipleBuy: num(from.MultipleBuy),
    isDeduction: num(from.IsDeduction),
    deductRate,
    fkFlag: 2,
    fkId: num(from.SupplierId),
    zeroStockBuy: num(from.ZeroStockBuy),
    unit,
    auxiliaryUnits,
    auxiliaryUnitsText: parseAuxiliaryUnits(auxiliaryUnits, unit),
    specifications: list(from.Specifiction),
    minPrice: num(from.MinSalesPrice),
    minIntegral: num(from.MinSalesIntegral),
    maxPrice: num(from.MaxSalesPrice),
    maxIntegral: num(from.MaxSalesIntegral),
    minDeductPrice: toFloat(num(from.MinSalesIntegral) * deductRate, 4),
    maxDeductPrice: toFloat(num(from.MaxSalesIntegral) * deductRate, 4),
    stock: num(from.Stock),
    stockText: text(from.StockText),
    limitText: upper > 0 ? `最少${lower}${unit},最多${upper}${unit}` : `≥${lower}${unit}`,
    selectGoodsId: 0,
    cartCount: 0,
  };
  const key = `2_${product.fkId}`;
  const lists = {
    panics: { [key]: from.Panicbuy },
    promotions: { [key]: from.Promotions },
    gifts: { [key]: from.Gift },
  };
  const market = computeMarketProduct(product, computeMarkets(lists));
  return { ...product, market, goods: [] as ItemModel[] };
}

/** A product found by a scan. */
export type BarCodeProduct = ReturnType<typeof toProduct>;

/** The special price under which the goods is sold while enough of it is left; the last activity wins. */
function findSpecial(from: Data, goodsId: number, digits: number) {
  const found = list(from.Panicbuy).flatMap((activity) => {
    const special = list<SpecialGoods>(activity.PanicGoods).find(
      (each) => num(each.GoodsId) === goodsId && num(each.MinQuantity) <= specialStock(each, digits),
    );
    return special ? [{ id: num(activity.Id), special, stock: specialStock(special, digits) }] : [];
  });
  return found.at(-1);
}

/** The scanned unit, for goods that don't lie in the cart in another one. */
function switchUnit(goods: Data, unit: AuxiliaryUnit | undefined): Data {
  const rate = num(unit?.Translated);
  if (!unit || num(goods.AuxQty) !== 0 || num(goods.AuxRate) === rate) return {};
  const [stock, upper] = [num(goods.Stock), num(goods.BuyUpperLimit)];
  return {
    Radix: rate,
    AuxRate: rate,
    AuxUnit: unit.Name,
    AuxQty: 0,
    CartCount: 0,
    BuyUpperLimit: num(goods.ZeroStockBuy) === 1 ? upper : Math.min(upper, stock),
  };
}

function toScannedGoods(
  from: Data,
  product: BarCodeProduct,
  goods: Data,
  scanned: AuxiliaryUnit | undefined,
  options: ItemOptions,
): ItemModel {
  const offer = findSpecial(from, num(goods.GoodsId), options.quantityDigits ?? 2);
  const own = {
    FKFlag: product.fkFlag,
    FKId: product.fkId,
    ProductId: product.productId,
    ZeroStockBuy: product.zeroStockBuy,
    ...goods,
    AuxiliaryUnits: unitsOf(goods, from.AuxiliaryUnits),
    PriceRule: list(goods.PriceRules),
    DiscountId: num(goods.discountId),
    SourcePrice: num(goods.SalesPrice),
    ...switchUnit(goods, scanned),
    ...(offer && { ...specialFields(offer.special, offer.stock), DiscountId: offer.id }),
  };
  const model = toGoodsModel('goods', own, product.defaultPic, options);
  model.goodsKey = 'barCode';
  if (offer) {
    const [lower, upper] = [num(offer.special.MinQuantity), num(offer.special.MaxQuantity)];
    model.buyLimitText = parseLimitText(lower, upper, model.unit, options.isDesc);
    model.stockText = limitedText(lower, upper, model.unit) || `剩余${offer.stock}${model.unit}`;
  } else {
    // A special price of which too little is left must not come back through the activities.
    const markets = product.market.markets?.filter((market) => !market.marketGoods.length);
    applyMarkets(model, markets ?? [], options);
  }
  return model;
}

/** The scanned products with their goods; the bar code of a unit shows the goods in that unit. */
export function toBarCodeModels(products: unknown, code: string, options: ItemOptions = {}): BarCodeProduct[] {
  return list(products).map((from) => {
    const product = toProduct(from);
    const scanned = code ? product.auxiliaryUnits.find((unit) => text(unit.BarCode) === code) : undefined;
    product.goods = list(from.Goods).map((goods) => toScannedGoods(from, product, goods, scanned, options));
    product.selectGoodsId = product.specifications.length
      ? getSelectGoodsId(product.specifications)
      : (product.goods[0]?.goodsId ?? 0);
    return product;
  });
}
