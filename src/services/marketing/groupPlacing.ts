import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { callRecord, WRITES } from '@/core/http/http';
import { cdata, Markup, toXml, type XmlFields } from '@/core/utils/xml';
import { siteFields, userToken } from '@/services/identity';
import { addressXml, consigneeXml, deliveryXml, goodsText, type OrderTerms, placeXml } from '@/services/orders/placing';
import type { GroupOrderGoods } from './groupBuyOrder';

export interface GroupGoods extends GroupOrderGoods {
  /** The goods' item in the activity. */
  Id: number;
  ProductId: number;
}

/** What the server makes of goods that are about to be bought in an activity. */
export interface GroupConfirmData {
  Goods?: GroupGoods[];
  GroupType?: number;
  GroupId?: number;
  GroupItemId?: number;
  ProductId?: number;
  TotalAmount?: number;
  TotalWeight?: number;
  TotalOrderAmount?: number;
  TotalQuantity?: number;
  TotalEarnest?: number;
  TotalRetainage?: number;
  Result?: unknown;
  SettleType?: number;
  SupplierId?: number;
  SupplierName?: string;
  Freight?: number;
  IsFreeFreight?: number | string;
}

export interface GroupOrderParam extends OrderTerms {
  /** 1 group buying, 2 presale. */
  Flag: number;
  GroupId: number;
  GroupItemId: number;
  ProductId: number;
  /** The deposit. */
  Earnest?: number;
  TotalAmount: number;
  TotalOrderAmount: number;
  Taxes: number;
  Freight: number;
  FreeFreight: boolean;
  TotalWeight: number;
  Supplier: {
    SupplierId: number;
    SettleType?: number;
    SupplierName?: string;
    Freight?: number;
    IsFreeFreight?: boolean;
  };
  Goods: GroupGoods[];
  PaymentId?: number;
  InvoiceType: number;
}

/** A group order is placed at once: "OK" comes with the pay text, "Limit" and others with a reason. */
export interface GroupOutcome {
  Result?: string;
  Content?: string;
}

export function packGroupOrderInfo(order: GroupOrderParam): string {
  const { Supplier } = order;
  const body: XmlFields = {
    Flag: order.Flag,
    GroupId: order.GroupId,
    GroupItemId: order.GroupItemId,
    ProductId: order.ProductId,
    Earnest: Number(order.Earnest) > 0 ? Number(order.Earnest) : order.TotalOrderAmount,
    ...placeXml(order),
    ...addressXml(order),
    AddressProvince: order.Consignee.province,
    PayTypeId: order.PayTypeId,
    PaymentId: order.PaymentId,
    InvoiceId: order.InvoiceId,
    InvoiceType: order.InvoiceType,
    // The chosen company travels in `Delivery`.
    DeliveryId: 0,
    DeliveryName: 0,
    LogisticsCost: 0,
    Weight: order.TotalWeight,
    SellerFKId: Supplier.SupplierId,
    SupplierId: Supplier.SupplierId,
    SettleType: Supplier.SettleType,
    FreeFreight: order.FreeFreight,
    Freight: order.Freight,
    Taxes: order.Taxes,
    ProductAmount: order.TotalAmount,
    Payables: order.TotalOrderAmount,
    Remark: cdata(order.BuyRemark),
    Goods: {
      Good: order.Goods.map((goods) => ({
        GroupItemId: goods.Id,
        ProductId: goods.ProductId,
        GoodsId: goods.GoodsId,
        Quantity: goods.Quantity,
        Earnest: goods.Earnest,
        GroupPrice: goods.GroupPrice,
        BuyRemark: cdata(goods.BuyRemark),
      })),
    },
    Consignee: consigneeXml(order.Consignee),
    ...deliveryXml(order),
  };
  return toXml({ root: new Markup(toXml(body) + order.Invoice) });
}

/** Orders of group buying and presale, which go past the cart. */
export const GroupPlacingService = {
  initGroupOrderConfirmData(productinfo: string, done: Done<GroupConfirmData>): void {
    const fields = { ...siteFields(), UserId: user.fkId, FKWay: dns.fkWay, ProductInfo: goodsText(productinfo) };
    callRecord('order.groupbuy.getorderinfo', fields, done);
  },

  submitGroupOrder(order: GroupOrderParam, done: Done<GroupOutcome>): void {
    const fields = { OrderInfo: packGroupOrderInfo(order), Token: userToken(), FKWay: dns.fkWay, ...siteFields() };
    callRecord('order.groupbuy.submits', fields, done, WRITES);
  },
};
