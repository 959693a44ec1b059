import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods, freightOf } from '../cart/quote.ts';
import { cents, clean } from '../money.ts';
import { movePoints } from '../payment/points.ts';
import type { Xml } from '../xml.ts';
import { byId, staffOf } from './finding.ts';
import { note } from './log.ts';
import { type Order, type OrderItem, orderItem, PAY_NAMES, spreadDiscount, sumsOf, unitPrice } from './order.ts';
import { firstStatus, ownFields, settlePaid } from './orderBook.ts';

const amount = (xml: Xml, name: string) => Number(xml.get(name)) || 0;

/** A line as staff have changed it, or a new one. */
function readLine(call: Call, order: Order, xml: Xml, at: number): OrderItem {
  const known = order.Children.find((one) => one.Id === amount(xml, 'Id'));
  const { product, goods } = findGoods(call.state, amount(xml, 'GoodsId')) ?? refuse('商品不存在');
  const free = Math.max(...order.Children.map((one) => one.Id)) + 1 + at;
  const base = known ?? orderItem(free, order.Id, product, goods, 0);
  const [AuxPrice, AuxQty] = [amount(xml, 'SalesPrice'), amount(xml, 'Quantity')];
  const AuxSalesIntegral = amount(xml, 'SalesIntegral');
  const AuxRate = amount(xml, 'AuxRate') || 1;
  const [giftType] = xml.all('GiftType');
  if (AuxPrice < 0 || AuxQty < 0 || AuxSalesIntegral < 0) refuse('商品数量或价格不正确');
  return {
    ...base,
    AuxPrice,
    AuxQty,
    AuxRate,
    AuxUnit: xml.get('AuxUnit'),
    Price: unitPrice(AuxPrice, AuxRate),
    Quantity: AuxQty * AuxRate,
    AuxSalesIntegral,
    IsGift: amount(xml, 'IsGift') ? 1 : 0,
    ...(giftType && { GiftTypeText: giftType.text }),
    BuyRemark: xml.get('BuyRemark'),
  };
}

/** What the lines cost now: the discounts that they carry stay, and the whole order may get another. */
function price(order: Order, change: Xml): void {
  const { ProductAmount, held, open } = sumsOf(order.Children);
  const value = amount(change, 'OrderWholeDiscount');
  const kind = change.get('DiscountType');
  const agreed = kind === 'Rebate' && value > 0 ? open * (1 - value) : kind === 'Mins' ? Math.min(value, open) : 0;
  const OrderDiscount = cents(held + agreed);
  spreadDiscount(order.Children, agreed);
  const [Taxes, Freight] = [cents(amount(change, 'Taxes')), cents(amount(change, 'Freight'))];
  Object.assign(order, {
    ProductAmount,
    OrderDiscount,
    CouponDiscount: 0,
    Taxes,
    Freight,
    Payables: cents(ProductAmount - OrderDiscount + Taxes + Freight),
    ProductNum: order.Children.reduce((sum, one) => sum + one.AuxQty, 0),
    Weight: cents(order.Children.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
  });
}

/** Changes an order that has not been shipped: its goods as long as nothing was paid, and who gets it. */
function adjust(call: Call): void {
  staffOf(call);
  const [change] = call.xml('AdjustOrder').all('AdjustOrder');
  if (!change) return refuse('订单内容不正确');
  const order = byId(call, amount(change, 'OrderId'));
  if (order.Status < 0 || order.Status > 5) refuse('订单当前状态不能修改');
  const rows = change.all('OrderItems')[0]?.all('OrderItem') ?? [];
  if (order.PayStatus !== 0 && rows.length) refuse('订单已付款，不能再修改商品和金额');
  if (order.PayStatus === 0) {
    const lines = rows.map((xml, at) => readLine(call, order, xml, at)).filter((one) => one.Quantity > 0);
    if (!lines.length) refuse('请先添加商品');
    const wanted = new Map<number, number>();
    const count = (item: OrderItem, sign: 1 | -1) =>
      wanted.set(item.GoodsId, (wanted.get(item.GoodsId) ?? 0) + sign * item.Quantity);
    for (const one of lines) count(one, 1);
    for (const one of order.Children) count(one, -1);
    const moves = [...wanted].map(([id, more]) => ({ more, ...(findGoods(call.state, id) ?? refuse('商品不存在')) }));
    const short = moves.find(({ more, product, goods }) => more > 0 && !product.ZeroStockBuy && goods.Stock < more);
    if (short) refuse(`${short.product.ProductName}库存不足`);
    const points = lines.reduce((sum, one) => sum + one.AuxSalesIntegral * one.AuxQty, 0);
    if (points !== order.PayableIntegral) {
      const Description = `订单${order.OddNumber}修改，积分变动`;
      movePoints(call, order.StoreId, { Action: '订单修改', Description, Integral: order.PayableIntegral - points });
      order.PayableIntegral = points;
    }
    for (const { goods, more } of moves) goods.Stock = clean(goods.Stock - more);
    order.Children = lines;
    price(order, change);
  }
  const PayTypeId = amount(change, 'PayTypeId') || order.PayTypeId;
  if (PayTypeId !== order.PayTypeId && order.PayStatus === 0) {
    const Status = order.Status && firstStatus(PayTypeId, order.Payables, false);
    Object.assign(order, { PayTypeId, PayName: PAY_NAMES[PayTypeId], Status });
  }
  settlePaid(order);
  const to = call.state.addresses.find((one) => one.Id === amount(change, 'ConsigneeId'));
  if (to) {
    const { Name: RealName, Mobile, Province, City, Area, Address } = to;
    Object.assign(order, { RealName, Mobile, Province, City, Area, Address });
  }
  order.BuyRemark = change.get('BuyRemark');
  const [own] = change.all('CustomizeFields');
  if (own) order.CustomizeFields = ownFields(own);
  note(call, order, '修改订单');
}

export const operations: Operations = {
  'order.trade.adjustorder': adjust,
  'order.freight.reload': (call) => {
    const order = byId(call);
    return order.IsDelivery ? freightOf(order.StoreId, call.number('TotalAmount')) : 0;
  },
};
