import { type Call, refuse } from '../call.ts';
import { couponsOn, freightOf, type Line, pointsLimit, pointsWorth, quote, readLines } from '../cart/quote.ts';
import type { CartRow } from '../cart/seed.ts';
import { stamp } from '../dates.ts';
import { dueOf, isUnpaid, leftOf } from '../ledger.ts';
import { returnCoupon, spendCoupon } from '../marketing/coupons.ts';
import { runningPackage } from '../marketing/markets.ts';
import { cents, clean } from '../money.ts';
import { ORDER, type Payment, payText, sponsors } from '../payment/cashier.ts';
import { refundCredit } from '../payment/credit.ts';
import { pointsBalance, returnPoints, spendPoints } from '../payment/points.ts';
import { book } from '../payment/prestore.ts';
import { records, remove } from '../records.ts';
import { SITE } from '../site/site.ts';
import { promise } from '../stock/stock.ts';
import { readXml, type Xml } from '../xml.ts';
import { type Invoice, LOGISTICS, type Order, orderItem, PAY_NAMES, spreadDiscount, unitPrice } from './order.ts';

/** The carts that staff fill for stores. Their rows count on from those of the stores' own. */
export const pickings = records((): CartRow[] => []);

/** So long an order waits for its payment. */
export const PAY_HOUR = 3_600_000;

const now = () => stamp(new Date());
const amount = (xml: Xml | undefined, name: string) => Number(xml?.get(name)) || 0;

export const newOrderId = (call: Call): number => Math.max(9060, ...call.state.orders.map((one) => one.Id)) + 1;

/** The address, invoice and delivery that an order text names; orders of both kinds write them alike. */
export function readPlace(root: Xml) {
  const [to] = root.all('Consignee');
  const [invoice] = root.all('Invoice');
  const [delivery] = root.all('Delivery');
  const DeliveryId = amount(delivery, 'DeliveryId');
  const head = root.all('Buy')[0] ?? root;
  const point = PICK_POINTS.find((one) => one.Id === amount(head, 'PickPointId'));
  const fields = Object.fromEntries((invoice?.children ?? []).map((one) => [one.name, one.text]));
  return {
    RealName: to?.get('Name') ?? '',
    Mobile: to?.get('Mobile') ?? '',
    Province: to?.get('Province') ?? '',
    City: to?.get('City') ?? '',
    Area: to?.get('Area') ?? '',
    Address: to?.get('Address') ?? '',
    IsDelivery: amount(head, 'IsDelivery') ? (1 as const) : (0 as const),
    DeliveryId,
    DeliveryName1: LOGISTICS.find((one) => one.Id === DeliveryId)?.Name ?? '',
    DeliveryTime: delivery?.get('DeliveryTime') ?? '',
    PointId: point?.Id ?? 0,
    PointName: point?.Name ?? '',
    PointAddress: point ? point.Province + point.City + point.Area + point.Address : '',
    Invoice: {
      ...fields,
      InvType: amount(invoice, 'InvType'),
      TaxpayerType: amount(invoice, 'TaxpayerType'),
    } as Invoice,
  };
}

const point = (Id: number, Name: string, Area: string, Address: string, lng: number, lat: number) => ({
  Id,
  Name,
  Contact: '值班员',
  Tel: `0571-8800123${Id}`,
  Province: '浙江省',
  City: '杭州市',
  Area,
  Address,
  lng,
  lat,
});

export const PICK_POINTS = [
  point(1, '良渚总仓自提点', '余杭区', '良渚物流园6号库', 120.0418, 30.3791),
  point(2, '下沙分仓自提点', '钱塘区', '下沙街道8号大街12号', 120.3411, 30.3052),
  point(3, '文三路服务站', '西湖区', '文三路478号', 120.1207, 30.2779),
];

const textFor = (orders: Order[], payType: number) =>
  payText({
    payType,
    storeId: orders[0]?.StoreId ?? 0,
    sponsor: ORDER,
    ids: orders.map((one) => one.Id),
    number: orders[0]?.OddNumber ?? '',
    amount: cents(orders.reduce((sum, one) => sum + dueOf(one), 0)),
  });

/** The pay text of an order that has just been placed. */
export const firstPayText = (order: Order): string => textFor([order], order.PayTypeId);

