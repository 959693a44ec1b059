import { type Call, type Operations, refuse } from '../call.ts';
import { dueOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { returns } from '../returns/returns.ts';
import { SITE } from '../site/site.ts';
import { byId, staffOf } from './finding.ts';
import { logOf } from './log.ts';
import type { Order, OrderItem } from './order.ts';

/** The money of an order: what came in, and what has gone or will go back. */
function funds(call: Call) {
  const order = byId(call);
  const store = call.state.stores.find((one) => one.Id === order.StoreId);
  const { Voided } = order;
  const Amount = Voided?.Amount ?? order.PaidMoney;
  const Receive = Amount > 0 && {
    TradeNumber: `ZF${order.OddNumber}`,
    Amount,
    PayMethod: order.PayName,
    AddTime: order.PayTime,
    PayerName: order.UserName,
    PayAccount: store?.Tel,
    BankName: '',
    BankAccount: '',
    Remark: '',
  };
  // Goods that were still owed for cost nothing any more: no money goes back for them.
  const Refund = returns(call)
    .filter((row) => row.items.some((item) => item.OrderId === order.Id) && row.ReType === 1 && row.Status >= 0)
    .filter((row) => row.Status < 50 || row.Refunded > 0 || row.Integral > 0)
    .map((row) => ({
      OddNumber: row.OddNumber,
      Amount: row.Status < 50 ? row.Amount : row.Refunded,
      ApplyTime: row.AddTime,
      Integral: row.Integral,
      RefundType: row.RefundType,
      AccountName: row.AccountName,
      BankName: row.BankName,
      Account: row.Account,
      Status: row.Status === 50 ? 4 : row.Status === 30 ? 3 : 2,
      ApplyDesc: row.Reason,
    }));
  const back = Voided && {
    OddNumber: `TK${order.OddNumber}`,
    Amount: Voided.Amount,
    ApplyTime: Voided.Time,
    Integral: 0,
    RefundType: order.PayName === '授信支付' ? 3 : 0,
    AccountName: '',
    BankName: '',
    Account: '',
    Status: 4,
    ApplyDesc: order.CancelReason,
  };
  return [{ Receive: Receive ? [Receive] : [], Refund: back ? [back, ...Refund] : Refund }];
}

const PAID = ['未付款', '已付款', '待入账', '部分付款'];

/** Paper shows what it is given, so money comes as text with its cents. */
const onPaper = (sums: Record<string, number>) =>
  Object.fromEntries(Object.entries(sums).map(([name, sum]) => [name, sum.toFixed(2)]));

const head = (call: Call, order: Order) => ({
  ...order,
  ...onPaper({
    ProductAmount: order.ProductAmount,
    OrderDiscount: order.OrderDiscount,
    Taxes: order.Taxes,
    CouponDiscount: order.CouponDiscount,
    Freight: order.Freight,
    Payables: order.Payables,
    UnpaidMoney: dueOf(order),
  }),
  TypeName: order.OrderType,
  PayStatusText: PAID[order.PayStatus],
  UserAccount: call.state.stores.find((one) => one.Id === order.StoreId)?.Tel ?? '',
  ConsigneeName: order.RealName,
  ConsigneeMobile: order.Mobile,
  ConsigneeProvince: order.Province,
  ConsigneeCity: order.City,
  ConsigneeArea: order.Area,
  ConsigneeAddress: order.Address,
  ConsigneePostCode: '',
  SellerSite: '',
  SellerAddress: '浙江省杭州市余杭区良渚物流园6号库',
  SellerTel: '0571-88001234',
  Dispatcher: call.caller.name,
  ClerkName: call.state.staff.find((one) => one.Id === order.ClerkId)?.Name ?? '',
  SellerName: SITE.name,
});

const printed = (item: OrderItem, quantity = item.Quantity) => ({
  ...item,
  AuxQty: quantity / item.AuxRate,
  ...onPaper({ AuxPrice: item.AuxPrice, Payables: cents((item.AuxPrice / item.AuxRate) * quantity) }),
});

function printDispatch(call: Call) {
  staffOf(call);
  const id = call.number('ids');
  const order = call.state.orders.find((one) => one.Dispatchs.some((row) => row.Id === id)) ?? refuse('发货单不存在');
  const dispatch = order.Dispatchs.find((row) => row.Id === id) ?? refuse('发货单不存在');
  const items = dispatch.Items.flatMap(({ OrderItemId, Quantity }) => {
    const item = order.Children.find((one) => one.Id === OrderItemId);
    return item ? [printed(item, Quantity)] : [];
  });
  const DepotName = call.state.depots.find((one) => one.Id === dispatch.DepotId)?.Name ?? '';
  const { OddNumber: OrderNumber, DeliveryTime, LogisticsName, LogisticsOdd } = dispatch;
  const parcel = { OrderNumber, DeliveryTime, LogisticsName, LogisticsOdd, DepotName, Remark: '' };
  const counted = { OrderProductNum: order.ProductNum, TotalCount: items.reduce((sum, one) => sum + one.AuxQty, 0) };
  const route = { IsSelfDispatch: 0, RouteName: '', VehicleName: '', DriverName: '' };
  return { info: [{ ...head(call, order), ...parcel, ...counted, ...route, OrderProductWeight: order.Weight }], items };
}

export const operations: Operations = {
  'order.trade.receiverefundinfo': funds,
  'order.trade.loginfo': (call) => logOf(byId(call)),
  'order.print.buy': (call) => {
    staffOf(call);
    const order = byId(call, call.number('ids'));
    return { info: [head(call, order)], items: order.Children.map((item) => printed(item)) };
  },
  'order.print.dispatch': printDispatch,
};
