import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callPage, callRecord, callText, WRITES } from '@/core/http/http';
import { fromBase64 } from '@/core/utils/text';
import { cdata, Markup, toXml, type XmlFields } from '@/core/utils/xml';
import type { GoodsRecord } from '@/models/orders/goodsRecords';
import { OrderGroup } from '@/models/orders/orderStates';
import { isClerk, siteFields, userToken } from '@/services/identity';
import { everyRow, type Paging } from '@/services/paged';

type Amount = number | string;

/** The receiver of an order, as far as the order names him. */
export interface Consignee {
  province?: string;
  city?: string;
  area?: string;
  address?: string;
  name?: string;
  mobile?: string;
}

export interface ConfirmGoods extends GoodsRecord {
  Amount?: number;
  Weight?: number;
  FreeFreight?: number;
}

export interface ConfirmGift {
  ProductId: number;
  PriProductId: number;
  GoodsId: number;
  Name?: string;
  Quantity: number;
  BuyRemark?: string;
  TypeId?: number;
  TypeName?: string;
}

export interface ConfirmSupplier {
  SupplierId: number;
  SettleType?: number;
  FreeFreight?: number;
  Quantity?: number;
  Products?: { Goods?: ConfirmGoods[]; ProGifts?: ConfirmGift[]; [field: string]: unknown }[];
}

/** A coupon of the buyer, seen from the order to be confirmed. */
export interface OrderCoupon {
  CouponsId: number;
  Name?: string;
  DiscountMode?: number;
  DiscountValue?: number;
  BaseQuantity?: number;
  /** What it takes off this order. */
  DiscountAmount?: number;
  StartTime?: string;
  EndTime?: string;
  /** 1: usable on this order. */
  IsShow?: number;
}

/** What the server makes of the goods that are about to be ordered. */
export interface ConfirmData {
  TotalAmount?: number;
  DiscountAmount?: number;
  Payables?: number;
  PayableIntegral?: number;
  Quantity?: number;
  DeductionIntegral?: Amount;
  AccountIntegral?: Amount;
  DeductionTotal?: number;
  PayTypeId?: number;
  PayTypes?: { Id: number; TypeName: string }[];
  CouponIds?: Amount;
  CouponsCount?: number;
  Coupons?: OrderCoupon[];
  ProductIds?: string;
  /** Opaque; goes back with the order. */
  ProductInfo?: string;
  IsDelivery?: unknown;
  Freight?: number;
  Suppliers?: ConfirmSupplier[];
}

/** What ordinary and group orders say alike. */
export interface OrderTerms {
  IsDelivery: 0 | 1;
  PickPointId?: number;
  ConsigneeId: number;
  Consignee: Consignee;
  DeliveryId?: number;
  DeliveryTime?: string;
  PayTypeId: number;
  InvoiceId: number;
  /** XML, as the fee service writes it. */
  Invoice: string;
  BuyRemark?: string;
}

/** An order as it is submitted: the confirmation data with the buyer's choices. */
export interface OrderParam extends OrderTerms {
  Quantity: Amount;
  ProductIds: string;
  ProductInfo: string;
  Taxes: Amount;
  DiscountAmount: Amount;
  CouponIds: Amount;
  CouponDiscount: Amount;
  UseIntegral: Amount;
  DeductionTotal: Amount;
  Payables: Amount;
  Suppliers: ConfirmSupplier[];
  DiscountType?: '' | 'Rebate' | 'Mins';
  Rebate?: Amount;
  Minus?: Amount;
  /** XML of the site's own fields. */
  CustomizeFields?: string;
  /** Paths of the attachments. */
  VirtualImage?: string[];
}

/** A site's own order field. */
export interface CustomizeField {
  Id: number;
  FieldName: string;
  FieldType?: string;
  Express?: string;
  Placeholder?: string;
  IsRequired?: number;
  Value?: string;
  Items?: Record<string, string>;
  MaxCount?: number;
}

/** How the placement of an order ended. */
export interface OrderOutcome {
  /** 1 once it has ended. */
  IsBack?: number;
  Success?: number;
  /** A record after a placement, else the reason. */
  Content?: { Result?: number; Data?: string; Error?: string; OddNumber?: string } | string | null;
}

