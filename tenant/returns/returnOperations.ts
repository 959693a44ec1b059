import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { day, stamp } from '../dates.ts';
import { cents } from '../money.ts';
import type { Order, OrderItem } from '../orders/order.ts';
import { refund } from '../orders/orderBook.ts';
import { book } from '../payment/prestore.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { Xml } from '../xml.ts';

/** 0 in review, 10 accepted, 20 on its way back, 30 to refund or replace, 40 replaced, 50 done, -10 refused, -20 cancelled. */
type Status = 0 | 10 | 20 | 30 | 40 | 50 | -10 | -20;

const STATUS: Record<Status, string> = {
  0: '待审核',
  10: '已审核',
  20: '待收货',
  30: '待发货/退款',
  40: '已发货/退款',
  50: '已完成',
  [-10]: '审核失败',
  [-20]: '已取消',
};
/** 1 to 3, and 4 for goods that staff take back. */
const TYPES = ['', '退货', '换货', '返修', '回收'];

export interface Return {
  Id: number;
  OddNumber: string;
  StoreId: number;
  OrderId: number;
  ReType: number;
  /** 0 to the balance, 1 to a bank account, 2 to where the money came from, 3 to the credit line. */
  RefundType: number;
  Status: Status;
  Amount: number;
  BankName: string;
  AccountName: string;
  Account: string;
  Reason: string;
  Remark: string;
  AddTime: string;
  /** In base units. */
  items: { OrderItemId: number; OrderId: number; Quantity: number }[];
  logistics: { Id: number; LogisticsName: string; OddNumber: string; TakeAddress: string; IsTaken: 0 | 1 }[];
  log: { ProcInfo: string; Descs: string; Operator: string; ProcTime: string }[];
}

const WAREHOUSE = '浙江省杭州市余杭区良渚物流园6号库,售后仓,0571-88001234';
const encode = encodeURIComponent;

const note = (row: Return, ProcInfo: string, Descs: string, Operator: string, ProcTime = stamp(new Date())) =>
  row.log.push({ ProcInfo, Descs: encode(Descs), Operator, ProcTime });

const take = (row: Return, TakeAddress: string) =>
  row.logistics.push({ Id: row.Id * 10, LogisticsName: '', OddNumber: '', TakeAddress, IsTaken: 1 });

function open(order: Order, Id: number, items: Return['items'], rest: Partial<Return> = {}): Return {
  const AddTime = rest.AddTime ?? stamp(new Date());
  const worth = items.reduce((sum, { OrderItemId, Quantity }) => {
    const item = order.Children.find((one) => one.Id === OrderItemId);
    return sum + (item?.Price ?? 0) * Quantity;
  }, 0);
  const row: Return = {
    Id,
    OddNumber: `TH${AddTime.slice(0, 10).replaceAll('-', '')}${Id}`,
    StoreId: order.StoreId,
    OrderId: order.Id,
    ReType: 1,
    RefundType: 0,
    Status: 0,
    Amount: cents(Math.min(worth, order.Payables)),
    ...{ BankName: '', AccountName: '', Account: '', Reason: '', Remark: '', AddTime, items, logistics: [], log: [] },
    ...rest,
  };
  note(row, '提交申请', row.Reason, order.BuyerName, AddTime);
  return row;
}

/** Newest first: one return in every state for each of the stores that order most. */
export const returns = records((state): Return[] => {
  const reasons = ['外箱压坏，里面的商品受潮', '发错口味，需要更换', '临期商品，客户不接受'];
  const states: Status[] = [0, 10, 20, 30, 50, -10, 40, -20];
  return [101, 102].flatMap((storeId) => {
    const done = state.orders.filter((one) => one.StoreId === storeId && one.Status === 7);
    return states.flatMap((Status, at) => {
      const order = done[at % done.length];
      const item = order?.Children[at % (order?.Children.length || 1)];
      if (!order || !item) return [];
      const ReType = Status === 40 ? 2 : at % 3 === 1 ? 2 : 1;
      const AddTime = day(-at - 1, '15:08:30');
      const Quantity = Status < 0 ? 1 : item.AuxRate;
      const row = open(order, storeId * 10 + 20 - at, [{ OrderItemId: item.Id, OrderId: order.Id, Quantity }], {
        ...{ ReType, Status, AddTime, Reason: reasons[at % reasons.length] },
      });
      if (Status >= 10) take(row, WAREHOUSE);
      return [row];
    });
  });
});

