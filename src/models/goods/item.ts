import type { Data } from '@/core/answer';
import { user } from '@/core/context/account';
import { getImageUrl } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { difference, isZero, list, num, record, text } from '@/core/utils/read';
import type { ItemModel } from './itemModel';
import {
  type AuxiliaryUnit,
  auxiliaryUnitsReader,
  getAuxiliaryUnitText,
  getPrice,
  getRulePrices,
  ItemDiscount,
  type LadderRule,
  type LadderTextOptions,
  loadPriceRules,
  lowestPrice,
  parseAuxiliaryUnits,
  parseLimitText,
  parsePriceRulesByQuantity,
  type UnitLadders,
} from './prices';

/** The server's records that hold a goods. */
export type ItemKind =
  /** In the lists of the mall. */
  | 'product'
  | 'favorite'
  | 'often'
  /** A line of an order in a list, and on the order's own page. */
  | 'listedLine'
  | 'orderLine'
  | 'returned'
  | 'delivered'
  /** A line of a group buy or presale, and what is sold there. */
  | 'groupLine'
  | 'groupGoods'
  /** A goods of a product. */
  | 'goods'
  | 'editedGoods'
  /** Shown by a page's widget. */
  | 'widget'
  /** What staff choose or ship. */
  | 'staffGoods'
  /** A product with its number sold. */
  | 'sold'
  | 'gift';

/** Lines of orders: they count base units, and tell what one of those costs. */
const LINES: ItemKind[] = ['listedLine', 'staffGoods', 'orderLine', 'delivered'];

export interface ItemOptions extends LadderTextOptions {
  /** Write the limits in words. */
  isDesc?: boolean | number;
  /** How the goods of an activity are sold. */
  discountType?: ItemDiscount;
}

/** How much of a goods at a special price may be bought; "" stands for no limit. */
export function limitedText(lower: number, upper: number, unit: string): string {
  if (lower > 0 && upper > 0) return lower === upper ? `限购${upper}${unit}` : `限购${lower}-${upper}${unit}`;
  if (lower > 0) return `${lower}${unit}起`;
  return upper > 0 ? `限购${upper}${unit}` : '';
}

type Seller = Pick<ItemModel, 'fkFlag' | 'fkId' | 'sellerFlag' | 'sellerId'>;

function sellerOf(kind: ItemKind, from: Data): Seller {
  const supplier = num(from.SupplierId);
  const named = { sellerFlag: 0, sellerId: supplier };
  const fkFlag = num(from.FKFlag);
  const fkId = num(from.FKId);
  switch (kind) {
    case 'favorite':
    case 'often':
      return { ...named, fkFlag: 2, fkId: supplier };
    case 'listedLine':
    case 'returned':
    case 'orderLine':
      return { ...named, fkFlag, fkId };
    case 'groupLine':
      return { ...named, fkFlag: 0, fkId: 0 };
    case 'goods':
    case 'groupGoods':
    case 'editedGoods':
    case 'gift':
      return { ...named, fkFlag: fkFlag || 2, fkId };
    default: {
      const seller = { fkFlag: fkFlag || 2, fkId: fkId || num(from.ProductFKId) || supplier };
      return { ...seller, sellerFlag: seller.fkFlag, sellerId: seller.fkId };
    }
  }
}

/** What the goods costs: money, points, money off for points. */
function priceOf(kind: ItemKind, from: Data, digits: number): [number, number, number] {
  switch (kind) {
    case 'listedLine':
    case 'orderLine':
      return [num(from.Price), num(from.SalesIntegral), num(from.DeductionIntegral)];
    case 'returned':
      return [num(from.Price1), num(from.Integral), 0];
    case 'groupLine':
      return [num(from.GroupPrice), 0, 0];
    case 'groupGoods':
      return [num(from.MaxPrice) || num(from.SalesPrice), 0, 0];
    default: {
      if (kind === 'goods' && num(from.DiscountType) === ItemDiscount.SpecialPrice) return [num(from.SalesPrice), 0, 0];
      const price = getPrice(from, digits);
      return [price.SalesPrice, price.SalesIntegral, price.DeductPrice];
    }
  }
}

/** The lower of two limits; 0 is none, and so is the stock of what has been sold too often. */
export const lowerLimit = (one: number, other: number): number =>
  one > 0 && other > 0 ? Math.min(one, other) : Math.max(one, other);

