import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { clerkOf, customersOf } from '../customers/standing.ts';
import { dueOf, groupBy, sumOf } from '../ledger.ts';
import { cents, clean } from '../money.ts';
import { staffOf } from '../orders/finding.ts';
import type { OrderItem } from '../orders/order.ts';
import { refund, settlePaid } from '../orders/orderBook.ts';
import { accounts } from '../payment/balanceOperations.ts';
import { returnPoints, rewardOrder } from '../payment/points.ts';
import { SITE } from '../site/site.ts';
import { fileDocument } from '../stock/documents.ts';
import { stockIn } from '../stock/stock.ts';
import type { Xml } from '../xml.ts';
import {
  countBack,
  enter,
  lineOf,
  log,
  orderOf,
  type Return,
  type ReturnItem,
  returned,
  returnItem,
  returns,
  type Status,
  sendTo,
  WAREHOUSE,
} from './returns.ts';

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
const TYPES = ['', '退货', '换货', '返修', '回收'];
const encode = encodeURIComponent;

const one = (call: Call, id: number) => returns(call).find((row) => row.Id === id) ?? refuse('退换货单不存在');

const quantity = (row: Return) => row.items.reduce((sum, item) => sum + (item.counted ?? item).Quantity, 0);

function toRow(call: Call, row: Return) {
  const { items, logistics, log: _log, ...fields } = row;
  const Type = TYPES[row.ReType] ?? '';
  const buyer = call.state.stores.find((store) => store.Id === row.StoreId)?.Name ?? '';
  return {
    ...fields,
    Type,
    RetreatType: Type,
    RetreatStatus: STATUS[row.Status],
    Quantity: quantity(row),
    buyer,
    sales: SITE.name,
    from_name: buyer,
    to_name: SITE.name,
    ...(row.ReType === 4 && { fromFKId: row.StoreId }),
    toFKId: SITE.ProprietorId,
    ToFKFlag: SITE.Proprietor,
    ToFKId: SITE.ProprietorId,
    Total: row.Amount,
  };
}

const toItems = (call: Call, row: Return) =>
  row.items.map((item, at) => {
    const line = lineOf(call.state, item);
    const isBarter = row.ReType === 2;
    return {
      ...line,
      Id: row.Id * 10 + at,
      RetreatId: row.Id,
      OrderId: item.OrderId,
      OrderItemId: item.OrderItemId,
      OddNumber: item.OrderId ? orderOf(call, item.OrderId).OddNumber : '',
      GoodsName: line.ProductName,
      Quantity: item.Quantity,
      Radix: 1,
      DefaultUnit: line.Unit,
      AuxiliaryUnits: findGoods(call.state, item.GoodsId)?.product.AuxiliaryUnits,
      ...(item.counted && { ...item.counted, QuotaDiscount: 0 }),
      Price1: line.Price,
      Integral: 0,
      RetreatTotal: item.Worth,
      Payables: item.Worth,
      DepotId: row.depotId,
      BarterGoodsId: isBarter ? line.GoodsId : 0,
      BarterProductId: isBarter ? line.ProductId : 0,
      BarterGoodsName: isBarter ? [line.ProductName, line.SpecValue].filter((text) => text !== '无').join(' ') : '',
      BarterDefaultPic: isBarter ? line.DefaultPic : '',
    };
  });

