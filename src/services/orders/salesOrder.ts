import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { call, callList, callOptional } from '@/core/http/http';
import { cdata, Markup, toXml } from '@/core/utils/xml';
import { operator, userToken } from '@/services/identity';

const V3 = { version: '3.0' };

/** A delivery time that the depot offers for an order. */
export interface AgingProduct {
  agingProduct?: string;
  agingProductName?: string;
  /** 1: can be chosen. */
  IsQy?: number;
  orderStartTime?: string;
  orderEndTime?: string;
}

/** Where an order goes; the codes are those of the region tree. */
export interface DeliveryPlace {
  provinceCode?: number | string;
  province?: string;
  cityCode?: number | string;
  city?: string;
  areaCode?: number | string;
  area?: string;
}

/** A goods of an order that staff write for a customer. */
export interface SalesOrderLine {
  productName: string;
  sellerId?: number;
  productId: number;
  goodsId: number;
  specValue?: string;
  /** In the chosen unit, which holds `auxRate` base units. */
  auxQty: number;
  auxUnit?: string;
  auxRate?: number;
  /** In base units. */
  quantity: number;
  /** Of the chosen unit; a gift costs nothing. */
  auxPrice: number;
  buyRemark?: string;
  /** Marks a gift. */
  giftTypeText?: string;
}

export interface SalesOrderRequest {
  storeId: number;
  /** To whom the order is credited; -1 nobody. */
  clerkId: number;
  clerkName: string;
  depotId: number;
  payTypeId: number;
  taxes: number;
  freight: number;
  /** 1: the customer pays no freight. */
  isFreight: 0 | 1;
  totalAmount: number;
  /** Taken off the order. */
  discount: number;
  payables: number;
  predictFreight?: number;
  /** 0 none, 1 ordinary, 2 value-added tax; `invoice` is the element itself. */
  invoiceType: 0 | 1 | 2;
  invoice: string;
  moveMode: 'DELIVERY' | 'ZT';
  /** What the carrier collects. */
  collectionMoney: number;
  consignee: string;
  mobile: string;
  province: string;
  city: string;
  area: string;
  address: string;
  prescriptionCode?: string;
  prescriptionName?: string;
  remark?: string;
  goodslist: readonly SalesOrderLine[];
}

const placeFields = (place: DeliveryPlace) => ({
  ProvinceId: place.provinceCode || '',
  Province: place.province || '',
  CityId: place.cityCode || '',
  City: place.city || '',
  AreaId: place.areaCode || '',
  Area: place.area || '',
});

const idsOf = (line: SalesOrderLine) => ({
  SupplierId: line.sellerId || user.fkId,
  ProductId: line.productId || 0,
  GoodsId: line.goodsId || 0,
});

function toGoods(line: SalesOrderLine, depotId: number) {
  const { SupplierId, ProductId, GoodsId } = idsOf(line);
  const { giftTypeText = '' } = line;
  return {
    DepotId: depotId || 0,
    SupplierId,
    BuyTypeId: 0,
    BuyType: 'Cart',
    ProductId,
    GoodsId,
    SpecValue: line.specValue,
    Quantity: line.quantity || 0,
    AuxQty: line.auxQty,
    AuxUnit: line.auxUnit,
    AuxRate: line.auxRate || 1,
    Price: line.auxPrice || 0,
    QuotaDiscount: 0,
    BuyRemark: line.buyRemark,
    IsGift: giftTypeText ? 1 : 0,
    GiftType: giftTypeText,
    GiftGoodId: giftTypeText ? GoodsId : 0,
    UnitTxt: '',
  };
}

function toDocument(order: SalesOrderRequest): string {
  const { storeId, prescriptionCode = '' } = order;
  const ProductInfo = toXml({ Goods: order.goodslist.map((line) => toGoods(line, order.depotId)) });
  const { OperatorId, OperatorName } = operator();
  const Buy = {
    ClerkId: order.clerkId,
    ClerkName: order.clerkName,
    PayTypeId: order.payTypeId,
    IsDraft: 0,
    ManualFKFlag: 2,
    CustomerId: storeId,
    Taxes: order.taxes,
    TaxAmount: order.taxes,
    TotalAmount: order.totalAmount,
    OrderDiscount: 0,
    IsSendGoods: 0,
    IsFreight: order.isFreight,
    Freight: order.freight,
    Payables: order.payables,
    InvoiceType: order.invoiceType,
    Remark: cdata(order.remark),
    ProductInfo: cdata(ProductInfo),
    DiscountType: 'mins',
    Minus: order.discount,
    MoveMode: order.moveMode,
    IsOpenPrescription: prescriptionCode !== '',
    Prescription: order.prescriptionName,
    PrescriptionCode: prescriptionCode,
    PredictFreight: order.predictFreight || 0,
  };
  const Consignee = {
    Name: cdata(order.consignee),
    Mobile: order.mobile,
    Province: cdata(order.province),
    City: cdata(order.city),
    Area: cdata(order.area),
    Address: cdata(order.address),
    CollectionMoney: order.collectionMoney,
  };
  const head = {
    action: 'submit.order',
    OrderId: 0,
    CustomerId: storeId || 0,
    DepotId: order.depotId || 0,
    IsSendGoods: 0,
    OperatorFlag: user.fkFlag || 2,
    OperatorId,
    OperatorName: cdata(OperatorName),
  };
  return toXml({ root: new Markup(toXml({ ...head, Buy }) + order.invoice + toXml({ Consignee })) });
}

/** Orders that staff write for a customer, and the delivery times that a depot offers. */
export const salesOrders = {
  saveSalesOrder(order: SalesOrderRequest, done: Done<unknown>): void {
    const open = order.goodslist.find((line) => !(line.auxQty > 0));
    if (open) return done(false, `请为${open.productName}录入数量`);
    call('supplier.submit.order', { Order: toDocument(order), Token: userToken() }, done, V3);
  },

  /** The delivery times for a place. */
  getPrescription: (place: DeliveryPlace, done: Done<AgingProduct[]>): void =>
    callList('supplier.getprescription', { SupplierId: user.fkId, ...placeFields(place) }, done, V3),

  /** What the freight of some goods would be with one of these times. */
  getPredictFreight(
    query: DeliveryPlace & {
      goodslist: readonly SalesOrderLine[];
      orderType?: string;
      prescriptionCode?: string;
    },
    done: Done<number>,
  ): void {
    const { goodslist, orderType = '', prescriptionCode = '' } = query;
    const Goods = goodslist.map((line) => ({ ...idsOf(line), Quantity: line.quantity || 0 }));
    const order = { BCType: 'B2B', UpperOrderType: orderType, DeliveryType: '是', SupplierId: user.fkId };
    const fields = { ...order, CustomerAgingCode: prescriptionCode, Products: toXml({ Goods }), ...placeFields(query) };
    callOptional(
      'supplier.getpredictfreight',
      fields,
      reading((found: { tatolmoney?: number } | null) => Number(found?.tatolmoney) || 0, done),
      V3,
    );
  },

  /** The same for an order that stands already. */
  getPrescriptionByOrderId: (orderId: number, done: Done<AgingProduct[]>): void =>
    callList('supplier.getprescriptionbyorderid', { SupplierId: user.fkId, OrderId: orderId }, done, V3),

  getPredictFreightByOrderId: (orderId: number, code: string, done: Done<{ tatolmoney?: number } | null>): void =>
    callOptional(
      'supplier.getpredictfreightbyorderid',
      { SupplierId: user.fkId, OrderId: orderId, CustomerAgingCode: code },
      done,
      V3,
    ),
};