/** An order of the buyer, as far as it tells whether one has arrived. */
export interface NewestOrder {
  Id: number;
  OddNumber: string;
  PayTypeId: number;
  Payables: number;
  Status: number;
  PayStatus: number;
  /** The buyer's. */
  UserName?: string;
  /** Where it goes, without the region. */
  Address?: string;
  /** In base units. */
  Children?: { GoodsId: number; Quantity?: number }[];
}

export interface PhotoOrder {
  Id?: number;
  AddTime?: string;
  /** -1 refused, 1 accepted, else waiting. */
  Status?: number;
  OrderNumber?: string;
  Photos?: string;
  Remark?: string;
}

export const consigneeXml = (to: Consignee): XmlFields => ({
  Province: cdata(to.province),
  City: cdata(to.city),
  Area: cdata(to.area),
  Address: cdata(to.address),
  Name: cdata(to.name),
  Mobile: to.mobile,
});

/** What both kinds of order say about where the goods go. */
export const placeXml = ({ IsDelivery, PickPointId }: OrderTerms): XmlFields => ({
  IsDelivery,
  ...(Number(PickPointId) > 0 && { PickPointId }),
});
export const addressXml = ({ ConsigneeId }: OrderTerms): XmlFields => ({
  ...(user.area.areaId > 0 && { AreaId: user.area.areaId }),
  AddressId: ConsigneeId,
  AddressIds: ConsigneeId,
});
/** A day may also be chosen where no express company brings the goods. */
export const deliveryXml = ({ IsDelivery, DeliveryId, DeliveryTime }: OrderTerms): XmlFields =>
  Number(IsDelivery) === 1 || DeliveryTime ? { Delivery: { DeliveryId, DeliveryTime } } : {};

function headXml(order: OrderParam, isClerkOrder: boolean): XmlFields {
  return {
    Taxes: order.Taxes,
    Quantity: order.Quantity,
    ProductIds: cdata(order.ProductIds),
    ProductInfo: cdata(order.ProductInfo),
    ...placeXml(order),
    ...(flags.hasStorage && { MoveMode: 'DELIVERY' }),
    ...addressXml(order),
    AddressProvince: cdata(order.Consignee.province),
    PayTypeId: order.PayTypeId,
    PaymentId: 0,
    CouponDiscount: order.CouponDiscount,
    CouponIds: order.CouponIds,
    PayDiscount: 0,
    DiscountAmount: order.DiscountAmount,
    Payables: order.Payables,
    DeductionTotal: order.DeductionTotal,
    InvoiceType: order.InvoiceId,
    AccountDeductionIntegral: order.UseIntegral,
    BuyRemark: cdata(order.BuyRemark),
    BuyFile: (order.VirtualImage ?? []).join(','),
    ...(isClerkOrder && {
      DiscountType: order.DiscountType,
      Rebate: order.Rebate,
      Minus: order.Minus,
      IsSubOrder: 1,
    }),
  };
}

/** The order as the server takes it. Only supplier staff who order for a buyer may set a discount and gifts. */
export function packOrderInfo(order: OrderParam, isClerkOrder = false): string {
  const products = order.Suppliers.flatMap((supplier) => supplier.Products ?? []);
  const gifts = flags.hasStorage && isClerkOrder ? products.flatMap((product) => product.ProGifts ?? []) : [];
  const remarks = products.flatMap((product) => product.Goods ?? []).filter((goods) => goods.BuyRemark);
  const body: XmlFields = {
    Buy: headXml(order, isClerkOrder),
    Suppliers: {
      Supplier: order.Suppliers.map(({ SupplierId }) => ({
        SupplierId,
        BuyRemark: '',
        Coupon: { CouponId: order.CouponIds, CouponNumber: '', CouponPassword: '' },
      })),
    },
    ...(gifts.length > 0 && {
      ProductGifts: {
        ProductGift: gifts.map((gift) => ({
          ProductId: gift.ProductId,
          PriProductId: gift.PriProductId,
          GoodsId: gift.GoodsId,
          Quantity: gift.Quantity,
          BuyRemark: gift.BuyRemark,
          TagId: gift.TypeId ?? 0,
          TagName: gift.TypeName,
        })),
      },
    }),
    ...(remarks.length > 0 && {
      GoodsRemarks: { GoodsRemark: remarks.map(({ GoodsId, BuyRemark }) => ({ GoodsId, BuyRemark })) },
    }),
    Consignee: consigneeXml(order.Consignee),
    ...deliveryXml(order),
  };
  const own = order.CustomizeFields ? toXml({ CustomizeFields: new Markup(order.CustomizeFields) }) : '';
  return toXml({ root: new Markup(toXml(body) + order.Invoice + own) });
}

