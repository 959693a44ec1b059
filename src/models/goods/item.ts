import type { Data } from '@/core/answer';
import { user } from '@/core/context/account';
import { ExtendUtils } from '@/core/utils/convert';
import { getImageUrl } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { difference, isZero, list, num, record, text } from '@/core/utils/read';
import type { ItemModel } from './itemModel';
import {
  type AuxiliaryUnit,
  auxiliaryUnitsReader,
  getAuxiliaryUnitText,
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

/** The kinds of server records that have a name; the others go by their number (see `toItemModel`). */
export const ModelTypes = { Normal: 0, Favorite: 1, OftenOrder: 2, FinishOrder: 3, Retreat: 4 } as const;

const GROUP_LINE = 5;
const GOODS = 6;
const GROUP_GOODS = 7;
const EDITED_GOODS = 8;
const WIDGET = 9;
const DISPATCH = 10;
const ORDER_LINE = 11;
const DELIVERED = 12;
/** Lines of orders: they count base units, and tell what one of those costs. */
const LINES = [ModelTypes.FinishOrder, DISPATCH, ORDER_LINE, DELIVERED] as number[];
const SOLD = 13;
const GIFT = 14;

export interface ItemOptions extends LadderTextOptions {
  /** Write the limits in words. */
  isDesc?: boolean | number;
  /** How the goods of an activity are sold. */
  discountType?: ItemDiscount;
}

export const getPrice = ExtendUtils.getPrice;

/** How much of a goods at a special price may be bought; "" stands for no limit. */
export function limitedText(lower: number, upper: number, unit: string): string {
  if (lower > 0 && upper > 0) return lower === upper ? `限购${upper}${unit}` : `限购${lower}-${upper}${unit}`;
  if (lower > 0) return `${lower}${unit}起`;
  return upper > 0 ? `限购${upper}${unit}` : '';
}

type Seller = Pick<ItemModel, 'fkFlag' | 'fkId' | 'sellerFlag' | 'sellerId'>;

function sellerOf(kind: number, from: Data): Seller {
  const supplier = num(from.SupplierId);
  const named = { sellerFlag: 0, sellerId: supplier };
  const fkFlag = num(from.FKFlag);
  const fkId = num(from.FKId);
  switch (kind) {
    case ModelTypes.Favorite:
    case ModelTypes.OftenOrder:
      return { ...named, fkFlag: 2, fkId: supplier };
    case ModelTypes.FinishOrder:
    case ModelTypes.Retreat:
    case ORDER_LINE:
      return { ...named, fkFlag, fkId };
    case GROUP_LINE:
      return { ...named, fkFlag: 0, fkId: 0 };
    case GOODS:
    case GROUP_GOODS:
    case EDITED_GOODS:
    case GIFT:
      return { ...named, fkFlag: fkFlag || 2, fkId };
    default: {
      const seller = { fkFlag: fkFlag || 2, fkId: fkId || num(from.ProductFKId) || supplier };
      return { ...seller, sellerFlag: seller.fkFlag, sellerId: seller.fkId };
    }
  }
}

/** What the goods costs: money, points, money off for points. */
function priceOf(kind: number, from: Data, digits: number): [number, number, number] {
  switch (kind) {
    case ModelTypes.FinishOrder:
    case ORDER_LINE:
      return [num(from.Price), num(from.SalesIntegral), num(from.DeductionIntegral)];
    case ModelTypes.Retreat:
      return [num(from.Price1), num(from.Integral), 0];
    case GROUP_LINE:
      return [num(from.GroupPrice), 0, 0];
    case GROUP_GOODS:
      return [num(from.MaxPrice) || num(from.SalesPrice), 0, 0];
    default: {
      if (kind === GOODS && num(from.DiscountType) === ItemDiscount.SpecialPrice) return [num(from.SalesPrice), 0, 0];
      const price = getPrice(from, digits);
      return [price.SalesPrice, price.SalesIntegral, price.DeductPrice];
    }
  }
}

/** One goods of a product, with its own stock, limits and price. */
function finishGoods(item: ItemModel, from: Data, digits: number): void {
  const { stock } = item;
  item.isSingle = 1;
  item.quantity = item.cartCount;
  item.discountType = num(from.DiscountType);
  const upper = item.buyUpperLimit;
  if (item.zeroStockBuy !== 1) item.buyUpperLimit = Math.min(upper || stock, stock || upper);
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

function finish(kind: number, item: ItemModel, from: Data, options: ItemOptions): void {
  switch (kind) {
    case ModelTypes.Favorite:
    case ModelTypes.OftenOrder:
      // The price is that of what lies in the cart.
      item.quantity = item.cartCount;
      return;
    case ModelTypes.FinishOrder:
      item.productName = text(from.Name) || text(from.ProductName);
      item.deductIntegral = num(from.AuxDeductionIntegral) || -1;
      return;
    case ModelTypes.Retreat:
      item.totalPrice = num(from.RetreatTotal);
      item.goodsId = num(from.GoodsId);
      item.productName = text(from.GoodsName);
      return;
    case GROUP_LINE:
      item.groupType = num(from.GroupType);
      return;
    case GOODS:
      return finishGoods(item, from, options.priceDigits ?? 2);
    case GROUP_GOODS:
      return finishGroupGoods(item, from, options);
    case EDITED_GOODS:
      item.cost = num(from.Cost);
      item.zoneRealStock = num(from.ZoneRealStock);
      item.salesIntegral = num(from.SalesIntegral) || -1;
      item.specArray = [...list(from.Specs)].sort((a, b) => num(a.Id) - num(b.Id));
      item.goodsKey = item.specArray.map((spec) => num(spec.Id)).join('_');
      item.goodsText = item.specArray.map((spec) => text(spec.SpecValue_Text)).join(',');
      return;
    case WIDGET:
      item.quantity = num(from.CartCount);
      return;
    case DISPATCH:
      item.orderItemId = num(from.OrderItemId);
      item.goodsId = num(from.GoodsId);
      item.buyUpperLimit = item.quantity > 0 ? difference(item.quantity, item.sippingQuantity) : 0;
      return;
    case ORDER_LINE:
      item.orderItemId = item.Id;
      item.productName = text(from.OrderItemName) || text(from.ProductName);
      item.orderId = num(from.OrderId);
      item.buyRemark = text(from.BuyRemark);
      item.giftTypeText = text(from.GiftTypeText) === '--' ? '' : text(from.GiftTypeText);
      item.payableIntegral = num(from.PayableIntegral);
      item.payables = num(from.Payables);
      return;
    case DELIVERED:
      item.productName = text(from.OrderItemName) || text(from.ProductName);
      item.orderId = num(from.OrderId);
      item.shippedQuantity = num(from.ShippedQuantity);
      item.actualQuantity = item.shippedQuantity;
      item.receivedQuantity = num(from.ReceivedQuantity);
      item.vendorId = num(from.VendorId);
      item.sendType = num(from.SendType);
      return;
    case SOLD:
      item.sells = num(from.Sells);
      return;
    default:
      item.quantity = item.cartCount;
      item.salesIntegral = item.isDeduction === 1 ? -1 : num(from.SalesIntegral) || -1;
  }
}

/** The unit rate and stock that the kind takes from other fields than the rest. */
function unitRate(kind: number, from: Data, units: AuxiliaryUnit[]): number {
  if (kind === EDITED_GOODS) return 1;
  if (kind === GROUP_GOODS) return auxiliaryUnitsReader(units).translated;
  const radix = kind === GOODS || kind === DISPATCH ? 0 : num(from.Radix);
  return (radix > 0 ? radix : num(from.AuxRate)) || 1;
}

function stockOf(kind: number, from: Data): number {
  if (kind === GROUP_GOODS) return num(from.GroupStock);
  return num(from.Stock) || (kind === DISPATCH ? num(from.stock) : 0);
}

/** Supplier staff have no cart of their own, only what they are collecting for a customer. */
const cartCountOf = (from: Data): number => num([2, 7].includes(user.fkFlag) ? from.Collected : from.CartCount);

/** Takes the ladder price for the item's quantity; its own price stays when there is no ladder. */
export function priceByLadder(item: ItemModel, quantity: number): void {
  const ladder = parsePriceRulesByQuantity(item, quantity);
  if (!ladder.success) return;
  item.salesPrice = ladder.price;
  item.salesIntegral = ladder.integral;
  if (ladder.isDeduction === 1) item.deductPrice = ladder.deductPrice;
}

/**
 * The item of a server record. Kinds without a name: 5 line of a group order, 6 goods of a product, 7 goods of a group
 * buy or presale, 8 goods being edited, 9 product of a page widget, 10 goods to send or choose, 11 line of an order's
 * detail, 12 delivered line, 13 product with its number sold, 14 gift.
 */
export function toItemModel(kind: number, row: object, _fkFlag?: number, options: ItemOptions = {}): ItemModel {
  const source = record(row);
  const priceDigits = options.priceDigits ?? 2;
  const quantityDigits = options.quantityDigits ?? 2;
  const units = list<AuxiliaryUnit>(source.AuxiliaryUnits);
  const translated = unitRate(kind, source, units);
  const from: Data =
    kind === GIFT
      ? { ...source, ProductName: text(source.Name), IsGift: 1, AuxUnit: text(source.Unit), AuxRate: 1 }
      : source;
  const [salesPrice, salesIntegral, deductPrice] = priceOf(kind, from, priceDigits);
  const stock = stockOf(kind, from);
  const unit = text(from.Unit);
  const defaultPic = kind === GROUP_GOODS ? '' : text(from.DefaultPic);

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
    goodsId: kind === GROUP_GOODS ? num(from.Id) : num(from.ProductGoodsId) || num(from.GoodsId),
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
  if (kind === EDITED_GOODS) item.ladderText = item.ladderText.replaceAll('购', '');
  if (item.discountType === ItemDiscount.SpecialPrice) {
    const round = (quantity: number) => toFloat(quantity, quantityDigits);
    // Where only the stock limits it, the text says what is left.
    const upper = num(from.BuyUpperLimit) > 0 ? item.buyUpperLimit : 0;
    item.stockText = limitedText(round(item.buyLowerLimit), round(upper), unit) || `剩余${round(item.stock)}${unit}`;
  }
  return item;
}

export const toItemModels = (kind: number, sources: unknown, fkFlag?: number, options?: ItemOptions): ItemModel[] =>
  list(sources).map((source) => toItemModel(kind, source, fkFlag, options));
