import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { feedback } from '@/core/feedback';
import { callRecord, callReply, WRITES } from '@/core/http/http';
import { toBase64 } from '@/core/utils/text';
import { cdata, Markup, toXml, type XmlFields } from '@/core/utils/xml';
import { exact } from '@/services/cart/fee';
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

interface GroupBuyGoods {
  fkId: number;
  productId: number;
  goodsId: number;
  groupItemId?: number;
  salesPrice?: number;
  defaultUnit?: string;
  translated?: number;
  cartCount: number;
}

/** Orders of group buying and presale, which go past the cart. */
export const GroupOrder = {
  packGroupOrderInfo,

  initGroupOrderConfirmData(productinfo: string, done: Done<GroupConfirmData>): void {
    const fields = { ...siteFields(), UserId: user.fkId, FKWay: dns.fkWay, ProductInfo: goodsText(productinfo) };
    callRecord('order.groupbuy.getorderinfo', fields, done);
  },

  /** The order's amount, and what of it is left to pay after the deposit. */
  calGroupPayables(of: { ProductAmount?: number; Freight?: number; Taxes?: number; TotalEarnest?: number }): {
    payables: number;
    retainage: number;
  } {
    const [goods, freight, taxes, earnest] = [of.ProductAmount, of.Freight, of.Taxes, of.TotalEarnest].map(
      (amount) => Number(amount) || 0,
    );
    const payables = exact(goods + freight + taxes);
    return { payables, retainage: exact(payables - earnest) };
  },

  submitGroupOrder(order: GroupOrderParam, done: Done<GroupOutcome>): void {
    const fields = { OrderInfo: packGroupOrderInfo(order), Token: userToken(), FKWay: dns.fkWay, ...siteFields() };
    callRecord('order.groupbuy.submits', fields, done, WRITES);
  },

  /** Whether the buyer may take part; says why not. */
  groupCanbuy(of: { SellerFKId: number; GroupId: number; GoodsInfo: string }, done: (may: boolean) => void): void {
    const fields = { ...siteFields(), FKWay: dns.fkWay, BuyerFKId: user.fkId, ...of };
    callReply('market.groupbuy.canbuy', fields, ({ Success, Content, Message }) => {
      const may = Success && Content === '';
      const reason = Content ? String(Content) : Message;
      if (!may && reason) feedback.message(reason);
      done(may);
    });
  },

  /** The goods that were counted, as the text that opens the confirmation of a group order; empty without any. */
  buyNowToGroup(
    flag: number,
    groupType: number,
    goods: GroupBuyGoods[],
    group: { groupId: number; fkId: number },
  ): string {
    const chosen = goods.filter((one) => one.cartCount > 0);
    if (!chosen.length) return '';
    const pieces = (one: GroupBuyGoods) => one.cartCount * (one.translated || 1);
    const item = flag === 1 && groupType === 2;
    const root = {
      GroupId: group.groupId,
      GoodsIds: chosen.map((one) => one.goodsId).join(','),
      SupplierId: group.fkId,
      GroupType: groupType,
      Flag: flag,
      TotalQuantity: exact(chosen.reduce((sum, one) => sum + pieces(one), 0)),
      ...(item && { GroupItemId: chosen[0].groupItemId }),
      Goods: {
        Good: chosen.map((one) => ({
          FlagId: flag === 1 ? 1 : 2,
          SupplierId: one.fkId,
          GroupId: group.groupId,
          ProductId: one.productId,
          GoodsId: one.goodsId,
          Price: one.salesPrice,
          Quantity: pieces(one),
          AuxUnit: one.defaultUnit,
          AuxRate: one.translated,
          AuxQty: one.cartCount,
        })),
      },
    };
    return toBase64(toXml({ root }));
  },
};