/** The goods text that came with a page, as the server wants it. */
export const goodsText = (productinfo: string): string => fromBase64(productinfo).replaceAll('\0', '');

const ordersOf =
  (buyerId: number) =>
  ({ pageIndex }: Paging, done: Done<ListPage<NewestOrder>>): void => {
    const buyer = { FKFlag: 1, FKId: buyerId, FromFKFlag: 1, FromFKId: buyerId };
    const fields = { PageIndex: pageIndex, PageSize: 10, ...buyer, Status: OrderGroup.all, SearchKeyword: '' };
    callPage('order.order.listbybuyers', fields, done, { version: '2.0' });
  };

/** Places orders: confirmation data, submission, its outcome; and the orders that are sent as photos. */
export const PlacingService = {
  initOrderConfirmData(storeId: number, productinfo: string, done: Done<ConfirmData>): void {
    const fields = {
      FKFlag: dns.proprietor,
      SupplierId: dns.proprietorId,
      ...siteFields(),
      StoreId: storeId || 0,
      Productinfo: goodsText(productinfo),
    };
    callRecord('order.trade.calc', fields, done);
  },

  getOrderCustomizefields: (done: Done<CustomizeField[]>): void =>
    callList('order.customizefields.get', { Token: userToken() }, done, { version: '3.1' }),

  /** Answers with the id under which `selectOrder` tells the outcome. */
  submitOrder(
    request: { worker?: boolean | number; buyer?: number; buyerId?: number; param: OrderParam },
    done: Done<string>,
  ): void {
    const worker = Number(request.worker) === 1;
    const byClerk = worker && isClerk();
    const fields = {
      Async: 1,
      order: packOrderInfo(request.param, worker && request.buyer === 2),
      StoreId: request.buyerId || 0,
      Token: userToken(),
      ManagerId: user.manager.ManagerId || 0,
      ClerkId: byClerk ? user.fkId : 0,
      IsClerk: byClerk ? 1 : 0,
      ...siteFields(),
    };
    callText('order.trade.submits', fields, done, WRITES);
  },

  selectOrder: (id: number | string, done: Done<OrderOutcome[]>): void =>
    callList('order.trade.selectorder', { Token: userToken(), FoundOrderId: id || 0 }, done),

  /** The buyer's last orders, the newest first. */
  getNewest: (buyerId: number, done: Done<NewestOrder[]>): void =>
    ordersOf(buyerId)(
      { pageIndex: 1 },
      reading(({ rows }) => rows, done),
    ),

  /** Those that are newer than the one with the id `last`: on a busy day they fill several pages. */
  getSince(buyerId: number, last: number, done: Done<NewestOrder[]>): void {
    const newer = ({ rows, total }: ListPage<NewestOrder>): ListPage<NewestOrder> => {
      const since = rows.filter(({ Id }) => Id > last);
      // The newest come first: once an older one is reached, no further page is needed.
      return { rows: since, total: since.length < rows.length ? 0 : total };
    };
    everyRow<NewestOrder>(
      (paging, told) => ordersOf(buyerId)(paging, reading(newer, told)),
      reading(({ rows }) => rows, done),
    );
  },

  submitCameraOrder(
    { photos, remark = '', orderId = 0 }: { photos: string[]; remark?: string; orderId?: number },
    done: Done<unknown>,
  ): void {
    const fields: Data = { Photos: photos.join(','), Remark: remark, Token: userToken(), UserId: user.fkId };
    if (orderId > 0) fields.Id = orderId;
    call('order.takephotos.save', fields, done);
  },

  pageCameraOrder: (
    { pageIndex = 1, pageSize = 20 }: { pageIndex?: number; pageSize?: number },
    done: Done<ListPage<PhotoOrder>>,
  ): void => callPage('order.takephotos.page', { PageIndex: pageIndex, PageSize: pageSize, Token: userToken() }, done),
};