const orderOf = (call: Call, id: number) => call.state.orders.find((one) => one.Id === id) ?? refuse('订单不存在');
const one = (call: Call, id: number) => returns(call).find((row) => row.Id === id) ?? refuse('退换货单不存在');

/** How much of an order line stands on returns already. */
const returned = (call: Call, itemId: number) =>
  returns(call)
    .filter((row) => row.Status >= 0)
    .flatMap((row) => row.items)
    .reduce((sum, item) => sum + (item.OrderItemId === itemId ? item.Quantity : 0), 0);

const lineOf = (call: Call, item: Return['items'][number]): OrderItem & { order: Order } => {
  const order = orderOf(call, item.OrderId);
  const line = order.Children.find((row) => row.Id === item.OrderItemId) ?? refuse('商品不存在');
  return { ...line, order };
};

const quantity = (row: Return) => row.items.reduce((sum, item) => sum + item.Quantity, 0);

function toRow(call: Call, row: Return) {
  const { items, logistics, log, ...fields } = row;
  const Type = TYPES[row.ReType] ?? '';
  const buyer = call.state.stores.find((store) => store.Id === row.StoreId)?.Name ?? '';
  return {
    ...fields,
    ...{ Type, RetreatType: Type, RetreatStatus: STATUS[row.Status], Quantity: quantity(row), Integral: 0 },
    ...{ buyer, sales: SITE.name, from_name: buyer, fromFKId: row.StoreId, to_name: SITE.name },
    ...{ toFKId: SITE.ProprietorId, ToFKFlag: SITE.Proprietor, ToFKId: SITE.ProprietorId, Total: row.Amount },
  };
}

const toItems = (call: Call, row: Return) =>
  row.items.map((item, at) => {
    const { order, ...line } = lineOf(call, item);
    return {
      ...line,
      Id: row.Id * 10 + at,
      RetreatId: row.Id,
      OrderId: order.Id,
      OrderItemId: item.OrderItemId,
      OddNumber: order.OddNumber,
      GoodsName: line.ProductName,
      Quantity: item.Quantity,
      Price1: line.Price,
      Integral: 0,
      RetreatTotal: cents(line.Price * item.Quantity),
      Payables: cents(line.Price * item.Quantity),
      DepotId: 1,
      BarterGoodsId: row.ReType === 2 ? line.GoodsId : 0,
      BarterProductId: row.ReType === 2 ? line.ProductId : 0,
      BarterGoodsName: row.ReType === 2 ? line.ProductName : '',
      BarterDefaultPic: row.ReType === 2 ? line.DefaultPic : '',
    };
  });

function list(call: Call) {
  const account = call.account;
  const store = account?.flag === 1 ? account.partyId : call.number('FromFKId');
  const status = call.text('Status');
  const type = call.number('ReType');
  const rows = returns(call).filter(
    (row) =>
      (!store || row.StoreId === store) &&
      (!status || row.Status === Number(status)) &&
      (!type || row.ReType === type) &&
      row.OddNumber.includes(call.text('Keyword')),
  );
  const page = call.page(rows);
  const Return = page.map((row) => toRow(call, row));
  return { count: rows.length, data: [{ Return, ReturnItems: page.flatMap((row) => toItems(call, row)) }] };
}

function detail(call: Call) {
  const number = Buffer.from(call.text('OddNumber'), 'base64').toString();
  const row = returns(call).find((found) => found.OddNumber === number) ?? refuse('退换货单不存在');
  return {
    Retreat: toRow(call, row),
    RetreatItem: toItems(call, row),
    RetreatLogistics: row.logistics,
    RetreatLog: row.log,
    ToStorage: call.state.depots.map(({ Id, Name, IsDefault }) => ({ Id, depotName: Name, checked: IsDefault })),
  };
}

