import type { Goods, Product } from '../goods/seed.ts';
import { cents, centsUp } from '../money.ts';
import { SITE } from '../site/site.ts';

export interface OrderItem {
  Id: number;
  OrderId: number;
  FKFlag: number;
  FKId: number;
  SupplierId: number;
  ProductId: number;
  GoodsId: number;
  ProductGoodsId: number;
  Name: string;
  ProductName: string;
  OrderItemName: string;
  SpecValue: string;
  GoodsCode: string;
  BarCode: string;
  DefaultPic: string;
  /** Of a base unit, of which there are `Quantity`. */
  Price: number;
  Quantity: number;
  Unit: string;
  AuxPrice: number;
  AuxQty: number;
  AuxUnit: string;
  AuxRate: number;
  SalesIntegral: number;
  AuxSalesIntegral: number;
  DeductionIntegral: number;
  AuxDeductionIntegral: number;
  /** The line's share of the order's discounts, for a base unit. */
  QuotaDiscount: number;
  QuotaAdjust: number;
  /** Given back, shipped, and never to be shipped, in base units. */
  RefuQuantity: number;
  SippingQuantity: number;
  StoppedQuantity: number;
  IsGift: 0 | 1;
  GiftTypeText: string;
  BuyRemark: string;
  Weight: number;
}

/** A parcel of an order. */
export interface Dispatch {
  Id: number;
  OddNumber: string;
  /** 0 under way, 1 received. */
  Status: 0 | 1;
  LogisticsName: string;
  LogisticsOdd: string;
  DeliveryTime: string;
  UpTime: string;
  /** Who received it; absent: the buyer. */
  Receiver?: string;
  /** Picture paths joined by ",". */
  Voucher: string;
  DepotId: number;
  /** In base units; `AfterQuantity` is what staff noted as delivered. A depot of their own have goods of a parcel from several. */
  Items: { OrderItemId: number; Quantity: number; AfterQuantity?: number; DepotId?: number }[];
}

export interface Invoice {
  Id: number;
  /** 0 none, 1 ordinary, 2 value-added tax. */
  InvType: number;
  /** 0 a person, 1 a company. */
  TaxpayerType: number;
  InvTitle: string;
  Code: string;
  Content: string;
  Name: string;
  Address: string;
  Tel: string;
  Bank: string;
  Account: string;
  PostAddress: string;
}

export interface LogRow {
  Operator: string;
  ProcTime: string;
  ProcInfo: string;
  Descs: string;
}

export interface Order {
  Id: number;
  OddNumber: string;
  /** The store that bought. */
  StoreId: number;
  UserId: number;
  UserName: string;
  /** The seller. */
  FKFlag: number;
  FKId: number;
  SellerName: string;
  ClerkId: number;
  SourceName: string;
  AddTime: string;
  /** -2 deleted, 0 to submit, 1 to 5 open (3 in review), 6 shipped, 7 done, 8 void, 10 partly shipped. */
  Status: number;
  /** 0 unpaid, 1 paid, 2 to be booked, 3 paid in part. */
  PayStatus: number;
  /** 1 on delivery, 2 online, 3 credit, 4 remittance, 5 offline. */
  PayTypeId: number;
  PayName: string;
  PayTime: string;
  /** Until when an online order is held. */
  PayEndTime: string;
  OrderType: string;
  OrderTypeId: number;
  /** 1 the buyer may cancel, 0 a wish to cancel waits for the supplier, 2 neither. */
  CancelStatus: number;
  CancelReason: string;
  RealName: string;
  Mobile: string;
  Province: string;
  City: string;
  Area: string;
  Address: string;
  IsDelivery: 0 | 1;
  DeliveryId: number;
  DeliveryName1: string;
  DeliveryTime: string;
  /** Where the buyer picks the goods up. */
  PointId: number;
  PointName: string;
  PointAddress: string;
  ProductNum: number;
  ProductAmount: number;
  Weight: number;
  CouponDiscount: number;
  OrderDiscount: number;
  DiscountDesc: string;
  Freight: number;
  Taxes: number;
  Payables: number;
  PaidMoney: number;
  /** The part of it that was paid first, where the rest came later. */
  Deposit?: Pick<Order, 'PaidMoney' | 'PayName' | 'PayTime'>;
  /** What of it has gone back. */
  Refunded: number;
  /** The payment that went back when the order became void. */
  Voided?: { Amount: number; Time: string };
  PayableIntegral: number;
  DeductionIntegral: number;
  BuyRemark: string;
  IsComment: 0 | 1;
  IsRetreatAuthor: 0 | 1;
  RetreatCount: number;
  FreeFreight: 0 | 1;
  Proprietor: number;
  ProprietorId: number;
  IsAlone: 0 | 1;
  /** Picture paths joined by ",": of a remittance, of the signed receipt. */
  Credentials: string;
  SignPicture: string;
  attachmentTable: { Url: string }[];
  CustomizeFields: { Id: number; FieldName: string; FieldType: string; ChooseValue: string }[];
  Invoice: Invoice | null;
  /** What staff have done with it, beside what its other fields tell. */
  Log?: LogRow[];
  /** Of the storage edition: from where and how the goods leave, and what the carrier collects for the seller. */
  DepotId?: number;
  MoveMode?: string;
  Prescription?: string;
  PrescriptionCode?: string;
  PredictFreight?: number;
  CollectionMoney?: number;
  VerifyCollectionMoney?: number;
  Dispatchs: Dispatch[];
  Children: OrderItem[];
}