/** The pay text for one or several open orders of one store. */
export function payTextOf(call: Call, orderIds: number[], payType?: number): string {
  const orders = orderIds.map((id) => call.state.orders.find((one) => one.Id === id) ?? refuse('订单不存在'));
  const storeId = orders[0]?.StoreId ?? refuse('请选择订单');
  if (orders.some((one) => one.StoreId !== storeId)) refuse('请选择同一客户的订单');
  if (call.caller.flag === 1 && storeId !== call.caller.partyId) refuse('订单不存在');
  if (orders.some((one) => !isUnpaid(one) || [-2, 0, 8].includes(one.Status))) refuse('订单已支付或已作废');
  return textFor(orders, payType || (orders[0]?.PayTypeId ?? 0));
}

const ordersOf = (call: Call, payment: Payment) => call.state.orders.filter((one) => payment.ids.includes(one.Id));

sponsors[ORDER] = {
  name: '订单',
  due: (call, payment) => {
    const open = ordersOf(call, payment).filter((one) => isUnpaid(one) && one.Status !== 8);
    // An order without anything to pay opens a record too: its result page shows it.
    if (open.length < payment.ids.length && !ordersOf(call, payment).every((one) => one.Payables === 0)) {
      refuse('订单已支付或已作废');
    }
    return cents(open.reduce((sum, one) => sum + dueOf(one), 0));
  },
  settle: (call, payment) => {
    const orders = ordersOf(call, payment);
    payment.shares = new Map(orders.map((one) => [one.Id, dueOf(one)]));
    for (const order of orders) markPaid(order, payment.PayName);
  },
};

export function markPaid(order: Order, payName: string): void {
  const { PaidMoney, PayName, PayTime } = order;
  if (PaidMoney > 0) order.Deposit = { PaidMoney, PayName, PayTime };
  Object.assign(order, { PaidMoney: order.Payables, PayTime: now(), PayName: payName });
  settlePaid(order);
}

/** An order that costs no more than was paid is paid, also one that costs nothing. */
export function settlePaid(order: Order): void {
  if (dueOf(order) > 0) return;
  Object.assign(order, { PayStatus: 1, PayEndTime: '' });
  if (order.Status === 1) order.Status = 5;
}

/** Whether goods can be had; what a special price has sold is counted. */
export function claim(lines: Pick<Line, 'product' | 'goods' | 'AuxQty' | 'AuxRate' | 'flash'>[]): void {
  const short = lines.find((one) => one.product.ZeroStockBuy !== 1 && one.goods.Stock < one.AuxQty * one.AuxRate);
  if (short) refuse(`${short.product.ProductName}库存不足`);
  const gone = lines.find((one) => one.product.Shelved !== 1);
  if (gone) refuse(`${gone.product.ProductName}已下架`);
  for (const line of lines) if (line.flash) line.flash.BuyQuantity += line.AuxQty * line.AuxRate;
}

/** The status in which an order begins. */
export function firstStatus(payType: number, payables: number, byClerk: boolean): number {
  if (byClerk) return 0;
  if (payType === 5) return 3;
  return payType === 1 || payables === 0 ? 5 : 1;
}