/** What of an order can be given back. */
function returnable(call: Call) {
  const number = Buffer.from(call.text('OddNumber'), 'base64').toString();
  const order = call.state.orders.find((found) => found.OddNumber === number) ?? refuse('订单不存在');
  return order.Children.filter((item) => !item.IsGift).map((item) => ({
    ...item,
    ParentId: order.Id,
    IsAlone: order.IsAlone,
    PayTypeId: order.PayTypeId,
    Retreat: returned(call, item.Id),
  }));
}

/** Reads the goods of an application; nobody returns more than he bought. */
function wanted(call: Call, items: Xml[]): Return['items'] {
  const rows = items.map((item) => ({
    OrderItemId: Number(item.get('ItemId') || item.get('OrderItemId')),
    OrderId: Number(item.get('OrderId')),
    Quantity: Number(item.get('Quantity')),
  }));
  if (!rows.length) refuse('请选择货品');
  for (const row of rows) {
    const line = lineOf(call, row);
    if (line.order.PayStatus !== 1 && line.order.PayTypeId !== 1) refuse('该订单还未付款', '-11');
    if (row.Quantity <= 0 || row.Quantity > line.Quantity - returned(call, row.OrderItemId)) refuse('退换数量不正确');
  }
  return rows;
}

function enter(call: Call, orderId: number, items: Return['items'], rest: Partial<Return>): number {
  const order = orderOf(call, orderId);
  const Id = Math.max(...returns(call).map((row) => row.Id)) + 1;
  const row = open(order, Id, items, rest);
  returns(call).unshift(row);
  order.RetreatCount += items.reduce((sum, item) => sum + item.Quantity / lineOf(call, item).AuxRate, 0);
  return row.Id;
}

function apply(call: Call): number {
  const text = call.xml('ContextXml');
  const [context] = text.all('ContextXml');
  const part = context?.all('Refund')[0] ?? context;
  const items = wanted(call, part?.all('Items')[0]?.all('item') ?? []);
  const read = (name: string) => part?.get(name) ?? '';
  return enter(call, Number(text.get('OrderId')), items, {
    ReType: Number(text.get('ReType')) || 1,
    Reason: text.get('Reason'),
    Amount: cents(Number(read('amount')) || 0),
    RefundType: Number(read('RefundType')) || 0,
    ...{ BankName: read('BankName'), AccountName: read('AccountName'), Account: read('Account') },
  });
}

/** Moves a return on; from another state than `from` it does not go. */
function move(call: Call, id: number, from: Status[], to: Status, step: string, words = ''): Return {
  const row = one(call, id);
  if (!from.includes(row.Status)) refuse('单据状态已变化，请刷新后重试');
  row.Status = to;
  note(row, step, words, call.text('OperName') || call.account?.name || '');
  return row;
}

/** Accepted goods are back in stock. */
function store(call: Call): void {
  const row = move(call, call.number('Id'), [20], 30, '确认收货');
  for (const item of row.items) {
    const goods = findGoods(call.state, lineOf(call, item).GoodsId)?.goods;
    if (goods) goods.Stock += item.Quantity;
  }
}

function close(call: Call, row: Return): void {
  for (const item of row.items) {
    const line = orderOf(call, item.OrderId).Children.find((found) => found.Id === item.OrderItemId);
    if (line && row.ReType === 1) line.RefuQuantity += item.Quantity;
  }
}

function payBack(call: Call): void {
  const row = move(call, call.number('Id'), [30], 50, '确认退款', call.text('Descs'));
  const order = orderOf(call, row.OrderId);
  if (row.RefundType === 3) refund(call, order, row.Amount);
  else if (row.RefundType === 0 && row.Amount > 0) {
    book(call, row.StoreId, { PayName: '退款', Remark: `退货单${row.OddNumber}退款`, DepositMoney: row.Amount });
  }
  close(call, row);
}

