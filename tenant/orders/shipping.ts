import { type Call, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { stamp } from '../dates.ts';
import { groupBy, leftOf } from '../ledger.ts';
import { cents, clean } from '../money.ts';
import { returnPoints, rewardOrder } from '../payment/points.ts';
import { enterRefund } from '../returns/returns.ts';
import { fileDocument } from '../stock/documents.ts';
import { depotOf, promise, stockIn } from '../stock/stock.ts';
import { note } from './log.ts';
import { type Dispatch, LOGISTICS, type Order, type OrderItem, sumsOf } from './order.ts';
import { settlePaid } from './orderBook.ts';

export const underWay = (order: Order): Dispatch[] => order.Dispatchs.filter((one) => !one.Status);

/** An order is done once everything has been shipped and received. */
export function finish(call: Call, order: Order): void {
  if (order.Children.some((one) => leftOf(one) > 0)) return;
  if (underWay(order).length) order.Status = 6;
  else {
    Object.assign(order, { Status: 7, CancelStatus: 2 });
    rewardOrder(call, order);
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

interface Change {
  item: OrderItem;
  quantity: number;
}

interface Sent extends Change {
  depotId: number;
}

/** Writes the stock documents of goods that leave for an order, or come back from it, depot by depot. */
function fileGoods(call: Call, order: Order, IsOut: 0 | 1, goods: Sent[]): void {
  const header = { IsOut, Mode: IsOut ? 6 : 4, Operator: call.account?.name ?? '', Remark: `订单${order.OddNumber}` };
  for (const [DepotId, items] of groupBy(goods, (one) => one.depotId)) {
    const moved = items.map(({ item, quantity }) => ({ GoodsId: item.GoodsId, Quantity: quantity }));
    fileDocument(call, { ...header, DepotId }, moved);
  }
}

/** What an order costs after its quantities have changed; points for goods that have left it go back. */
function recost(call: Call, order: Order): void {
  const before = order.ProductAmount;
  const { ProductAmount, held } = sumsOf(order.Children);
  const share = before ? ProductAmount / before : 1;
  const points = order.PayableIntegral + order.DeductionIntegral;
  const Taxes = cents(order.Taxes * share);
  Object.assign(order, {
    ProductAmount,
    Taxes,
    CouponDiscount: 0,
    OrderDiscount: held,
    Payables: cents(ProductAmount - held + order.Freight + Taxes),
    PayableIntegral: order.Children.reduce((sum, one) => sum + one.AuxSalesIntegral * one.AuxQty, 0),
    DeductionIntegral: Math.round(order.DeductionIntegral * Math.min(1, share)),
    ProductNum: order.Children.reduce((sum, one) => sum + one.AuxQty, 0),
    Weight: cents(order.Children.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
  });
  returnPoints(call, order, points - order.PayableIntegral - order.DeductionIntegral);
  settlePaid(order);
}

/** Goods that an order named and the buyer does not get: what was paid for them waits to go back, else they cost nothing. */
function drop(call: Call, order: Order, gone: Change[]): void {
  if (!gone.length) return;
  if (order.PaidMoney > 0) {
    for (const { item, quantity } of gone) item.StoppedQuantity += quantity;
    return void enterRefund(call, order, gone);
  }
  for (const { item, quantity } of gone) add(item, -quantity);
  order.Children = order.Children.filter((item) => item.Quantity > 0);
  recost(call, order);
}

function add(item: OrderItem, quantity: number): void {
  item.Quantity += quantity;
  item.AuxQty = item.Quantity / item.AuxRate;
}

/** The buyer got more or less than was sent. What he did not take lies in the depot that sent it. */
export function hand(call: Call, order: Order, dispatch: Dispatch, given: (id: number) => number | undefined): void {
  const rows = dispatch.Items.flatMap((row) => {
    const [item, now] = [order.Children.find((one) => one.Id === row.OrderItemId), given(row.OrderItemId)];
    if (!item || now === undefined) return [];
    return [
      { row, item, now, quantity: clean(Math.abs(now - row.Quantity)), depotId: row.DepotId ?? dispatch.DepotId },
    ];
  });
  const [more, less] = [
    rows.filter(({ now, row }) => now > row.Quantity),
    rows.filter(({ now, row }) => now < row.Quantity),
  ];
  if (more.length && order.PaidMoney > 0) refuse('已付款订单当前实际送货数不能大于当前应送货数量！');
  fileGoods(call, order, 1, more);
  fileGoods(call, order, 0, less);
  for (const { item, quantity } of more) {
    promise(call.state, item.GoodsId, quantity);
    add(item, quantity);
    item.SippingQuantity += quantity;
  }
  for (const { item, quantity } of less) item.SippingQuantity -= quantity;
  for (const { row, now } of rows) Object.assign(row, { Quantity: now, AfterQuantity: now });
  if (more.length) recost(call, order);
  drop(call, order, less);
}

/** Ships no more of an order. */
export function stopShipping(call: Call, order: Order): void {
  if (order.Status !== 10) refuse('订单当前状态不能终止发货');
  const left = order.Children.filter((item) => leftOf(item) > 0).map((item) => ({ item, quantity: leftOf(item) }));
  for (const { item, quantity } of left) promise(call.state, item.GoodsId, -quantity);
  drop(call, order, left);
  note(call, order, '终止发货', '未发货商品不再发出');
  finish(call, order);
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
  fileGoods(call, order, 1, sent);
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
    Items: sent.map(({ item, quantity, depotId }) => ({ OrderItemId: item.Id, Quantity: quantity, DepotId: depotId })),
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
  // Staff may have named one for all of it.
  const senderOf = ({ ProductId }: OrderItem) => order.DepotId || depotOf(ProductId);
  const depots = [...new Set(order.Children.map(senderOf))].sort();
  return depots.map((DepotId) => {
    const items = order.Children.filter((item) => senderOf(item) === DepotId);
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
