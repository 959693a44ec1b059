import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { callRecord, callReply, WRITES } from '@/core/http/http';
import { toBase64 } from '@/core/utils/text';
import { cdata, toXml } from '@/core/utils/xml';
import { siteFields, userToken } from '@/services/identity';
import { refusalText } from '@/services/refusals';

interface Courier {
  Id: number;
  Name: string;
}

/** A line that is to be shipped, as the server has it; `toItemModel('staffGoods', line)` makes a model of it. */
export interface LineToSend {
  /** Of an assignment, its own line. */
  Id: number;
  OrderItemId: number;
  ProductId: number;
  GoodsId: number;
  /** In base units, as all that follow. */
  Quantity: number;
  SippingQuantity: number;
  Stock?: number;
  AuxRate?: number;
  AuxUnit?: string;
  Unit?: string;
  DeliveryId?: number;
  DepotId?: number;
  Stocks?: { GoodsId?: number; DepotId: number; Stock?: number }[];
}

/** What is left to ship of an order, with the stock of the chosen depot. */
export interface GoodsToSend {
  Order?: { Id: number }[];
  Data?: LineToSend[];
  IsOpenBatchNumber?: number;
  depots?: { Id: number; depotName: string; checked: 0 | 1 }[];
  logistics?: Courier[];
}

export interface AssignmentToSend {
  OrderId: number;
  OddNumber?: string;
  ConsigneeName?: string;
  Mobile?: string;
  Province?: string;
  City?: string;
  Area?: string;
  Address?: string;
  /** Above 0: a vendor sends the goods from its own depot. */
  VendorId?: number;
  DepotId?: number;
  DepotName?: string;
  Items?: LineToSend[];
  Depots?: { Id: number; Name: string }[];
  Logistics?: Courier[];
}

export interface Shipment {
  orderId: number;
  /** 0: the order itself, not one of its assignments. */
  assignId?: number;
  depotId?: number;
  /** Nothing is left to ship afterwards. */
  isFull: boolean;
  logisticsId?: number;
  logisticsName?: string;
  logisticsNumber?: string;
  /** Picture paths joined by ",". */
  voucher?: string;
}

export interface ShippedGoods {
  /** How much of it goes now, in base units. */
  _quantity: number;
  /** The line itself: of an assignment, its own one. */
  Id?: number;
  orderItemId?: number;
  productId?: number;
  goodsId?: number;
  productName?: string;
  specValue?: string;
  price?: number;
  barCode?: string;
  /** Of an assignment, where a line has a depot of its own. */
  depotId?: number;
}

/** Why goods can't leave a depot, by the content of the refusal. */
export const SHORTAGES: Record<string, string> = {
  '-201': '当前有货品库存不足.',
  '-202': '有货品的数量与批次数量不一致',
  '-203': '订单尚未付款，不能进行发货.',
  '-100': '当前有货品批次数量超过了发货数量.',
};

const V2 = { version: '2.0' };

/** Ships the goods of an order, in as many parts as it takes. */
export const shipping = {
  /** `depotId`: -1 lets the server choose. */
  getSendGoods(of: { oddNumber: string; depotId?: number }, done: Done<GoodsToSend>): void {
    const party = { FKId: user.fkId, FKFlag: user.fkFlag };
    const order = { OddNumber: toBase64(of.oddNumber), DepotId: of.depotId ?? -1 };
    callRecord('order.sendgoods.get', { ...party, ...order, Token: userToken(), ...siteFields() }, done, V2);
  },

  getOrderAssignDetail: (assignId: number, done: Done<AssignmentToSend>): void =>
    callRecord('order.assign.waitingsendgoodsdetail', { AssignId: assignId, Token: userToken() }, done),

  /** The goods that go, as elements; `status` tells whether there are any. */
  getSendGoodsXml(shipment: Shipment, goods: readonly ShippedGoods[]): { status: boolean; goodsXml: string } {
    const Good = goods
      .filter((one) => one._quantity > 0)
      .map((one) => ({
        OrderId: shipment.orderId || 0,
        OrderItemId: one.orderItemId || 0,
        ProductId: one.productId || 0,
        GoodsId: one.goodsId || 0,
        Name: cdata(one.productName),
        Quantity: one._quantity,
        Price: one.price || 0,
        BarCode: one.barCode,
        SpecValue: cdata(one.specValue),
        AssignItemId: one.Id || 0,
        DepotId: one.depotId || shipment.depotId || 0,
      }));
    return { status: Good.length > 0, goodsXml: toXml({ Good }) };
  },

  submitSendGoods(shipment: Shipment, goods: readonly ShippedGoods[], done: Done<unknown>): void {
    const { status, goodsXml } = shipping.getSendGoodsXml(shipment, goods);
    if (!status) return done(false, '发货数量不能为0');
    const fields = {
      FKId: user.fkId,
      FKFlag: user.fkFlag,
      DepotId: Math.max(0, shipment.depotId ?? 0),
      OrderId: shipment.orderId,
      AssignId: shipment.assignId || 0,
      IsFull: shipment.isFull,
      LogisticsId: shipment.logisticsId || 0,
      LogisticsName: cdata(shipment.logisticsName).text,
      LogisticsOdd: cdata(shipment.logisticsNumber).text,
      Voucher: shipment.voucher || '',
      Token: userToken(),
      FKName: user.role.Name || '',
      Goods: goodsXml,
    };
    const refused = (reason: unknown) => (message: string) => `发货失败,${SHORTAGES[String(reason)] ?? message}`;
    callReply(
      'order.goods.send',
      fields,
      (reply) => (reply.Success ? done(true, reply.Content) : done(false, refusalText(reply, refused(reply.Content)))),
      { ...V2, ...WRITES },
    );
  },
};
