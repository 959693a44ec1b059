import { type Call, type Operations, Refusal, refuse } from '../call.ts';
import {
  amountOf,
  couponsOn,
  findGoods,
  freightOf,
  pointsLimit,
  pointsWorth,
  quote,
  readLines,
} from '../cart/quote.ts';
import { cartRow } from '../cart/seed.ts';
import { clerkOf } from '../customers/standing.ts';
import { stamp } from '../dates.ts';
import { counts, dueOf, isOwed, isUnpaid, sumOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { creditOf } from '../payment/credit.ts';
import { pointsBalance } from '../payment/points.ts';
import { records } from '../records.ts';
import { SITE, TAX_RATES } from '../site/site.ts';
import { readXml } from '../xml.ts';
import { byId, byNumber, decode, own } from './finding.ts';
import { type Dispatch, type Order, PAY_NAMES } from './order.ts';
import { firstPayText, firstStatus, OWN_FIELDS, payTextOf, pickings, placeOrder, voidOrder } from './orderBook.ts';
import { hand, receive, receivedOf, stopShipping, underWay } from './shipping.ts';

const isComplete = (order: Order) => order.Children.every((one) => one.RefuQuantity >= one.Quantity);

/** What a buyer pays before it is shipped; what he owes for goods that he has stands in a list of its own. */
const toPay = (order: Order) => isOwed(order) && order.Status < 6 && ![1, 5].includes(order.PayTypeId);
const isArrear = (order: Order) => isOwed(order) && order.Status >= 6;

/** What the tabs of the order lists show, by their codes. */
const FILTERS: Record<string, (order: Order) => boolean> = {
  '-1': () => true,
  '-5': (order) => order.Status === 0,
  '3': (order) => order.Status === 3 && !toPay(order),
  '1': toPay,
  '5': (order) => [1, 2, 4, 5, 10].includes(order.Status) && !toPay(order) && order.CancelStatus !== 0,
  '6': (order) => order.Status === 6 || order.Status === 10,
  '7': (order) => order.Status === 7,
  '8': (order) => order.Status === 8,
  '11': (order) => order.CancelStatus === 0,
  '0': (order) => order.PayStatus === 1,
  '-2': (order) => isUnpaid(order) && [1, 5].includes(order.PayTypeId) && ![0, 8].includes(order.Status),
  '-3': (order) => order.PayStatus === 2,
  '-4': (order) => order.PayStatus === 3,
  '60': (order) => [6, 10].includes(order.Status),
};

const waitsForComment = (order: Order) => order.Status === 7 && !order.IsComment && !isComplete(order);

/** The orders that a call's fields ask for: those of a store, or the supplier's under its filters. */
function search(call: Call): Order[] {
  const store = call.account?.flag === 1 ? call.account.partyId : call.number('FromFKId') || call.number('StoreId');
  const has = (text: string, field: string) => text.includes(call.text(field));
  const goods = (order: Order) => order.Children.map((one) => one.ProductName + one.GoodsCode).join('\n');
  const since = call.text('StartOrderAddTime');
  const until = call.text('EndOrderAddTime');
  const pays = call.number('PayTypeId');
  // Stores ask without their login.
  const clerk = call.account ? clerkOf(call) : 0;
  const [level, type] = [call.number('LevelId'), call.number('TypeId')];
  const buyers = call.state.stores.filter((one) => (!level || one.LevelId === level) && (!type || one.TypeId === type));
  const kind = call.text('OrderType');
  return call.state.orders.filter(
    (order) =>
      order.Status !== -2 &&
      (!store || order.StoreId === store) &&
      has(`${order.OddNumber} ${order.UserName} ${order.SourceName}`, 'SearchKeyword') &&
      has(order.Province + order.City + order.Area + order.Address, 'ConsigneeAddress') &&
      has(`${order.RealName} ${order.Mobile}`, 'ConsigneeKeyword') &&
      has(order.RealName, 'Consignee') &&
      has(order.Mobile, 'Mobile') &&
      has(order.UserName, 'CustomerName') &&
      has(goods(order), 'ProductKeyword') &&
      (!since || order.AddTime >= since) &&
      (!until || order.AddTime <= until) &&
      (!pays || order.PayTypeId === pays) &&
      (!kind || order.OrderType === kind) &&
      ((!level && !type) || buyers.some((one) => one.Id === order.StoreId)) &&
      (!clerk || order.ClerkId === clerk),
  );
}

/** Staff collect all that is owed, and the list of a day or a month holds the orders of which its figures tell. */
function filterOf(call: Call, code: string): (order: Order) => boolean {
  // Not every call of theirs carries a login; only they name the seller.
  const isStaff = call.account ? call.account.flag !== 1 : call.number('ToFKId') > 0;
  if (code === '1' && isStaff) return isOwed;
  if (code === '-1' && call.text('StartOrderAddTime')) return counts;
  return FILTERS[code] ?? (() => true);
}

function list(call: Call) {
  if (!call.number('FromFKId')) call.caller;
  const shown = filterOf(call, call.text('Status', '-1'));
  const uncommented = call.text('IsComment') === '0';
  const rows = search(call).filter((order) => shown(order) && (!uncommented || waitsForComment(order)));
  return { count: rows.length, data: call.page(rows) };
}

function count(call: Call) {
  const rows = search(call);
  const names = { SubmitCount: '-5', WaitConfirmCount: '3', NotPayCount1: '1', NotPayCount2: '-2', SendCount: '5' };
  const more = { ReceiptCount: '6', EndCount: '7', CancelCount: '8', QXZCount: '11', PayCount: '0' };
  const last = { AccountedCount: '-3', PartialPayCount: '-4', AllOrderCount: '-1' };
  const result: Record<string, number> = {};
  const add = (name: string, found: Order[]) => {
    result[name] = found.length;
    result[name.replace('Count', 'Amount')] = sumOf(found, (one) => one.Payables);
  };
  for (const [name, code] of Object.entries({ ...names, ...more, ...last }))
    add(name, rows.filter(filterOf(call, code)));
  add('WaitCommentCount', rows.filter(waitsForComment));
  return result;
}

/** An order with its lines under both names that the app reads; what there is of their goods counts in the buyer's own. */
const detail = (call: Call, order: Order) => {
  const Children = order.Children.map((item) => {
    const stock = findGoods(call.state, item.GoodsId)?.goods.Stock ?? 0;
    return { ...item, Stock: stock + item.Quantity - item.SippingQuantity };
  });
  const TaxRate = order.Taxes > 0 ? (TAX_RATES[order.Invoice?.InvType ?? 0] ?? 0) / 100 : 0;
  return [{ ...order, OrderDeliveryId: order.DeliveryId, TaxRate, Children, children: Children }];
};

/** What the confirmation page is told about the goods that it asked for. */
function confirm(call: Call) {
  const { state } = call;
  const storeId = call.number('StoreId');
  const source = call.text('Productinfo');
  const priced = quote(state, readLines(state, readXml(source), storeId));
  if (!priced.lines.length) refuse('请选择需要购买的商品！');
  const coupons = couponsOn(call, storeId, priced);
  const [best] = coupons;
  const couponDiscount = best?.DiscountAmount ?? 0;
  const balance = pointsBalance(call, storeId);
  const points = Math.max(0, Math.min(balance - priced.points, pointsLimit(priced.amount)));
  const due = cents(priced.amount - priced.discount - couponDiscount);
  const products = [...new Set(priced.lines.map((line) => line.product))];
  const types = [2, 1, ...(creditOf(call, storeId) ? [3] : []), 4, 5];
  confirmations(call).count += 1;
  return {
    TotalAmount: priced.amount,
    DiscountAmount: priced.discount,
    Payables: cents(due + freightOf(storeId, due)),
    PayableIntegral: priced.points,
    Quantity: priced.lines.reduce((sum, line) => sum + line.AuxQty, 0),
    DeductionIntegral: points,
    AccountIntegral: balance,
    DeductionTotal: pointsWorth(points),
    PayTypeId: 2,
    PayTypes: types.map((Id) => ({ Id, TypeName: PAY_NAMES[Id] })),
    CouponIds: couponDiscount ? best?.IssueId : 0,
    CouponsCount: coupons.filter((one) => one.DiscountAmount > 0).length,
    Coupons: coupons.map((one) => ({
      CouponsId: one.IssueId,
      Name: one.Name,
      DiscountMode: one.DiscountMode,
      DiscountValue: one.DiscountValue,
      BaseQuantity: one.MinimumValue,
      DiscountAmount: one.DiscountAmount,
      StartTime: one.StartTime,
      EndTime: one.EndTime,
      IsShow: one.DiscountAmount > 0 ? 1 : 0,
    })),
    ProductIds: products.map((one) => one.ProductId).join(','),
    // The number comes back with the order, so that an order sent twice is known.
    ProductInfo: `<Confirm>${confirmations(call).count}</Confirm>${source}`,
    IsDelivery: 1,
    Freight: freightOf(storeId, due),
    Suppliers: [
      {
        SupplierId: SITE.ProprietorId,
        SupplierName: SITE.name,
        SettleType: 0,
        FreeFreight: 0,
        Quantity: priced.lines.reduce((sum, line) => sum + line.AuxQty, 0),
        Products: products.map((product) => ({
          ProductId: product.ProductId,
          ProductName: product.ProductName,
          ZeroStockBuy: product.ZeroStockBuy,
          Goods: priced.lines
            .filter((line) => line.product === product)
            .map((line) => ({
              GoodsId: line.goods.GoodsId,
              ProductId: product.ProductId,
              DefaultPic: line.goods.DefaultPic,
              ProductName: product.ProductName,
              SpecValue: line.goods.SpecValue,
              Quantity: line.AuxQty * line.AuxRate,
              Amount: amountOf(line),
              Weight: product.Weight,
              IsGift: 0,
              FreeFreight: 0,
              BuyRemark: '',
              Unit: product.Unit,
              AuxPrice: line.AuxPrice,
              AuxQty: line.AuxQty,
              AuxUnit: line.AuxUnit,
              AuxRate: line.AuxRate,
              AuxSalesIntegral: line.AuxPoints,
              Discount: 0,
              DiscountType: line.DiscountType,
            })),
          ProGifts: priced.gifts
            .filter((gift) => gift.from === product)
            .map((gift) => ({
              ProductId: gift.product.ProductId,
              PriProductId: product.ProductId,
              GoodsId: gift.goods.GoodsId,
              Name: gift.product.ProductName,
              Quantity: gift.Quantity,
              BuyRemark: '',
              TypeId: 1,
              TypeName: '赠品',
            })),
        })),
      },
    ],
  };
}

interface Placement {
  Id: number;
  confirmation: string;
  storeId: number;
  at: number;
  order?: Order;
  reason: string;
}

const confirmations = records(() => ({ count: 0 }));
const placements = records((): Placement[] => []);
/** What places their orders: records hold nothing that can't be copied. */
const going = new WeakMap<Placement, () => void>();

/** Places an order once for each confirmation, and answers with the number under which its outcome is told. */
function submit(call: Call): number {
  const account = call.caller;
  const storeId = account.flag === 1 ? account.partyId : call.number('StoreId');
  const [root] = call.xml('order').all('root');
  const [buy] = root?.all('Buy') ?? [];
  if (!root || !buy) return refuse('订单内容不正确');
  const confirmation = readXml(buy.get('ProductInfo')).get('Confirm') || refuse('订单内容不正确');
  const known = placements(call).find((one) => one.confirmation === confirmation && one.storeId === storeId);
  if (known && !known.reason) return known.Id;
  const go = () => {
    if (placement.order || placement.reason) return;
    try {
      placement.order = placeOrder(call, root, storeId, call.number('IsClerk') === 1);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      placement.reason = error.message;
    }
  };
  const Id = placements(call).length + 1;
  const placement: Placement = { Id, confirmation, storeId, at: Date.now(), reason: '' };
  going.set(placement, go);
  placements(call).push(placement);
  if (call.state.scenario !== 'slowOrders') go();
  return placement.Id;
}

/** Places what is still waiting for it in the scenario `slowOrders`. */
export function placeOrders(call: Call): void {
  for (const placement of placements(call)) going.get(placement)?.();
}

/** In the scenario `slowOrders` an order takes its time, and is there once this tells of it. */
function outcome(call: Call) {
  const { caller, state } = call;
  const found = placements(call).find((one) => one.Id === call.number('FoundOrderId'));
  if (!found || (caller.flag === 1 && caller.partyId !== found.storeId)) return refuse('订单不存在');
  if (state.scenario === 'slowOrders' && Date.now() - found.at < 600) return [{ IsBack: 0 }];
  going.get(found)?.();
  if (!found.order) return [{ IsBack: 1, Success: 0, Content: found.reason }];
  const { OddNumber } = found.order;
  return [{ IsBack: 1, Success: 1, Content: { Result: 1, Data: firstPayText(found.order), Error: '', OddNumber } }];
}

/** An unpaid order is void at once; a paid one waits for the supplier. -2: too late. */
function cancel(call: Call): number {
  const order = own(call, byId(call), 'FKId');
  if ([-2, 6, 7, 8, 10].includes(order.Status)) return -2;
  const reason = call.text('OtherCause') || call.text('Cause');
  if (order.PaidMoney > 0) {
    if (call.number('FKFlag', 1) !== 1) refuse('订单已付款，请由客户申请取消');
    Object.assign(order, { CancelStatus: 0, CancelReason: `申请取消：${reason}` });
  } else voidOrder(call, order, reason);
  return 1;
}

/** Submits an order that was only saved. */
function submitSaved(call: Call, order: Order): void {
  if (order.Status !== 0) refuse('订单已提交');
  const payType = call.number('PayTypeId') || order.PayTypeId;
  const to = call.state.addresses.find((one) => one.Id === call.number('AddressId') && one.StoreId === order.StoreId);
  if (to) {
    const { Name: RealName, Mobile, Province, City, Area, Address } = to;
    Object.assign(order, { RealName, Mobile, Province, City, Area, Address });
  }
  for (const remark of call.xml('GoodsRemarks').all('GoodsRemarks')[0]?.all('GoodsRemark') ?? []) {
    for (const item of order.Children) {
      if (item.GoodsId === Number(remark.get('GoodsId'))) item.BuyRemark = remark.get('BuyRemark');
    }
  }
  const Status = firstStatus(payType, dueOf(order), false);
  const PayEndTime = Status === 1 ? stamp(new Date(Date.now() + 3_600_000)) : '';
  Object.assign(order, { PayTypeId: payType, PayName: PAY_NAMES[payType], Status, PayEndTime });
}

/** Puts what can still be had into the store's cart again. */
function buyAgain(call: Call): void {
  const order = own(call, byId(call), 'FKId');
  const { carts } = call.state;
  const wanted = order.Children.filter((one) => !one.IsGift).flatMap((item) => {
    const found = findGoods(call.state, item.GoodsId);
    return found?.product.Shelved && found.goods.Stock >= item.AuxRate ? [{ ...found, item }] : [];
  });
  if (!wanted.length) refuse('商品已下架或库存不足');
  for (const { product, goods, item } of wanted) {
    const known = carts.find(
      (one) => one.StoreId === order.StoreId && one.GoodsId === goods.GoodsId && !one.DiscountType,
    );
    const Id = Math.max(0, ...carts.map((one) => one.Id), ...pickings(call).map((one) => one.Id)) + 1;
    const row = known ?? cartRow(Id, order.StoreId, product, goods, 0);
    // In the unit of the order, or in the smaller one that the cart holds already; a part of a box in pieces.
    const unit = row.AuxQty && row.AuxRate < item.AuxRate ? row : item;
    const pieces = Math.min(goods.Stock, row.AuxQty * row.AuxRate + item.AuxQty * item.AuxRate);
    const { AuxUnit, AuxRate } = pieces < unit.AuxRate ? { AuxUnit: product.Unit, AuxRate: 1 } : unit;
    Object.assign(row, { AuxUnit, AuxRate, AuxQty: Math.floor(pieces / AuxRate), IsChecked: 1 });
    if (!known) carts.push(row);
  }
}

const dispatchOf = (order: Order, id: number) =>
  order.Dispatchs.find((one) => one.Id === id) ?? refuse('获取订单发货信息失败');

/** The parcel that a call hands over: once. */
function handed(call: Call, order: Order): Dispatch {
  const dispatch = dispatchOf(order, call.number('DispatchId'));
  return dispatch.Status ? refuse('客户已收货') : dispatch;
}

export const operations: Operations = {
  'order.trade.calc': confirm,
  'order.customizefields.get': () => OWN_FIELDS,
  'order.trade.submits': submit,
  'order.trade.selectorder': outcome,

  'order.order.listbybuyers': list,
  'order.order.count': count,
  'order.trade.getorderinfo': (call) =>
    detail(call, own(call, byNumber(call, decode(call.text('OddNumber'))), 'FromFKId')),
  'order.trade.getpayendtime': (call) => byId(call).PayEndTime || refuse('订单无需在线支付'),
  'order.trade.invoiceinfo': (call) => {
    const { Invoice } = own(call, byId(call), 'FKId');
    return Invoice ? [Invoice] : [];
  },
  'order.trade.dispatchinfo': (call) => {
    const order = own(call, byId(call), 'FKId');
    const goods = (id: number) => order.Children.find((one) => one.Id === id);
    return order.Dispatchs.map(({ Items, ...dispatch }) => ({
      ...dispatch,
      childs: Items.map(({ OrderItemId, Quantity }) => {
        const { BarCode, Name, SpecValue } = goods(OrderItemId) ?? {};
        return { BarCode, Name, SpecValue, Quantity, childs: [] };
      }),
    }));
  },

  'order.trade.savecred': (call) => void Object.assign(byId(call), { Credentials: call.text('Credentials') }),
  'order.sign.picture': (call) =>
    void Object.assign(own(call, byId(call), 'FKId'), { SignPicture: call.text('ImageUrl') }),
  'order.attachment.save': (call) => {
    const order = own(call, byId(call), 'FKId');
    order.attachmentTable.push(...call.list('pics').map((Url) => ({ Url })));
  },

  'order.trade.keepbuy': buyAgain,
  'order.trade.cancel': cancel,
  'order.trade.immediatelypay': (call) => ({ Result: 1, Data: payTextOf(call, [call.number('OrderId')]) }),
  'order.trade.mergepay': (call) => ({
    Result: 1,
    Data: payTextOf(call, call.list('OrderIds').map(Number), call.number('PayTypeId')),
  }),
  'order.trade.chkreceivingnew': (call) => {
    const order = byNumber(call, call.text('OddNumber'));
    if (order.StoreId !== call.number('fkid')) refuse('订单不存在');
    return receive(call, order, underWay(order));
  },
  /** Staff receive for the store, one dispatch or all. */
  'order.trade.chkreceiving': (call) => {
    const order = byNumber(call, call.text('OddNumber'));
    const id = call.number('DispatchId');
    return receive(
      call,
      order,
      underWay(order).filter((one) => !id || one.Id === id),
    );
  },
  'order.trade.submitorder': (call) => submitSaved(call, own(call, byId(call), 'StoreId')),
  'order.trade.mergesubmit': (call) => {
    const orders = call.list('OrderIds').map((id) => own(call, byId(call, Number(id)), 'StoreId'));
    if (!orders.length) refuse('请选择订单');
    if (orders.some((order) => order.Status !== 0)) refuse('订单已提交');
    for (const order of orders) submitSaved(call, order);
  },
  'order.trade.logicaldelorder': (call) => {
    const order = own(call, byId(call), 'FKId');
    if (order.Status !== 8 || order.PayStatus !== 0) refuse('只能删除已作废的订单');
    order.Status = -2;
  },

  'order.arrears.page': (call) => {
    const store = call.caller.flag === 1 ? call.caller.partyId : call.number('FKId');
    const word = call.text('Keyword');
    const rows = call.state.orders.filter(
      (one) => one.StoreId === store && isArrear(one) && one.OddNumber.includes(word),
    );
    return { count: rows.length, data: call.page(rows) };
  },
  'order.arrears.repay': (call) => payTextOf(call, call.list('OrderIds').map(Number), 2),

  'order.adjust.getshippedquantity': (call) =>
    byId(call).Dispatchs.map(({ Id, LogisticsName, LogisticsOdd, DeliveryTime }) => ({
      Id,
      LogisticsName,
      LogisticsOdd,
      DeliveryTime,
    })),
  'order.trade.orderinfo': (call) => {
    const order = byNumber(call, decode(call.text('OddNumber')));
    const { Items } = dispatchOf(order, call.number('DispatchId'));
    const children = order.Children.map((item) => ({
      ...item,
      ShippedQuantity: Items.find(({ OrderItemId }) => OrderItemId === item.Id)?.Quantity ?? 0,
      ReceivedQuantity: receivedOf(order, item.Id),
      SalesPrice: item.Price,
    }));
    return [{ ...order, children, Children: undefined }];
  },
  'order.adjust.get': (call) => {
    const order = byId(call);
    const saved = dispatchOf(order, call.number('DispatchId')).Items.filter((one) => one.AfterQuantity !== undefined);
    return saved.length ? [{ OrderInfo: [{ Id: order.Id, OrderItem: saved }] }] : [];
  },
  'order.adjust.save': (call) => {
    const { Items } = handed(call, byId(call));
    for (const one of call.xml('OrderItems').all('OrderItem')) {
      const item = Items.find((row) => row.OrderItemId === Number(one.get('OrderItemId')));
      if (item) item.AfterQuantity = Number(one.get('AfterQuantity'));
    }
    return 1;
  },
  'order.adjust.confirm': (call) => {
    const order = byId(call);
    const dispatch = handed(call, order);
    const [sent] = call.xml('OrderItems').all('Orders')[0]?.all('Order')[0]?.all('OrderItems') ?? [];
    const given = new Map((sent?.all('OrderItem') ?? []).map((one) => [Number(one.get('Id')), one.get('Quantity')]));
    hand(call, order, dispatch, (id) => (given.has(id) ? Number(given.get(id)) : undefined));
    if (call.text('IsDelivery') === 'true') stopShipping(call, order);
    return 1;
  },
};
