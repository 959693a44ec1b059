import type { Done } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { call, callList, callNumber } from '@/core/http/http';
import { addUp } from '@/core/utils/numbers';
import { cdata, Markup, toXml, type XmlFields } from '@/core/utils/xml';
import { managerToken, operator, siteFields, userToken } from '@/services/identity';
import type { PayType } from './order';

/** A line of the order that is being changed. */
export interface AdjustedLine {
  /** -1: taken out on the page. */
  status?: number;
  /** 0: added on the page. */
  orderItemId?: number;
  productId?: number;
  goodsId?: number;
  /** Price and count of the package unit. */
  auxPrice?: number;
  auxSalesIntegral?: number;
  auxQty: number;
  quantity?: number;
  auxUnit?: string;
  auxRate?: number;
  isGift?: number;
  giftTypeText?: string;
  buyRemark?: string;
  productName?: string;
  specValue?: string;
  defaultPic?: string;
  defaultUnit?: string;
  goodsCode?: string;
  barCode?: string;
  weight?: number;
}

interface AdjustedOrder {
  Id: number;
  PayStatus: number;
  Taxes?: number | string;
  Freight?: number | string;
  BuyRemark?: string;
}

export interface Adjustment {
  areaId?: number;
  payTypeId?: number;
  discountType?: '' | 'Rebate' | 'Mins';
  /** A rate up to 1, or an amount. */
  discountValue?: number | string;
  /** 0: the order's own address. */
  consigneeId?: number;
  /** The site's own fields as XML. */
  customizeFields?: string;
}

const isRemoved = ({ status }: AdjustedLine) => status === -1;

function lineXml(line: AdjustedLine): XmlFields {
  const { hasStorage } = flags;
  const gift = hasStorage ? line.giftTypeText : '';
  return {
    Id: line.orderItemId || 0,
    ProductId: line.productId || 0,
    GoodsId: line.goodsId || 0,
    SalesPrice: line.auxPrice || 0,
    // Goods without points have -1 of them here.
    SalesIntegral: Math.max(0, line.auxSalesIntegral || 0),
    Quantity: line.auxQty || 0,
    AuxUnit: line.auxUnit,
    AuxRate: line.auxRate || 0,
    IsGift: gift ? 1 : line.isGift || 0,
    BuyRemark: cdata(line.buyRemark),
    ...((!line.orderItemId || hasStorage) && {
      GoodsName: cdata(line.productName),
      SpecValue: cdata(line.specValue),
      DefaultPic: cdata(line.defaultPic),
      Unit: cdata(line.defaultUnit),
      DefaultUnit: cdata(line.auxUnit),
      GoodsCode: cdata(line.goodsCode),
      BarCode: cdata(line.barCode),
      Weight: cdata(line.weight),
    }),
    ...(hasStorage && { GiftType: gift, GiftGoodId: gift ? line.goodsId : 0 }),
  };
}

/** Why the lines can't be saved; those taken out stay with a count of 0. */
function countLines(lines: readonly AdjustedLine[]): string {
  for (const line of lines) {
    if (isRemoved(line)) Object.assign(line, { auxQty: 0, quantity: 0 });
    else if (!line.auxQty) return '请输入修改数量';
  }
  return lines.some((line) => line.auxQty > 0) ? '' : '请先添加商品';
}

/** Changes an order that has not been shipped. */
export const adjusting = {
  getPaytypeList(of: { supplierId: number; storeId: number }, done: Done<PayType[]>): void {
    const party = { fkId: dns.proprietorId, fkFlag: dns.proprietor };
    const trade = { SupplierId: of.supplierId, StoreId: of.storeId };
    callList('payment.paytype.lists', { ...party, ...siteFields(), ...trade, Token: managerToken() }, done);
  },

  /** What the freight would be now; lines taken out and gifts add nothing to it. */
  calculateFreight(
    of: { orderId: number; consigneeId?: number; deliveryId?: number; totalAmount?: number | string },
    lines: readonly AdjustedLine[],
    done: Done<number>,
  ): void {
    const counted = lines.filter((line) => !isRemoved(line) && line.isGift !== 1);
    const sum = (value: (line: AdjustedLine) => number) => addUp(counted, value);
    const fields = {
      OrderId: of.orderId || 0,
      AddressId: of.consigneeId || 0,
      DeliveryId: of.deliveryId || 0,
      Weight: sum((line) => line.weight || 0),
      BuyCount: sum((line) => line.auxQty * (line.auxRate || 1)),
      TotalAmount: of.totalAmount || 0,
      FreightAmount: of.totalAmount || 0,
    };
    callNumber('order.freight.reload', fields, done);
  },

  /** The changed order as the server takes it, or (`msg`) what it lacks. The lines of a paid order stay as they are. */
  getUpdateOrderXml(
    lines: readonly AdjustedLine[],
    order: AdjustedOrder,
    change: Adjustment,
  ): { status: boolean; msg: string; xml: string } {
    const isOpen = order.PayStatus === 0;
    const msg = Number(change.payTypeId) ? (isOpen ? countLines(lines) : '') : '请选择支付方式';
    if (msg) return { status: false, msg, xml: '' };
    const AdjustOrder = {
      OrderId: order.Id || 0,
      DiscountType: change.discountType || 0,
      OrderWholeDiscount: change.discountValue || 0,
      Taxes: order.Taxes || 0,
      Freight: order.Freight || 0,
      AreaId: change.areaId || 0,
      PayTypeId: change.payTypeId,
      ConsigneeId: change.consigneeId || 0,
      BuyRemark: cdata(order.BuyRemark),
      OrderItems: isOpen ? { OrderItem: lines.map(lineXml) } : '',
      ...(change.customizeFields && { CustomizeFields: new Markup(change.customizeFields) }),
    };
    return { status: true, msg: '', xml: toXml({ AdjustOrder }) };
  },

  updateOrder(lines: readonly AdjustedLine[], order: AdjustedOrder, change: Adjustment, done: Done<unknown>): void {
    const { status, msg, xml } = adjusting.getUpdateOrderXml(lines, order, change);
    if (!status) return done(false, msg);
    const party = { FKId: dns.proprietorId, FKFlag: dns.proprietor };
    const fields = { ...party, ...siteFields(), ...operator(), Token: userToken(), AdjustOrder: xml };
    call('order.trade.adjustorder', fields, done);
  },
};