/** One goods of a product, with its own stock, limits and price. */
function finishGoods(item: ItemModel, from: Data, digits: number): void {
  const { stock } = item;
  item.isSingle = 1;
  item.quantity = item.cartCount;
  item.discountType = num(from.DiscountType);
  // An activity has only so much to give.
  const isUnstocked = item.zeroStockBuy === 1 && !item.discountType;
  if (!isUnstocked) item.buyUpperLimit = lowerLimit(item.buyUpperLimit, stock);
  if (item.isDeduction !== 1) item.salesIntegral = num(from.SalesIntegral);
  if (item.discountType !== ItemDiscount.SpecialPrice) return;
  item.discountMark = '特价';
  item.salesPrice = toFloat(item.translated * item.salesPrice, digits);
  payWithMoney(item);
}

/** Activity prices are money only. */
export function payWithMoney(item: ItemModel): void {
  item.saleMode = 0;
  item.salesIntegral = 0;
  item.deductPrice = 0;
}

/** A goods of a group buy or presale: the activity's stock and its ladder narrow the limits. */
function finishGroupGoods(item: ItemModel, from: Data, options: ItemOptions): void {
  item.discountType = options.discountType ?? 0;
  item.groupId = num(from.GroupId);
  item.groupItemId = num(from.GroupItemId);
  item.groupActualQuantity = num(from.ActualQuantity);
  item.rulePrices = list<LadderRule>(from.PriceRules);
  const { stock } = item;
  let upper = item.zeroStockBuy === 1 ? item.buyUpperLimit : Math.min(item.buyUpperLimit, stock);
  const range = getRulePrices(item.rulePrices, item.quantity);
  if (range.min > item.buyLowerLimit) item.buyLowerLimit = range.min;
  if (range.max > 0 && (upper === 0 || range.max < upper)) upper = range.max;
  item.buyUpperLimit = upper <= 0 || upper > stock ? stock : upper;
}

function finish(kind: ItemKind, item: ItemModel, from: Data, options: ItemOptions): void {
  switch (kind) {
    case 'favorite':
    case 'often':
      // The price is that of what lies in the cart.
      item.quantity = item.cartCount;
      return;
    case 'listedLine':
      item.productName = text(from.Name) || text(from.ProductName);
      item.deductIntegral = num(from.AuxDeductionIntegral) || -1;
      return;
    case 'returned':
      item.totalPrice = num(from.RetreatTotal);
      item.goodsId = num(from.GoodsId);
      item.productName = text(from.GoodsName);
      // Staff may take goods back by the box.
      item.unit = text(from.DefaultUnit) || item.unit;
      return;
    case 'groupLine':
      item.groupType = num(from.GroupType);
      return;
    case 'goods':
      return finishGoods(item, from, options.priceDigits ?? 2);
    case 'groupGoods':
      return finishGroupGoods(item, from, options);
    case 'editedGoods':
      item.cost = num(from.Cost);
      item.zoneRealStock = num(from.ZoneRealStock);
      item.salesIntegral = num(from.SalesIntegral) || -1;
      item.specArray = [...list(from.Specs)].sort((a, b) => num(a.Id) - num(b.Id));
      item.goodsKey = item.specArray.map((spec) => num(spec.Id)).join('_');
      item.goodsText = item.specArray.map((spec) => text(spec.SpecValue_Text)).join(',');
      return;
    case 'widget':
      item.quantity = num(from.CartCount);
      return;
    case 'staffGoods':
      item.orderItemId = num(from.OrderItemId);
      item.goodsId = num(from.GoodsId);
      item.buyUpperLimit = item.quantity > 0 ? difference(item.quantity, item.sippingQuantity) : 0;
      // Points that may be taken off a price are not paid beside it.
      if (item.isDeduction === 1) item.auxSalesIntegral = 0;
      return;
    case 'orderLine':
      item.orderItemId = item.Id;
      item.productName = text(from.OrderItemName) || text(from.ProductName);
      item.orderId = num(from.OrderId);
      item.buyRemark = text(from.BuyRemark);
      item.giftTypeText = text(from.GiftTypeText) === '--' ? '' : text(from.GiftTypeText);
      item.payableIntegral = num(from.PayableIntegral);
      item.payables = num(from.Payables);
      return;
    case 'delivered':
      item.productName = text(from.OrderItemName) || text(from.ProductName);
      item.orderId = num(from.OrderId);
      item.shippedQuantity = num(from.ShippedQuantity);
      item.actualQuantity = item.shippedQuantity;
      item.receivedQuantity = num(from.ReceivedQuantity);
      item.vendorId = num(from.VendorId);
      item.sendType = num(from.SendType);
      return;
    case 'sold':
      item.sells = num(from.Sells);
      return;
    default:
      item.quantity = item.cartCount;
      item.salesIntegral = item.isDeduction === 1 ? -1 : num(from.SalesIntegral) || -1;
  }
}