/** Places the order that the app has written; whatever it refuses leaves everything as it was. */
export function placeOrder(call: Call, root: Xml, storeId: number, byClerk: boolean): Order {
  const { state } = call;
  if (!state.stores.some((one) => one.Id === storeId)) refuse('客户不存在');
  const [buy] = root.all('Buy');
  const get = (name: string) => buy?.get(name) ?? '';
  const priced = quote(state, readLines(state, readXml(get('ProductInfo')), storeId));
  if (!priced.lines.length) refuse('订单没有商品');
  const inCart = [...state.carts, ...pickings(call)].filter((row) => row.StoreId === storeId);
  const isGone = (line: Line) => !inCart.some((row) => row.Id === line.cartId && row.GoodsId === line.goods.GoodsId);
  if (priced.lines.some((line) => line.cartId && isGone(line))) refuse('商品已不在购物车中，请重新结算');
  for (const line of priced.lines) if (line.DiscountType === 5) runningPackage(state, line.DiscountId);
  const place = readPlace(root);

  const couponId = amount(buy, 'CouponIds');
  const coupon = couponsOn(call, storeId, priced).find((one) => one.IssueId === couponId);
  if (couponId && !coupon?.DiscountAmount) refuse('优惠券不可用');
  const points = amount(buy, 'AccountDeductionIntegral');
  const balance = pointsBalance(call, storeId) - priced.points;
  if (balance < 0 || points > Math.min(balance, pointsLimit(priced.amount))) refuse('可用积分不足');
  const goodsDue = cents(priced.amount - priced.discount - (coupon?.DiscountAmount ?? 0));
  const rate = get('DiscountType') === 'Rebate' ? amount(buy, 'Rebate') : 0;
  const agreed = rate > 0 ? goodsDue * (1 - rate) : get('DiscountType') === 'Mins' ? amount(buy, 'Minus') : 0;
  const due = clean(goodsDue - agreed - pointsWorth(points));
  const Freight = place.IsDelivery ? freightOf(storeId, due) : 0;
  const Taxes = amount(buy, 'Taxes');
  const Payables = cents(due + Freight + Taxes);
  if (Math.abs(Payables - amount(buy, 'Payables')) > 0.011) refuse('订单金额已变化，请重新结算');

  const Id = newOrderId(call);
  const OddNumber = `${now().slice(0, 10).replaceAll('-', '')}${Id}`;
  claim(priced.lines);
  if (points + priced.points > 0) spendPoints(call, storeId, points + priced.points, OddNumber);
  if (coupon) spendCoupon(call, storeId, coupon.IssueId, OddNumber);
  for (const rows of [state.carts, pickings(call)]) {
    remove(rows, (row) => row.StoreId === storeId && priced.lines.some((line) => line.cartId === row.Id));
  }

  const [remarks] = root.all('GoodsRemarks');
  const Children = priced.lines.map((line, at) => ({
    ...orderItem(Id * 10 + at, Id, line.product, line.goods, line.AuxQty),
    Price: unitPrice(line.AuxPrice, line.AuxRate),
    Quantity: line.AuxQty * line.AuxRate,
    AuxPrice: line.AuxPrice,
    AuxUnit: line.AuxUnit,
    AuxRate: line.AuxRate,
    AuxSalesIntegral: line.AuxPoints,
    BuyRemark:
      remarks
        ?.all('GoodsRemark')
        .find((one) => amount(one, 'GoodsId') === line.goods.GoodsId)
        ?.get('BuyRemark') ?? '',
  }));
  const gifts = priced.gifts.map((gift, at) => ({
    ...orderItem(Id * 10 + Children.length + at, Id, gift.product, gift.goods, gift.Quantity / gift.product.AuxRate),
    Price: 0,
    AuxPrice: 0,
    IsGift: 1 as const,
    GiftTypeText: '赠品',
  }));
  spreadDiscount(Children, cents(priced.discount + agreed + (coupon?.DiscountAmount ?? 0) + pointsWorth(points)));
  const payType = amount(buy, 'PayTypeId') || 1;
  const Status = firstStatus(payType, Payables, byClerk);
  const [own] = root.all('CustomizeFields');
  return fileOrder(call, {
    Id,
    OddNumber,
    StoreId: storeId,
    SourceName: call.caller.flag === 1 ? '手机端' : '业务员代下单',
    Status,
    PayTypeId: payType,
    ...place,
    ProductAmount: priced.amount,
    CouponDiscount: coupon?.DiscountAmount ?? 0,
    OrderDiscount: cents(priced.discount + agreed),
    DiscountDesc: priced.notes.join('<BR />'),
    Freight,
    Taxes: cents(Taxes),
    Payables,
    PayableIntegral: priced.points,
    DeductionIntegral: points,
    BuyRemark: get('BuyRemark'),
    attachmentTable: get('BuyFile')
      .split(',')
      .filter(Boolean)
      .map((Url) => ({ Url })),
    CustomizeFields: ownFields(own),
    Children: [...Children, ...gifts],
  });
}

type NewOrder = Partial<Order> &
  ReturnType<typeof readPlace> &
  Pick<Order, 'Id' | 'OddNumber' | 'StoreId' | 'Status' | 'PayTypeId' | 'Payables' | 'Children' | 'ProductAmount'>;

