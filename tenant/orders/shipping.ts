import { type Call, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { earnPoints } from '../payment/points.ts';
import { fileDocument } from '../stock/documents.ts';
import { depotOf, stockIn } from '../stock/stock.ts';
import { type Dispatch, LOGISTICS, type Order, type OrderItem, sumsOf } from './order.ts';

/** What of a line has still to be shipped. */
export const leftOf = (item: OrderItem): number => item.Quantity - item.SippingQuantity - item.StoppedQuantity;

export const underWay = (order: Order): Dispatch[] => order.Dispatchs.filter((one) => !one.Status);

/** An order is done once everything has been shipped and received. */
export function finish(call: Call, order: Order): void {
  if (order.Children.some((one) => leftOf(one) > 0)) return;
  if (underWay(order).length) order.Status = 6;
  else {
    Object.assign(order, { Status: 7, CancelStatus: 2 });
    earnPoints(call, order);
  }
}

/** Receives what is under way. -12: nothing is. */
export function receive(call: Call, order: Order, dispatches: Dispatch[]): number {
  if (!dispatches.length) return -12;
  const Receiver = call.account?.flag === 1 ? '' : call.text('OperatorName');
  for (const one of dispatches) Object.assign(one, { Status: 1, UpTime: stamp(new Date()), Receiver });
  finish(call, order);
  return 1;
}

/** What of a line has reached the buyer. */
export const receivedOf = (order: Order, itemId: number): number =>
  order.Dispatchs.filter((one) => one.Status === 1)
    .flatMap((one) => one.Items)
    .reduce((sum, one) => sum + (one.OrderItemId === itemId ? (one.AfterQuantity ?? one.Quantity) : 0), 0);

/** What an unpaid order costs after its quantities have changed. */
export function recost(order: Order): void {
  const before = order.ProductAmount;
  const { ProductAmount, held } = sumsOf(order.Children);
  const Taxes = before ? cents((order.Taxes * ProductAmount) / before) : 0;
  Object.assign(order, {
    ...{ ProductAmount, Taxes, CouponDiscount: 0, OrderDiscount: held },
    Payables: cents(ProductAmount - held + order.Freight + Taxes),
    ProductNum: order.Children.reduce((sum, one) => sum + one.AuxQty, 0),
    Weight: cents(order.Children.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
  });
}

/** The buyer got more or less than was sent: an unpaid order costs what was handed over, the rest is in stock again. */
export function hand(call: Call, order: Order, dispatch: Dispatch, given: (id: number) => number | undefined): void {
  for (const row of dispatch.Items) {
    const quantity = given(row.OrderItemId);
    const item = order.Children.find((one) => one.Id === row.OrderItemId);
    if (quantity === undefined || !item) continue;
    row.AfterQuantity = quantity;
    if (order.PayStatus !== 0) continue;
    const more = quantity - row.Quantity;
    row.Quantity = quantity;
    item.Quantity += more;
    item.SippingQuantity += more;
    item.AuxQty = item.Quantity / item.AuxRate;
    const found = findGoods(call.state, item.GoodsId);
    if (found) found.goods.Stock -= more;
  }
  if (order.PayStatus === 0) recost(order);
}

interface Sent {
  item: OrderItem;
  quantity: number;
  depotId: number;
}

/** Ships goods of an order, in as many parts as it takes. What it refuses leaves everything as it was. */
export function ship(call: Call, order: Order, sent: Sent[], parcel: Partial<Dispatch>): Dispatch {
  if (![4, 5, 10].includes(order.Status)) refuse('订单当前状态不能发货');
  if (order.CancelStatus === 0) refuse('客户正在申请取消此订单');
  if (order.PayStatus !== 1 && ![1, 5].includes(order.PayTypeId)) refuse('', '', -203);
  if (!sent.length) refuse('发货数量不能为0');
  for (const { item, quantity, depotId } of sent) {
    if (!(quantity > 0) || quantity > leftOf(item)) refuse(`${item.ProductName}的发货数量不正确`);
    const { goods } = findGoods(call.state, item.GoodsId) ?? refuse(`${item.ProductName}不存在`);
    // A gift may be of the same goods as what is bought.
    const same = sent.filter((one) => one.item.GoodsId === item.GoodsId && one.depotId === depotId);
    if (stockIn(goods, depotId) < same.reduce((sum, one) => sum + one.quantity, 0)) refuse('', '', -201);
  }
  for (const DepotId of new Set(sent.map((one) => one.depotId))) {
    const Items = sent.filter((one) => one.depotId === DepotId);
    const header = { IsOut: 1, Mode: 6, DepotId, Operator: call.account?.name ?? '' } as const;
    fileDocument(
      call,
      { ...header, Remark: `订单${order.OddNumber}` },
      Items.map(({ item, quantity }) => ({ GoodsId: item.GoodsId, Quantity: quantity })),
    );
  }
  for (const { item, quantity } of sent) item.SippingQuantity += quantity;
  const count = order.Dispatchs.length + 1;
  const dispatch: Dispatch = {
    Id: order.Id * 10 + count,
    OddNumber: `FH${order.Id}${count}`,
    Status: 0,
    LogisticsName: '',
    LogisticsOdd: '',
    DeliveryTime: stamp(new Date()),
    UpTime: '',
    Voucher: '',
    DepotId: sent[0]?.depotId ?? 1,
    ...parcel,
    Items: sent.map(({ item, quantity }) => ({ OrderItemId: item.Id, Quantity: quantity })),
  };
  order.Dispatchs.push(dispatch);
  Object.assign(order, { Status: 10, CancelStatus: 2 });
  finish(call, order);
  return dispatch;
}

/** The part of an order that one depot sends. */
export interface Assignment {
  Id: number;
  OddNumber: string;
  DepotId: number;
  Status: number;
  items: OrderItem[];
  dispatches: Dispatch[];
}

export function assignmentsOf(order: Order): Assignment[] {
  const depots = [...new Set(order.Children.map((item) => depotOf(item.ProductId)))].sort();
  return depots.map((DepotId) => {
    const items = order.Children.filter((item) => depotOf(item.ProductId) === DepotId);
    const ids = items.map((item) => item.Id);
    const isLeft = items.some((item) => leftOf(item) > 0);
    const isBegun = items.some((item) => item.SippingQuantity > 0);
    return {
      Id: order.Id * 10 + DepotId,
      OddNumber: `${order.OddNumber}-${DepotId}`,
      DepotId,
      Status: order.Status !== 10 ? order.Status : isLeft ? (isBegun ? 10 : 5) : 6,
      items,
      dispatches: order.Dispatchs.filter((one) => one.Items.some(({ OrderItemId }) => ids.includes(OrderItemId))),
    };
  });
}

export const courierOf = (id: number): string => LOGISTICS.find((one) => one.Id === id)?.Name ?? '';