function list(call: Call) {
  const account = call.account;
  const store = account?.flag === 1 ? account.partyId : call.number('FromFKId');
  const status = call.text('Status');
  const type = call.number('ReType');
  const clerk = account ? clerkOf(call, 0) : 0;
  const own = new Set(customersOf(call.state, clerk).map(({ Id }) => Id));
  const rows = returns(call).filter(
    (row) =>
      (!store || row.StoreId === store) &&
      (!clerk || own.has(row.StoreId)) &&
      (!status || row.Status === Number(status)) &&
      // Goods that staff fetch have a list of their own.
      (type ? row.ReType === type : row.ReType !== 4) &&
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

/** Servers tell what was taken off a line in two fields. */
function halved<T extends { QuotaDiscount: number }>(item: T) {
  const half = item.QuotaDiscount / 2;
  return { ...item, QuotaDiscount: half, QuotaAdjust: half };
}

/** What of an order can be given back. */
function returnable(call: Call) {
  const number = Buffer.from(call.text('OddNumber'), 'base64').toString();
  const order = call.state.orders.find((found) => found.OddNumber === number) ?? refuse('订单不存在');
  return order.Children.filter((item) => !item.IsGift).map((item) => ({
    ...halved(item),
    ParentId: order.Id,
    IsAlone: order.IsAlone,
    PayTypeId: order.PayTypeId,
    Retreat: returned(call, item.Id),
  }));
}

/** How much of an order line can still come back. What was never shipped stands on a return of its own. */
const left = (call: Call, line: OrderItem) =>
  clean(line.SippingQuantity + line.StoppedQuantity - returned(call, line.Id));

/** Reads goods that stand on orders, in base units. */
function ordered(call: Call, items: Xml[]): ReturnItem[] {
  if (!items.length) refuse('请选择货品');
  return items.map((item) => {
    const order = orderOf(call, Number(item.get('OrderId')));
    const id = Number(item.get('ItemId') || item.get('OrderItemId'));
    const line = order.Children.find((row) => row.Id === id) ?? refuse('商品不存在');
    const Quantity = Number(item.get('Quantity'));
    if (order.PayStatus !== 1 && order.PayTypeId !== 1) refuse('该订单还未付款', '-11');
    if (!(Quantity > 0) || Quantity > left(call, line)) refuse('退换数量不正确');
    return returnItem(line, Quantity);
  });
}

/** Reads goods that staff take back at a price of their own; `Radix` tells the unit in which they are counted. */
const chosen = (items: Xml[]): ReturnItem[] =>
  items.map((item) => {
    const number = (name: string) => Number(item.get(name)) || 0;
    const [Quantity, Price, Radix] = [number('Quantity'), number('Price'), number('Radix') || 1];
    if (!(Quantity > 0)) refuse('退换数量不正确');
    return {
      OrderId: number('OrderId'),
      OrderItemId: number('OrderItemId'),
      GoodsId: number('GoodsId'),
      Quantity: Quantity * Radix,
      Worth: cents(Quantity * Price),
      counted: { Quantity, Price, DefaultUnit: item.get('DefaultUnit'), Radix },
    };
  });

function apply(call: Call): number {
  const text = call.xml('ContextXml');
  const [context] = text.all('ContextXml');
  const part = context?.all('Refund')[0] ?? context;
  const items = ordered(call, part?.all('Items')[0]?.all('item') ?? []);
  const read = (name: string) => part?.get(name) ?? '';
  const worth = items.reduce((sum, item) => sum + item.Worth, 0);
  return enter(call, {
    StoreId: orderOf(call, items[0]?.OrderId ?? 0).StoreId,
    items,
    ReType: Number(text.get('ReType')) || 1,
    Reason: text.get('Reason'),
    // Nobody gets more back than he paid.
    Amount: cents(Math.min(worth, Number(read('amount')) || 0)),
    RefundType: Number(read('RefundType')) || 0,
    BankName: read('BankName'),
    AccountName: read('AccountName'),
    Account: read('Account'),
  }).Id;
}

/** Moves a return on; from another state than `from` it does not go. */
function move(call: Call, id: number, from: Status[], to: Status, step: string, words = ''): Return {
  const row = one(call, id);
  if (!from.includes(row.Status)) refuse('单据状态已变化，请刷新后重试');
  row.Status = to;
  if (to < 0) countBack(call, row, -1);
  log(row, step, words, call.text('OperName') || call.account?.name || '');
  return row;
}

const depotIn = (call: Call) => call.number('DepotId') || Number(call.xml('Retreat').get('DepotId')) || 1;

/** Writes the stock document of what comes back, or of what goes out in its place. */
function fileStock(call: Call, row: Return, IsOut: 0 | 1, DepotId: number): void {
  const header = { IsOut, Mode: IsOut ? 5 : 4, DepotId, Operator: call.account?.name ?? '' } as const;
  fileDocument(call, { ...header, Remark: `${TYPES[row.ReType]}单${row.OddNumber}` }, row.items);
}

/** Accepted goods are back in stock, in the depot that took them. */
function store(call: Call): void {
  const row = one(call, call.number('Id'));
  if (row.Status !== 30) refuse('单据状态已变化，请刷新后重试');
  row.depotId = depotIn(call);
  fileStock(call, row, 0, row.depotId);
}

/** What the store still owed for the goods it owes no longer; the rest goes back to it, with the points that it has paid. */
function payBack(call: Call, id = call.number('Id')): void {
  const row = move(call, id, [30], 50, '确认退款', call.text('Descs'));
  const parts = [...groupBy(row.items, (item) => item.OrderId)];
  const worth = sumOf(row.items, (item) => item.Worth);
  let left = row.Amount;
  for (const [at, [OrderId, items]] of parts.entries()) {
    const own = worth ? cents((row.Amount * sumOf(items, (item) => item.Worth)) / worth) : 0;
    const share = at === parts.length - 1 ? left : own;
    left = cents(left - share);
    const order = OrderId ? orderOf(call, OrderId) : undefined;
    const owed = order ? Math.min(share, dueOf(order)) : 0;
    const money = cents(share - owed);
    row.Refunded = cents(row.Refunded + money);
    // What the balance has paid is given back there. Other ways lead past the tenant: to a bank, or back through the wallet.
    const way = row.RefundType === 2 && order?.PayName === '预存款支付' ? 0 : row.RefundType;
    if ([0, 3].includes(way)) refund(call, row, money, way === 3 ? order : undefined);
    if (!order) continue;
    Object.assign(order, { Payables: cents(order.Payables - owed), Refunded: cents(order.Refunded + money) });
    for (const item of items) lineOf(call.state, item).RefuQuantity += item.Quantity;
    settlePaid(order);
    if (order.Status === 7) rewardOrder(call, order);
  }
  returnPoints(call, row, row.Integral);
}

/** What the office does with goods that staff have fetched from stores: it stores and refunds them. */
export function receiveRecycled(call: Call): void {
  for (const row of returns(call).filter((found) => found.ReType === 4 && found.Status === 0)) {
    move(call, row.Id, [0], 30, '确认收货');
    fileStock(call, row, 0, row.depotId);
    payBack(call, row.Id);
  }
}

/** Sends the goods that the buyer gets instead. */
function replace(call: Call): number {
  const row = one(call, call.number('RetreatId'));
  const depotId = depotIn(call);
  const goods = row.items.map((item) => findGoods(call.state, item.GoodsId)?.goods ?? refuse('商品不存在'));
  if (goods.some((held, at) => stockIn(held, depotId) < (row.items[at]?.Quantity ?? 0))) refuse('', '', -201);
  move(call, row.Id, [30], 40, '卖家发货', call.text('LogisticsName'));
  fileStock(call, row, 1, depotId);
  const buyer = row.logistics.find((found) => !found.IsTaken);
  const parcel = { LogisticsName: call.text('LogisticsName'), OddNumber: encode(call.text('OddNumber')) };
  if (buyer) Object.assign(buyer, parcel);
  else ship(row, call, parcel);
  return 1;
}

/** The parcel with what the buyer gets instead; until it is on its way it has no number. */
const ship = (row: Return, call: Call, parcel = { LogisticsName: '', OddNumber: '' }) =>
  row.logistics.push({
    Id: row.Id * 10 + row.logistics.length,
    ...parcel,
    TakeAddress: call.text('TakeAddress'),
    IsTaken: 0,
  });

/** How staff name the ways back, beside how documents keep them. */
const REFUNDS = [2, 0, 1];

/** Staff enter a return for a store: goods of its orders (1), others at their own price, or goods that they fetch. */
function enterFor(call: Call): number {
  staffOf(call);
  const rows = call.xml('Items').children;
  const items = call.number('ManualMode') === 1 ? ordered(call, rows) : chosen(rows);
  const isRecycle = call.number('IsRecycle') === 1;
  const text = (name: string) => call.text(name);
  const RefundType = REFUNDS[call.number('RefundType')] ?? 0;
  const bank = accounts(call).find((row) => RefundType === 1 && row.Id === call.number('RefundBankId'));
  const fields = {
    StoreId: call.number('BuyerId') || orderOf(call, items[0]?.OrderId ?? 0).StoreId,
    items,
    ReType: isRecycle ? 4 : 1,
    RefundType,
    BankName: bank?.BankName ?? '',
    AccountName: bank?.Name ?? '',
    Account: bank?.Account ?? '',
    Amount: cents(call.number('Amount')),
    Reason: call.text('Remark', isRecycle ? '' : '业务员代客户申请'),
    depotId: call.number('DepotId') || 1,
    ...(isRecycle && {
      MoveMode: text('MoveMode'),
      MoveCode: text('MoveCode'),
      MoveUnit: text('MoveUnit'),
      ContactMode: text('ContactMode'),
      ShipProvince: text('ShipProvince'),
      ShipCity: text('ShipCity'),
      ShipArea: text('ShipArea'),
      ShipAddress: text('ShipAddress'),
    }),
  };
  const known = call.number('Id');
  if (!known) return enter(call, fields).Id;
  const row = one(call, known);
  if (row.Status !== 0) refuse('单据状态已变化，请刷新后重试');
  countBack(call, row, -1);
  countBack(call, Object.assign(row, fields));
  return row.Id;
}

/** What a store has bought and can give back. */
function boughtGoods(call: Call) {
  const word = call.text('Keyword');
  const rows = call.state.orders
    .filter((order) => order.StoreId === call.number('UserId') && order.Status === 7)
    .flatMap((order) => order.Children.map((item) => ({ ...item, OddNumber: order.OddNumber })))
    .filter((item) => !item.IsGift && (item.ProductName + item.GoodsCode + item.OddNumber).includes(word))
    .map((item) => ({ ...halved(item), RetreateQuantity: left(call, item) }));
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
    if (row.ReType !== 1) ship(row, call);
  },
  'order.retreat.finish': (call) => {
    move(call, call.number('RetreatId'), [40], 50, '买家确认收货');
    return 1;
  },

  'order.retreat.accept': (call) => {
    const row = move(call, call.number('Id'), [0], 10, '审核通过');
    sendTo(row, call.text('Address', WAREHOUSE));
  },
  'order.retreat.reject': (call) => void move(call, call.number('Id'), [0], -10, '审核不通过', call.text('Descs')),
  'order.retreat.toreceive': (call) => void move(call, call.number('RetreatId'), [20], 30, '确认收货'),
  'order.retreat.inventoryin': store,
  'order.retreat.refund': payBack,
  'order.retreat.tosend': replace,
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
        children: row.items.map((item) => ({
          GoodsName: lineOf(call.state, item).ProductName,
          Quantity: item.Quantity,
        })),
      })),
};
