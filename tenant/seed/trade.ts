import { ago, day, stamp } from '../dates.ts';
import { SITE } from '../site.ts';
import type { Goods, Product } from './catalogue.ts';
import type { Store } from './parties.ts';

export interface Address {
  Id: number;
  StoreId: number;
  Name: string;
  Mobile: string;
  Province: string;
  City: string;
  Area: string;
  Address: string;
  IsDefault: 0 | 1;
}

export function seedAddresses(stores: Store[]): Address[] {
  const first = stores.map((store, at): Address => {
    const { Id: StoreId, Contact: Name, Tel: Mobile, Province, City, Area, Address } = store;
    return { Id: at + 1, StoreId, Name, Mobile, Province, City, Area, Address, IsDefault: 1 };
  });
  const place = { Province: '浙江省', City: '杭州市', IsDefault: 0 as const };
  return [
    ...first,
    {
      ...place,
      Id: 21,
      StoreId: 101,
      Name: '王小林',
      Mobile: '13800002047',
      Area: '西湖区',
      Address: '天目山路180号分店',
    },
    {
      ...place,
      Id: 22,
      StoreId: 101,
      Name: '仓管老周',
      Mobile: '13800002048',
      Area: '余杭区',
      Address: '文一西路969号地下仓库',
    },
  ];
}

/** A line in a store's cart, or in the one that staff fill for it. */
export interface CartRow {
  Id: number;
  StoreId: number;
  ProductId: number;
  GoodsId: number;
  /** In the chosen unit, whose rate is `AuxRate`. */
  AuxQty: number;
  AuxUnit: string;
  AuxRate: number;
  IsChecked: 0 | 1;
  /** 2 a special price, 5 a package with its id. */
  DiscountId: number;
  DiscountType: number;
  /** Sets of a package; `AuxQty` is what one set holds. */
  Multiple: number;
}

export const cartRow = (Id: number, StoreId: number, product: Product, goods: Goods, AuxQty: number): CartRow => ({
  Id,
  StoreId,
  ProductId: product.ProductId,
  GoodsId: goods.GoodsId,
  AuxQty,
  AuxUnit: product.AuxUnit,
  AuxRate: product.AuxRate,
  IsChecked: 1,
  DiscountId: 0,
  DiscountType: 0,
  Multiple: 1,
});

export function seedCarts(products: Product[]): CartRow[] {
  const lines: [store: number, product: number, quantity: number][] = [
    [101, 1001, 10],
    [101, 1036, 5],
    [101, 1023, 6],
    [102, 1031, 3],
  ];
  return lines.flatMap(([store, id, quantity], at) => {
    const product = products.find((one) => one.ProductId === id);
    return product?.Goods[0] ? [cartRow(at + 1, store, product, product.Goods[0], quantity)] : [];
  });
}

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
  QuotaDiscount: number;
  QuotaAdjust: number;
  /** Given back and shipped so far, in base units. */
  RefuQuantity: number;
  SippingQuantity: number;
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
  /** Picture paths joined by ",". */
  Voucher: string;
  /** In base units; `AfterQuantity` is what staff noted as delivered. */
  Items: { OrderItemId: number; Quantity: number; AfterQuantity?: number }[];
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

export interface Order {
  Id: number;
  OddNumber: string;
  /** The store that bought. */
  StoreId: number;
  UserId: number;
  UserName: string;
  BuyerName: string;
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
  Dispatchs: Dispatch[];
  Children: OrderItem[];
}

export const PAY_NAMES = ['', '货到付款', '在线支付', '授信支付', '转账汇款', '线下付款'];
const cents = (value: number) => Math.round(value * 100) / 100;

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
    Price: Math.round((AuxPrice / product.AuxRate) * 10000) / 10000,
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
    IsGift: 0,
    GiftTypeText: '',
    BuyRemark: '',
    Weight: product.Weight,
  };
}

/** What orders come to, by state: status, pay status, pay type; the later in the list, the longer ago. */
const STATES: [status: number, paid: number, kind: number][] = [
  [1, 0, 2],
  [0, 0, 2],
  [3, 0, 5],
  [5, 1, 2],
  [5, 0, 1],
  [6, 1, 2],
  [10, 1, 3],
  [1, 0, 4],
  [5, 1, 2],
  [1, 3, 2],
  [6, 0, 1],
  [7, 1, 2],
  [7, 1, 3],
  [8, 0, 2],
  [7, 1, 1],
];
/** The place of the order whose buyer wants it cancelled. */
const CANCELLING = 8;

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
    Items,
  };
}