/** The unit rate and stock that the kind takes from other fields than the rest. */
function unitRate(kind: ItemKind, from: Data, units: AuxiliaryUnit[]): number {
  if (kind === 'editedGoods') return 1;
  if (kind === 'groupGoods') return auxiliaryUnitsReader(units).translated;
  const radix = kind === 'goods' || kind === 'staffGoods' ? 0 : num(from.Radix);
  return (radix > 0 ? radix : num(from.AuxRate)) || 1;
}

function stockOf(kind: ItemKind, from: Data): number {
  if (kind === 'groupGoods') return num(from.GroupStock);
  return num(from.Stock) || (kind === 'staffGoods' ? num(from.stock) : 0);
}

/** Supplier staff have no cart of their own, only what they are collecting for a customer. */
const cartCountOf = (from: Data): number => num(user.isStaff() ? from.Collected : from.CartCount);

/** Takes the ladder price for the item's quantity; its own price stays when there is no ladder. */
export function priceByLadder(item: ItemModel, quantity: number): void {
  const ladder = parsePriceRulesByQuantity(item, quantity);
  if (!ladder.success) return;
  item.salesPrice = ladder.price;
  item.salesIntegral = ladder.integral;
  if (ladder.isDeduction === 1) item.deductPrice = ladder.deductPrice;
}