const ship = (row: Return, call: Call, LogisticsName: string) =>
  row.logistics.push({
    Id: row.Id * 10 + row.logistics.length,
    LogisticsName,
    OddNumber: encode(call.text('OddNumber')),
    TakeAddress: call.text('TakeAddress'),
    IsTaken: 0,
  });

/** Staff enter a return for a store. */
function enterFor(call: Call): number {
  const source = call.xml('Items');
  const items = wanted(call, source.children);
  return enter(call, items[0]?.OrderId ?? 0, items, {
    ReType: call.number('ManualMode') || 1,
    RefundType: call.number('RefundType'),
    Amount: call.number('Amount'),
    Reason: call.text('Remark', '业务员代客户申请'),
  });
}

/** What a store has bought and can give back. */
function boughtGoods(call: Call) {
  const word = call.text('Keyword');
  const rows = call.state.orders
    .filter((order) => order.StoreId === call.number('UserId') && order.Status === 7)
    .flatMap((order) => order.Children.map((item) => ({ ...item, OddNumber: order.OddNumber })))
    .filter((item) => !item.IsGift && (item.ProductName + item.GoodsCode + item.OddNumber).includes(word))
    .map((item) => ({ ...item, RetreateQuantity: returned(call, item.Id) }));
  return { TotalCount: rows.length, Data: call.page(rows) };
}

export const operations: Operations = {
  /** What waits for the store or its supplier. */
  'store.order.counts': (call) => ({
    RetreatWholesaleCount: returns(call).filter(
      (row) => row.StoreId === call.number('FKId') && row.Status >= 0 && row.Status < 50,
    ).length,
  }),
  'order.retreat.list': list,
  'order.retreat.get': detail,
  'order.retreat.getproductinfo': returnable,
  'order.retreat.submit': apply,
  'order.retreat.cancel': (call) => void move(call, call.number('RetreatId'), [0], -20, '取消申请'),
  'order.retreat.send': (call) => {
    const row = move(call, call.number('RetreatId'), [10], 20, '买家发货', call.text('LogisticsName'));
    const seller = row.logistics.find((found) => found.IsTaken);
    const parcel = { LogisticsName: call.text('LogisticsName'), OddNumber: encode(call.text('OddNumber')) };
    if (seller) Object.assign(seller, parcel);
    if (row.ReType !== 1) ship(row, call, '');
  },
  'order.retreat.finish': (call) => {
    close(call, move(call, call.number('RetreatId'), [40], 50, '买家确认收货'));
    return 1;
  },

  'order.retreat.accept': (call) => {
    const row = move(call, call.number('Id'), [0], 10, '审核通过');
    take(row, call.text('Address', WAREHOUSE));
  },
  'order.retreat.reject': (call) => void move(call, call.number('Id'), [0], -10, '审核不通过', call.text('Descs')),
  'order.retreat.toreceive': (call) => {
    if (one(call, call.number('RetreatId')).Status !== 20) refuse('单据状态已变化，请刷新后重试');
  },
  'order.retreat.inventoryin': store,
  'order.retreat.refund': payBack,
  'order.retreat.tosend': (call) => {
    const row = move(call, call.number('RetreatId'), [30], 40, '卖家发货', call.text('LogisticsName'));
    const buyer = row.logistics.find((found) => !found.IsTaken);
    const parcel = { LogisticsName: call.text('LogisticsName'), OddNumber: encode(call.text('OddNumber')) };
    if (buyer) Object.assign(buyer, parcel);
    else ship(row, call, parcel.LogisticsName);
    return 1;
  },
  'order.supplier.cancelorder': (call) =>
    void move(call, call.number('Id'), [0, 10], -20, '卖家取消', call.text('Descs')),

  'order.manual.retreat': enterFor,
  'clerk.order.manualretreat': enterFor,
  'order.goods.selector': boughtGoods,
  'clerk.order.goodsselector': boughtGoods,
  'order.trade.retreatinfo': (call) =>
    returns(call)
      .filter((row) => row.OrderId === call.number('OrderId'))
      .map((row) => ({
        ...toRow(call, row),
        children: row.items.map((item) => ({ GoodsName: lineOf(call, item).ProductName, Quantity: item.Quantity })),
      })),
};