export const PAY_NAMES = ['', '货到付款', '在线支付', '授信支付', '转账汇款', '线下付款'];

/** Precise enough for a thousand of them to cost what the packages do. */
export const unitPrice = (price: number, rate: number): number => Math.round((price / rate) * 1e6) / 1e6;

/** What some of a line has cost the buyer. */
export const worthOf = (item: OrderItem, quantity: number): number =>
  cents((item.AuxPrice / item.AuxRate - item.QuotaDiscount) * quantity);

/** What the lines cost, each rounded up to the cent, what is taken off them, and the rest. */
export function sumsOf(items: readonly OrderItem[]): { ProductAmount: number; held: number; open: number } {
  const sum = (of: (item: OrderItem) => number) => cents(items.reduce((all, item) => all + of(item), 0));
  const ProductAmount = sum(priceOf);
  const held = sum((item) => Math.min(priceOf(item), cents(item.QuotaDiscount * item.Quantity)));
  return { ProductAmount, held, open: cents(ProductAmount - held) };
}

const priceOf = (item: OrderItem): number => centsUp(item.AuxPrice * item.AuxQty);

/** Takes more off the lines, off each its share to the cent: what is given back is worth what was paid. */
export function spreadDiscount(items: readonly OrderItem[], discount: number): void {
  const priced = items.filter((item) => item.AuxPrice > 0 && item.AuxQty > 0);
  let { open } = sumsOf(priced);
  let left = Math.min(discount, open);
  for (const item of priced) {
    const { held, open: amount } = sumsOf([item]);
    const share = open > 0 ? cents((left * amount) / open) : 0;
    item.QuotaDiscount = (held + share) / item.Quantity;
    open = cents(open - amount);
    left = cents(left - share);
  }
}

export function orderItem(Id: number, OrderId: number, product: Product, goods: Goods, AuxQty: number): OrderItem {
  const steps = product.Goods[0]?.UnitPrices[product.AuxRate] ?? [];
  const AuxPrice = steps.findLast((one) => one.MinQuantity <= AuxQty)?.Price ?? product.SalesPrice;
  return {
    Id,
    OrderId,
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    SupplierId: SITE.ProprietorId,
    ProductId: product.ProductId,
    GoodsId: goods.GoodsId,
    ProductGoodsId: goods.GoodsId,
    Name: product.ProductName,
    ProductName: product.ProductName,
    OrderItemName: product.ProductName,
    SpecValue: goods.SpecValue,
    GoodsCode: goods.GoodsCode,
    BarCode: goods.BarCode,
    DefaultPic: goods.DefaultPic,
    Price: unitPrice(AuxPrice, product.AuxRate),
    Quantity: AuxQty * product.AuxRate,
    Unit: product.Unit,
    AuxPrice,
    AuxQty,
    AuxUnit: product.AuxUnit,
    AuxRate: product.AuxRate,
    SalesIntegral: 0,
    AuxSalesIntegral: 0,
    DeductionIntegral: 0,
    AuxDeductionIntegral: 0,
    QuotaDiscount: 0,
    QuotaAdjust: 0,
    RefuQuantity: 0,
    SippingQuantity: 0,
    StoppedQuantity: 0,
    IsGift: 0,
    GiftTypeText: '',
    BuyRemark: '',
    Weight: product.Weight,
  };
}

export const LOGISTICS = ['百川配送', '顺丰速运', '中通快递', '德邦物流'].map((Name, at) => ({ Id: at + 1, Name }));

export function dispatch(order: Pick<Order, 'Id' | 'Status' | 'DeliveryName1'>, Items: Dispatch['Items'], at: string) {
  const received = order.Status === 7;
  return {
    Id: order.Id * 10 + 1,
    OddNumber: `FH${order.Id}1`,
    Status: received ? (1 as const) : (0 as const),
    LogisticsName: order.DeliveryName1,
    LogisticsOdd: order.DeliveryName1 === LOGISTICS[0]?.Name ? '' : `SF${1390000000 + order.Id * 7919}`,
    DeliveryTime: at,
    UpTime: received ? at.replace(/ .*/, ' 18:20:00') : '',
    Voucher: '',
    DepotId: 1,
    Items,
  };
}