/** Enters an order that is about to begin into the books: its goods are promised. */
export function fileOrder(call: Call, fields: NewOrder): Order {
  const { StoreId, Status, PayTypeId, Payables, Children } = fields;
  const store = call.state.stores.find((one) => one.Id === StoreId) ?? refuse('客户不存在');
  const bought = Children.filter((one) => !one.IsGift);
  const order: Order = {
    UserId: StoreId,
    UserName: store.Name,
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    SellerName: SITE.name,
    ClerkId: store.ClerkId,
    SourceName: '',
    AddTime: now(),
    PayStatus: Payables === 0 ? 1 : 0,
    PayName: PAY_NAMES[PayTypeId] ?? '',
    PayTime: '',
    PayEndTime: Status === 1 ? stamp(new Date(Date.now() + PAY_HOUR)) : '',
    OrderType: '普通订单',
    OrderTypeId: 0,
    CancelStatus: 1,
    CancelReason: '',
    ProductNum: bought.reduce((sum, one) => sum + one.AuxQty, 0),
    Weight: cents(bought.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
    CouponDiscount: 0,
    OrderDiscount: 0,
    DiscountDesc: '',
    Freight: 0,
    Taxes: 0,
    PaidMoney: 0,
    Refunded: 0,
    PayableIntegral: 0,
    DeductionIntegral: 0,
    BuyRemark: '',
    IsComment: 0,
    IsRetreatAuthor: 1,
    RetreatCount: 0,
    FreeFreight: 0,
    Proprietor: SITE.Proprietor,
    ProprietorId: SITE.ProprietorId,
    IsAlone: 1,
    Credentials: '',
    SignPicture: '',
    attachmentTable: [],
    CustomizeFields: [],
    Dispatchs: [],
    ...fields,
  };
  call.state.orders.unshift(order);
  for (const item of Children) promise(call.state, item.GoodsId, item.Quantity);
  return order;
}

/** The order fields that this site adds. */
export const OWN_FIELDS = [
  {
    Id: 1,
    FieldName: '门店收货时段',
    FieldType: 'select',
    Express: '',
    Placeholder: '请选择',
    IsRequired: 0,
    Value: '',
    Items: { 1: '不限', 2: '上午', 3: '下午' } as Record<string, string>,
  },
  {
    Id: 2,
    FieldName: '采购单号',
    FieldType: 'text',
    Express: 'letter_number',
    Placeholder: '选填，字母和数字',
    IsRequired: 0,
    Value: '',
  },
];

/** The site's own fields as an order keeps them. */
export const ownFields = (xml: Xml | undefined) =>
  (xml?.children ?? []).map((field) => ownField(field.name, field.text));

function ownField(name: string, value: string) {
  const Id = Number(name.replace(/^\D+/, ''));
  const field = OWN_FIELDS.find((one) => one.Id === Id);
  return {
    Id,
    FieldName: field?.FieldName ?? name,
    FieldType: field?.FieldType ?? 'text',
    ChooseValue: field?.Items?.[value] ?? value,
  };
}

/** Voids an order: its goods are back in stock, its points and its money with the store. */
export function voidOrder(call: Call, order: Order, reason: string): void {
  if ([-2, 6, 7, 8, 10].includes(order.Status)) refuse('已发货、已完成、已作废的订单不能再取消');
  refund(call, order, order.PaidMoney, order.PayTypeId === 3 ? order : undefined);
  returnCoupon(call, order.OddNumber);
  for (const item of order.Children) promise(call.state, item.GoodsId, -leftOf(item));
  returnPoints(call, order, order.DeductionIntegral + order.PayableIntegral);
  Object.assign(order, {
    Voided: order.PaidMoney > 0 ? { Amount: order.PaidMoney, Time: now() } : undefined,
    Status: 8,
    PaidMoney: 0,
    PayStatus: 0,
    CancelStatus: 2,
    CancelReason: reason,
    PayEndTime: '',
  });
}

/** Gives money back: to the credit line that paid `order`, as far as the store still owes there, else to the store's balance. */
export function refund(call: Call, of: { StoreId: number; OddNumber: string }, money: number, order?: Order): void {
  if (money <= 0) return;
  const DepositMoney = cents(money - (order ? refundCredit(call, order, money) : 0));
  if (DepositMoney > 0) book(call, of.StoreId, { PayName: '退款', Remark: `${of.OddNumber}退款`, DepositMoney });
}
