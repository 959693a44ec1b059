import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { stockIn } from '../stock/stock.ts';
import { byId, byNumber, decode, staffOf } from './finding.ts';
import { LOGISTICS, type OrderItem } from './order.ts';
import { assignmentsOf, courierOf, ship, stopShipping } from './shipping.ts';

const stockOf = (call: Call, item: Pick<OrderItem, 'GoodsId'>, depotId: number): number => {
  const goods = findGoods(call.state, item.GoodsId)?.goods;
  return goods ? stockIn(goods, depotId) : 0;
};

/** A line to be shipped counts base units, and costs what one of those costs. What the buyer is refunded for goes no more. */
const lineOf = (call: Call, { AuxQty, AuxPrice, ...item }: OrderItem, depotId: number) => ({
  ...item,
  OrderItemId: item.Id,
  Quantity: item.Quantity - item.StoppedQuantity,
  Stock: stockOf(call, item, depotId),
});

/** What is left to ship, seen from one depot. */
function toSend(call: Call) {
  staffOf(call);
  const order = byNumber(call, decode(call.text('OddNumber')));
  const { depots } = call.state;
  const depot = (id?: number) => depots.find((one) => one.Id === id);
  const chosen = depot(call.number('DepotId')) ?? depot(order.DepotId) ?? depots.find((one) => one.IsDefault);
  return {
    Order: [{ Id: order.Id }],
    IsOpenBatchNumber: 0,
    depots: depots.map(({ Id, Name }) => ({ Id, depotName: Name, checked: Id === chosen?.Id ? 1 : 0 })),
    logistics: LOGISTICS,
    Data: order.Children.map((item) => ({
      ...lineOf(call, item, chosen?.Id ?? 0),
      DeliveryId: order.DeliveryId,
    })),
  };
}

/** The order that an assignment is a part of stands in its number. */
function assignmentOf(call: Call) {
  const id = call.number('AssignId');
  const order = byId(call, Math.floor(id / 10));
  return { order, assignment: assignmentsOf(order).find((one) => one.Id === id) ?? refuse('子单不存在') };
}

/** The lines of an assignment have numbers of their own. */
const numberInPart = ({ Id }: OrderItem) => Id * 10;

function assignmentToSend(call: Call) {
  staffOf(call);
  const { order, assignment } = assignmentOf(call);
  const { depots } = call.state;
  const { Id: OrderId, RealName: ConsigneeName, Mobile, Province, City, Area, Address } = order;
  return {
    OrderId,
    OddNumber: assignment.OddNumber,
    ConsigneeName,
    Mobile,
    Province,
    City,
    Area,
    Address,
    VendorId: 0,
    DepotId: assignment.DepotId,
    DepotName: depots.find((one) => one.Id === assignment.DepotId)?.Name,
    Items: assignment.items.map((item) => ({
      ...lineOf(call, item, assignment.DepotId),
      Id: numberInPart(item),
      DepotId: assignment.DepotId,
      Stocks: depots.map(({ Id: DepotId }) => {
        const Stock = stockOf(call, item, DepotId);
        return { GoodsId: item.GoodsId, DepotId, Stock, LockStock: 0, SafeStock: 0, UseStock: Stock };
      }),
    })),
    Depots: depots.map(({ Id, Name }) => ({ Id, Name })),
    Logistics: LOGISTICS,
  };
}

function send(call: Call): string {
  staffOf(call);
  const order = byId(call);
  const isPart = call.number('AssignId') > 0;
  const sent = call
    .xml('Goods')
    .all('Good')
    .map((good) => ({
      item:
        order.Children.find((one) =>
          isPart ? numberInPart(one) === Number(good.get('AssignItemId')) : one.Id === Number(good.get('OrderItemId')),
        ) ?? refuse('商品不存在'),
      quantity: Number(good.get('Quantity')),
      depotId: Math.max(1, Number(good.get('DepotId')) || call.number('DepotId')),
    }));
  const dispatch = ship(call, order, sent, {
    LogisticsName: call.xml('LogisticsName').text || courierOf(call.number('LogisticsId')),
    LogisticsOdd: call.xml('LogisticsOdd').text,
    Voucher: call.text('Voucher'),
  });
  return dispatch.OddNumber;
}

export const operations: Operations = {
  'order.sendgoods.get': toSend,
  'order.goods.send': send,
  'order.trade.stopreceiving': (call) => stopShipping(call, byId(call)),
  'order.assign.info': (call) => {
    const order = byId(call);
    return assignmentsOf(order).map(({ items, dispatches, DepotId, ...assignment }) => ({
      ...assignment,
      DepotName: call.state.depots.find((one) => one.Id === DepotId)?.Name,
      SendType: 0,
      Items: items,
      Dispatchs: dispatches,
    }));
  },
  'order.assign.waitingsendgoodsdetail': assignmentToSend,
};
