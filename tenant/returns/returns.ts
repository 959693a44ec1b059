import { type Call, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { day, stamp } from '../dates.ts';
import { groupBy, sumOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { type Order, type OrderItem, orderItem, worthOf } from '../orders/order.ts';
import { isIn, type Span } from '../periods.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';

/** 0 in review, 10 accepted, 20 on its way back, 30 to refund or replace, 40 replaced, 50 done, -10 refused, -20 cancelled. */
export type Status = 0 | 10 | 20 | 30 | 40 | 50 | -10 | -20;

export interface ReturnItem {
  /** 0 and 0: goods that stand on no order. */
  OrderId: number;
  OrderItemId: number;
  GoodsId: number;
  /** In base units. */
  Quantity: number;
  /** What all of them are worth. */
  Worth: number;
  /** How staff counted them when they took them back at a price of their own. */
  counted?: { Quantity: number; Price: number; DefaultUnit: string; Radix: number };
}

export interface Return {
  Id: number;
  OddNumber: string;
  StoreId: number;
  /** 0: staff took goods back that stand on no order. */
  OrderId: number;
  /** 1 to 3, and 4 for goods that staff fetch. */
  ReType: number;
  /** 0 to the balance, 1 to a bank account, 2 to where the money came from, 3 to the credit line. */
  RefundType: number;
  Status: Status;
  /** What the goods are taken back for, and what of it went back in money: the store may have owed the rest. */
  Amount: number;
  Refunded: number;
  /** Points that go back. */
  Integral: number;
  BankName: string;
  AccountName: string;
  Account: string;
  Reason: string;
  Remark: string;
  AddTime: string;
  depotId: number;
  /** How goods that staff fetch come in. */
  MoveMode?: string;
  MoveCode?: string;
  MoveUnit?: string;
  ContactMode?: string;
  ShipProvince?: string;
  ShipCity?: string;
  ShipArea?: string;
  ShipAddress?: string;
  items: ReturnItem[];
  logistics: { Id: number; LogisticsName: string; OddNumber: string; TakeAddress: string; IsTaken: 0 | 1 }[];
  log: { ProcInfo: string; Descs: string; Operator: string; ProcTime: string }[];
}

type Of = { state: State };

export const WAREHOUSE = '浙江省杭州市余杭区良渚物流园6号库,售后仓,0571-88001234';

export const log = (row: Return, ProcInfo: string, Descs: string, Operator: string, ProcTime = stamp(new Date())) =>
  row.log.push({ ProcInfo, Descs: encodeURIComponent(Descs), Operator, ProcTime });

export const sendTo = (row: Return, TakeAddress: string) =>
  row.logistics.push({ Id: row.Id * 10, LogisticsName: '', OddNumber: '', TakeAddress, IsTaken: 1 });

export const returnItem = (item: OrderItem, Quantity: number): ReturnItem => ({
  OrderId: item.OrderId,
  OrderItemId: item.Id,
  GoodsId: item.GoodsId,
  Quantity,
  Worth: worthOf(item, Quantity),
});

type Fields = Pick<Return, 'Id' | 'StoreId' | 'items'> & Partial<Return>;

export function write(fields: Fields, buyer: string): Return {
  const AddTime = fields.AddTime ?? stamp(new Date());
  const row: Return = {
    OddNumber: `TH${AddTime.slice(0, 10).replaceAll('-', '')}${fields.Id}`,
    OrderId: fields.items[0]?.OrderId ?? 0,
    ReType: 1,
    RefundType: 0,
    Status: 0,
    depotId: 1,
    AddTime,
    Amount: sumOf(fields.items, (item) => item.Worth),
    Refunded: 0,
    Integral: 0,
    BankName: '',
    AccountName: '',
    Account: '',
    Reason: '',
    Remark: '',
    logistics: [],
    log: [],
    ...fields,
  };
  log(row, '提交申请', row.Reason, buyer, AddTime);
  return row;
}

/** How returns, exchanges or (0) both have come to their state. */
const STEPS: [to: Status, ReType: number, step: string, words: string, isByStore: boolean][] = [
  [-20, 0, '取消申请', '', true],
  [-10, 0, '审核不通过', '已超过退换期限', false],
  [10, 0, '审核通过', '', false],
  [20, 0, '买家发货', '顺丰速运', true],
  [30, 0, '确认收货', '', false],
  [40, 2, '卖家发货', '顺丰速运', false],
  [50, 2, '买家确认收货', '', true],
  [50, 1, '确认退款', '已验收', false],
];

function logSteps(row: Return, buyer: string): void {
  const { Status, ReType, AddTime } = row;
  const taken = STEPS.filter(
    ([to, type]) => (Status < 0 ? to === Status : to > 0 && to <= Status) && (!type || type === ReType),
  );
  for (const [at, [, , step, words, isByStore]] of taken.entries())
    log(row, step, words, isByStore ? buyer : SITE.name, `${AddTime.slice(0, 10)} ${16 + at}:20:00`);
}

/** Newest first: one return in every state for each of the stores that order most. */
export const returns = records((state): Return[] => {
  const reasons = ['外箱压坏，里面的商品受潮', '发错口味，需要更换', '临期商品，客户不接受'];
  const states: Status[] = [0, 10, 20, 30, 50, -10, 40, -20];
  return [101, 102].flatMap((StoreId) => {
    const done = state.orders.filter((one) => one.StoreId === StoreId && one.Status === 7);
    const bought = done.flatMap((order) =>
      order.Children.filter((one) => !one.IsGift).map((item) => ({ order, item })),
    );
    return states.flatMap((Status, at) => {
      const { order, item } = bought[at % bought.length] ?? {};
      if (!order || !item) return [];
      const items = [returnItem(item, Status < 0 || item.AuxQty === 1 ? 1 : item.AuxRate)];
      const about = { Status, AddTime: day(-at - 1, '15:08:30'), Reason: reasons[at % reasons.length] };
      const ReType = Status === 40 || at % 3 === 1 ? 2 : 1;
      const row = write({ Id: StoreId * 10 + 20 - at, StoreId, items, ReType, ...about }, order.UserName);
      if (Status >= 10) sendTo(row, WAREHOUSE);
      logSteps(row, order.UserName);
      if (Status >= 0) countBack({ state }, row);
      return [row];
    });
  });
});

/** What a store has given back in a span, or has asked to. */
export const returnsOf = (of: Of, storeId: number, span: Span): Return[] =>
  returns(of).filter((row) => row.StoreId === storeId && row.Status >= 0 && isIn(span, row.AddTime));

export const orderOf = (of: Of, id: number): Order =>
  of.state.orders.find((one) => one.Id === id) ?? refuse('订单不存在');

/** How much of an order line stands on returns already. */
export const returned = (call: Call, itemId: number): number =>
  returns(call)
    .filter((row) => row.Status >= 0)
    .flatMap((row) => row.items)
    .reduce((sum, item) => sum + (item.OrderItemId === itemId ? item.Quantity : 0), 0);

/** The line of the order that a returned goods stands on, or one made of the goods itself. */
export function lineOf(state: State, item: ReturnItem): OrderItem {
  const order = state.orders.find((one) => one.Id === item.OrderId);
  const line = order?.Children.find((row) => row.Id === item.OrderItemId);
  if (line) return line;
  const { product, goods } = findGoods(state, item.GoodsId) ?? refuse('商品不存在');
  return { ...orderItem(0, 0, product, goods, 1), Price: item.Worth / item.Quantity };
}

/** What of an order has come back, in the units in which it was bought: no more can be asked for than was. */
export function countBack(of: Of, row: Return, sign: 1 | -1 = 1): void {
  for (const item of row.items.filter((one) => one.OrderId)) {
    const order = orderOf(of, item.OrderId);
    const back = item.Quantity / lineOf(of.state, item).AuxRate;
    order.RetreatCount = Math.round((order.RetreatCount + sign * back) * 1e6) / 1e6;
  }
}

/** The points that were paid for what of an order stands on returns, and for some more of it: whole ones in the end. */
function pointsBack(call: Call, order: Order, more: ReturnItem[] = []): number {
  const rate = order.ProductAmount ? order.DeductionIntegral / order.ProductAmount : 0;
  const points = order.Children.map((line) => {
    const own = more.filter((one) => one.OrderItemId === line.Id).reduce((sum, one) => sum + one.Quantity, 0);
    return ((returned(call, line.Id) + own) / line.AuxRate) * (line.AuxSalesIntegral + line.AuxPrice * rate);
  });
  return Math.round(points.reduce((sum, one) => sum + one, 0));
}

/** Enters a return; what it refuses leaves everything as it was. */
export function enter(call: Call, fields: Omit<Fields, 'Id'>): Return {
  const store = call.state.stores.find((one) => one.Id === fields.StoreId) ?? refuse('客户不存在');
  const Id = Math.max(...returns(call).map((row) => row.Id)) + 1;
  const row = write({ Id, ...fields }, call.text('OperName') || store.Name);
  if (row.ReType === 1) {
    for (const [id, items] of groupBy(row.items, (one) => one.OrderId)) {
      if (id) row.Integral += pointsBack(call, orderOf(call, id), items) - pointsBack(call, orderOf(call, id));
    }
  }
  returns(call).unshift(row);
  countBack(call, row);
  return row;
}

/** What was paid for goods that the buyer does not get waits to go back, with their part of the taxes. */
export function enterRefund(call: Call, order: Order, left: { item: OrderItem; quantity: number }[]): Return {
  const items = left.map(({ item, quantity }) => returnItem(item, quantity));
  const [worth, all] = [sumOf(items, (one) => one.Worth), sumOf(order.Children, (one) => worthOf(one, one.Quantity))];
  return enter(call, {
    StoreId: order.StoreId,
    items,
    Amount: cents(worth + (all ? (order.Taxes * worth) / all : 0)),
    Status: 30,
    RefundType: order.PayName === '授信支付' ? 3 : 0,
    Reason: '退还未送达商品的含税货款',
  });
}