/** The item of a server record. */
export function toItemModel(kind: ItemKind, row: object, options: ItemOptions = {}): ItemModel {
  const source = record(row);
  const priceDigits = options.priceDigits ?? 2;
  const quantityDigits = options.quantityDigits ?? 2;
  const units = list<AuxiliaryUnit>(source.AuxiliaryUnits);
  const translated = unitRate(kind, source, units);
  const from: Data =
    kind === 'gift'
      ? { ...source, ProductName: text(source.Name), IsGift: 1, AuxUnit: text(source.Unit), AuxRate: 1 }
      : source;
  const [salesPrice, salesIntegral, deductPrice] = priceOf(kind, from, priceDigits);
  const stock = stockOf(kind, from);
  const unit = text(from.Unit);
  const defaultPic = kind === 'groupGoods' ? '' : text(from.DefaultPic);

  const item: ItemModel = {
    Id: num(from.Id),
    link: '#',
    linkParam: {},
    defaultPic,
    imageSource: getImageUrl(defaultPic, 400, 400),
    pics: list(from.Pics),
    productName: text(from.ProductName),
    productCode: text(from.ProductCode),
    barCode: text(from.BarCode),
    goodsKey: '',
    goodsText: '',
    specValue: text(from.SpecValue) || ' ',
    specArray: [],
    isMarket: false,
    market: [],
    discountId: num(from.DiscountId),
    discountType: 0,
    showStepper: true,
    priceType: num(from.PriceType),
    isDeduction: num(from.IsDeduction),
    saleMode: num(from.SaleMode),
    deductRate: num(from.DeductRate),
    price: num(from.Price),
    salesPrice,
    salesIntegral: salesIntegral || -1,
    deductPrice: deductPrice || -1,
    auxDeductionIntegral: num(from.AuxDeductionIntegral),
    sourcePrice: 0,
    totalPrice: 0,
    earnest: num(from.Earnest),
    stock: Math.max(0, stock),
    realStock: num(from.RealStock) || stock,
    stockText: text(from.StockText) || (unit && `${toFloat(stock, quantityDigits)}${unit}`),
    unit,
    defaultUnit: unit,
    quantity: num(from.Quantity),
    cartCount: cartCountOf(from),
    ...sellerOf(kind, from),
    favoriteId: num(from.FavoriteId),
    goodsId: kind === 'groupGoods' ? num(from.Id) : num(from.ProductGoodsId) || num(from.GoodsId),
    productId: num(from.ProductId),
    productFKFlag: num(from.ProductFKFlag),
    productFKId: num(from.ProductFKId),
    isSingle: num(from.IsSingle),
    isZeroBuy: num(from.ZeroStockBuy),
    zeroStockBuy: num(from.ZeroStockBuy),
    allowBuy: false,
    multipleBuy: num(from.MultipleBuy),
    translated,
    translatedPrices: record<UnitLadders>(from.UnitPrices),
    buyLowerLimit: num(from.BuyLowerLimit),
    buyUpperLimit: num(from.BuyUpperLimit),
    buyLimitText: parseLimitText(num(from.BuyLowerLimit), num(from.BuyUpperLimit), unit, options.isDesc),
    priceRules: list<LadderRule>(from.PriceRule),
    auxiliaryUnits: units,
    auxiliaryUnitsText: parseAuxiliaryUnits(units, unit),
    ladderText: '',
    source: from,
    isRemove: false,
    auxPrice: num(from.AuxPrice),
    auxQty: num(from.AuxQty),
    auxRate: num(from.AuxRate),
    auxSalesIntegral: num(from.AuxSalesIntegral),
    auxUnit: text(from.AuxUnit) || text(from.DefaultUnit) || getAuxiliaryUnitText(units, translated),
    orderItemId: 0,
    sippingQuantity: num(from.SippingQuantity),
    quotaDiscount: num(from.QuotaDiscount),
    goodsCode: text(from.GoodsCode),
    weight: num(from.Weight),
    volume: num(from.Volume),
    shelved: num(from.Shelved),
    status: isZero(from.Status) ? 0 : 1,
    supplierStatus: isZero(from.SupplierStatus) ? 0 : 1,
    isGift: num(from.IsGift),
    packageSpec: text(from.PackageSpec),
    modelSpec: text(from.ModelSpec),
    manufacturer: text(from.Manufacturer),
    displayTags: list(from.DisplayTags),
    tags: list(from.Tags),
    disableCoupon: num(from.DisableCoupon),
    productionDate: text(from.Med_ProductionDate),
    effectivePeriod: text(from.Med_EffectivePeriod),
    extAttrs: list(from.ExtAttrs),
    pKey: '',
    gKey: '',
  };
  finish(kind, item, from, options);
  if (item.isSingle === 1) priceByLadder(item, item.quantity);
  else if (isZero(from.IsSingle)) {
    item.salesPrice = lowestPrice(item.salesPrice, [item.translatedPrices], translated);
  }

  const isLine = LINES.includes(kind);
  const rate = item.auxRate || 1;
  if (item.auxQty <= 0) item.auxQty = isLine ? toFloat(item.quantity / rate, 6) : item.quantity;
  if (item.auxPrice <= 0) item.auxPrice = isLine ? toFloat(item.price * rate, 4) : item.salesPrice;
  if (item.auxSalesIntegral <= 0) item.auxSalesIntegral = item.salesIntegral;
  item.sourcePrice = num(from.SourcePrice) || item.salesPrice;
  item.pKey = `${item.fkFlag}_${item.fkId}_${item.productId}`;
  item.gKey = `${item.pKey}_${item.goodsId}`;
  item.goodsKey ||= item.gKey;
  const inStock = item.stock > 0 && item.stock >= item.buyLowerLimit;
  const onSale = item.shelved !== 0 && item.status === 1 && item.supplierStatus === 1;
  item.allowBuy = onSale && (inStock || item.zeroStockBuy !== 0);
  item.ladderText = loadPriceRules(item, options);
  if (kind === 'editedGoods') item.ladderText = item.ladderText.replaceAll('购', '');
  if (item.discountType === ItemDiscount.SpecialPrice) {
    const round = (quantity: number) => toFloat(quantity, quantityDigits);
    // Where only the stock limits it, the text says what is left.
    const upper = num(from.BuyUpperLimit) > 0 ? item.buyUpperLimit : 0;
    item.stockText = limitedText(round(item.buyLowerLimit), round(upper), unit) || `剩余${round(item.stock)}${unit}`;
  }
  return item;
}

export const toItemModels = (kind: ItemKind, sources: unknown, options?: ItemOptions): ItemModel[] =>
  list(sources).map((source) => toItemModel(kind, source, options));