export function seedOrders(stores: Store[], addresses: Address[], products: Product[]): Order[] {
  const buyers = stores.slice(0, 6);
  const states = STATES.length;
  return Array.from({ length: 60 }, (_, at): Order => {
    // The first stores buy most, and each has an order in every state.
    const store = buyers[at < 3 * states ? Math.floor(at / states) : at % buyers.length] as Store;
    const [Status, PayStatus, PayTypeId] = STATES[at % states] as (typeof STATES)[number];
    const age = (at % states) * 2 + Math.floor(at / states);
    const Id = 9060 - at;
    const to = addresses.find((one) => one.StoreId === store.Id);
    const time = `${String(8 + (at % 11)).padStart(2, '0')}:${String((at * 13) % 60).padStart(2, '0')}:26`;
    const AddTime = ago(age, time);
    const Children = Array.from({ length: 1 + (at % 4) }, (_none, i) => {
      const product = products[(at * 7 + i * 11) % products.length] as Product;
      const item = orderItem(Id * 10 + i, Id, product, product.Goods[0] as Goods, 1 + ((at + i * 3) % 12));
      item.SippingQuantity = Status === 6 || Status === 7 ? item.Quantity : Status === 10 && !i ? item.AuxRate : 0;
      return item;
    });
    const ProductAmount = cents(Children.reduce((sum, one) => sum + one.AuxPrice * one.AuxQty, 0));
    const OrderDiscount = ProductAmount >= 1000 ? 80 : ProductAmount >= 500 ? 30 : 0;
    const Freight = ProductAmount >= 300 ? 0 : 13;
    const Payables = cents(ProductAmount - OrderDiscount + Freight);
    const cancelling = at % states === CANCELLING;
    const DeliveryId = 1 + (at % LOGISTICS.length);
    const DeliveryName1 = LOGISTICS[DeliveryId - 1]?.Name ?? '';
    const shipped = Children.filter((one) => one.SippingQuantity).map((one) => ({
      OrderItemId: one.Id,
      Quantity: one.SippingQuantity,
    }));
    return {
      Id,
      OddNumber: `${AddTime.slice(0, 10).replaceAll('-', '')}${Id}`,
      StoreId: store.Id,
      UserId: store.Id,
      UserName: store.Name,
      BuyerName: store.Name,
      FKFlag: SITE.Proprietor,
      FKId: SITE.ProprietorId,
      SellerName: SITE.name,
      ClerkId: store.ClerkId,
      SourceName: at % 5 ? '手机端' : '业务员代下单',
      AddTime,
      Status,
      PayStatus,
      PayTypeId,
      PayName: PAY_NAMES[PayTypeId] ?? '',
      PayTime: PayStatus ? AddTime.replace(':26', ':58') : '',
      PayEndTime: Status === 1 && PayTypeId === 2 ? stamp(new Date(Date.now() + (at + 23) * 60_000)) : '',
      OrderType: '普通订单',
      OrderTypeId: 0,
      CancelStatus: cancelling ? 0 : Status < 6 ? 1 : 2,
      CancelReason: cancelling ? '申请取消：错误或者重复下单' : Status === 8 ? '商品选错了' : '',
      RealName: to?.Name ?? store.Contact,
      Mobile: to?.Mobile ?? store.Tel,
      Province: store.Province,
      City: store.City,
      Area: store.Area,
      Address: to?.Address ?? store.Address,
      IsDelivery: 1,
      DeliveryId,
      DeliveryName1,
      DeliveryTime: day(1 - age, '14:00:00'),
      PointId: 0,
      PointName: '',
      PointAddress: '',
      ProductNum: Children.reduce((sum, one) => sum + one.AuxQty, 0),
      ProductAmount,
      Weight: cents(Children.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
      CouponDiscount: 0,
      OrderDiscount,
      DiscountDesc: OrderDiscount ? `年货节整箱直降：减${OrderDiscount}元` : '',
      Freight,
      Taxes: 0,
      Payables,
      PaidMoney: PayStatus === 1 ? Payables : PayStatus === 3 ? cents(Payables / 2) : 0,
      PayableIntegral: 0,
      DeductionIntegral: 0,
      BuyRemark: at % 6 ? '' : '请在上午十点前送到',
      IsComment: Status === 7 && at % 2 ? 1 : 0,
      IsRetreatAuthor: 1,
      RetreatCount: 0,
      FreeFreight: 0,
      Proprietor: SITE.Proprietor,
      ProprietorId: SITE.ProprietorId,
      IsAlone: 1,
      Credentials: '',
      SignPicture: '',
      attachmentTable: [],
      CustomizeFields: [],
      Invoice: null,
      Dispatchs: shipped.length ? [dispatch({ Id, Status, DeliveryName1 }, shipped, day(1 - age, '10:05:00'))] : [],
      Children,
    };
  }).sort((a, b) => b.AddTime.localeCompare(a.AddTime));
}

/** Invoice details by store. */
export const seedInvoices = (stores: Store[]): Map<number, Invoice> =>
  new Map(
    stores.slice(0, 4).map((store, at) => [
      store.Id,
      {
        Id: at + 1,
        InvType: at === 1 ? 2 : at === 2 ? 0 : 1,
        TaxpayerType: 1,
        InvTitle: `杭州${store.Name}`,
        Code: `91330110MA2${7000000 + store.Id}`,
        Content: '明细',
        Name: `杭州${store.Name}`,
        Address: `${store.City}${store.Area}${store.Address}`,
        Tel: store.Tel,
        Bank: '杭州银行余杭支行',
        Account: `3301040160${store.Id}88`,
        PostAddress: `${store.City}${store.Area}${store.Address}`,
      },
    ]),
  );
