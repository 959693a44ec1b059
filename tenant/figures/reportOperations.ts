import { type Call, type Operations, refuse } from '../call.ts';
import { clerkOf, customersOf, standings } from '../customers/standing.ts';
import { visitRow, visits } from '../customers/visits.ts';
import { groupBy, receiptsOf, salesOf, soldOf, sumOf } from '../ledger.ts';
import { KINDS } from '../payment/paymentOperations.ts';
import { isIn, type Span, spanAround, spanOf, steps } from '../periods.ts';
import { returnsOf } from '../returns/returns.ts';
import { clerksOf, goalsOf, percent } from './goals.ts';

const period = (call: Call) => spanOf(call.text('QueryDate'));

/** Rows grouped under a name, each group with its size and sum. */
const grouped = <T>(rows: readonly T[], nameOf: (row: T) => string, amount: (row: T) => number) =>
  [...groupBy(rows, nameOf)].map(([name, own]) => ({ name, count: own.length, sum: sumOf(own, amount) }));

/* One customer */

function monthOf(call: Call) {
  const [storeId, span] = [call.number('FKId'), period(call)];
  const orders = salesOf(call.state, 0, span).filter((one) => one.StoreId === storeId);
  const back = returnsOf(call, storeId, span);
  return {
    OrderCount: orders.length,
    TotalPayables: sumOf(orders, soldOf),
    RetreatCount: back.length,
    RetreatTotalPayables: sumOf(back, (one) => one.Refunded),
  };
}

function latest(call: Call) {
  const storeId = call.number('StoreId');
  const visit = visits(call).find((one) => one.StoreId === storeId);
  return {
    Order: call.state.orders.find((one) => one.StoreId === storeId && one.Status !== -2) ?? null,
    Record: visit ? visitRow(call.state, visit) : null,
  };
}

/* Rankings */

function byOrders(call: Call) {
  const span = spanOf(call.text('ReportTime'));
  const rows = clerksOf(call.state).map(({ Id, Name, Face }) => {
    const own = salesOf(call.state, Id, span);
    return { Face, Name, Count: own.length, Payables: sumOf(own, soldOf) };
  });
  return call.counted(rows.sort((a, b) => b.Payables - a.Payables));
}

const wonBy = (call: Call, clerkId: number, span: Span) =>
  customersOf(call.state, clerkId).filter((one) => one.Passed === 1 && isIn(span, one.AddTime));

function byCustomers(call: Call) {
  const span = spanOf(call.text('TokerTime'));
  const rows = clerksOf(call.state).map(({ Id, Name, Face }) => {
    return { Face, Name, count: wonBy(call, Id, span).length };
  });
  return call.counted(rows.sort((a, b) => b.count - a.count));
}

function purchases(call: Call) {
  const kind = call.xml('Condition').get('period').replace('this', '') as Parameters<typeof spanAround>[0];
  const orders = salesOf(call.state, clerkOf(call, 0), spanAround(kind || 'month'));
  const rows = grouped(orders, (one) => one.UserName, soldOf).map(({ name, sum }) => ({
    Name: name,
    Payables: sum,
  }));
  const up = call.xml('Orderby').get('productamount') === 'asc';
  return call.counted(rows.sort((a, b) => (up ? a.Payables - b.Payables : b.Payables - a.Payables)));
}

/* What a clerk has sold and collected */

function ordering(call: Call) {
  const [clerkId, span] = [clerkOf(call, 0), period(call)];
  const buyers = (within: Span) => new Set(salesOf(call.state, clerkId, within).map((one) => one.StoreId)).size;
  return {
    OrderCustomerCount: buyers(span),
    GovernCustomerCount: customersOf(call.state, clerkId).filter((one) => one.Passed === 1).length,
    Detail: steps(span).map(({ Label, span: step }) => ({ Label, OrderCustomerCount: buyers(step) })),
  };
}

function goal(call: Call) {
  const [clerkId, span] = [clerkOf(call), period(call)];
  const { Sales, BackMoney } = goalsOf(call.state, clerkId, span);
  const received = sumOf(receiptsOf(call.state, clerkId, span), (one) => one.TotalAmount);
  return {
    Goal: Sales,
    BackMoneyGoal: BackMoney,
    SalesCompletionRate: percent(sumOf(salesOf(call.state, clerkId, span), soldOf), Sales),
    BackMoneyCompletionRate: percent(received, BackMoney),
  };
}

/** `Type`: 1 counts orders, 2 adds up what they come to. */
function sales(call: Call) {
  const [clerkId, span, isSum] = [clerkOf(call), period(call), call.number('Type') === 2];
  const orders = salesOf(call.state, clerkId, span);
  const receipts = receiptsOf(call.state, clerkId, span);
  const split = (nameOf: (one: (typeof orders)[number]) => string) =>
    grouped(orders, nameOf, soldOf).map((one) => ({ name: one.name, value: isSum ? one.sum : one.count }));
  return {
    OrderCount: isSum ? sumOf(orders, soldOf) : orders.length,
    ReceivedCount: sumOf(receipts, (one) => one.TotalAmount),
    OrderSource: split((one) => one.SourceName).map((one) => ({ SourceName: one.name, SourceCount: one.value })),
    OrderType: split((one) => one.OrderType).map((one) => ({ TypeName: one.name, TypeCount: one.value })),
    PaymentType: split((one) => one.PayName).map((one) => ({ PaymentName: one.name, PaymentCount: one.value })),
    ReceivedAmount: grouped(
      receipts,
      (one) => one.PaymentName,
      (one) => one.TotalAmount,
    ).map(({ name, sum }) => {
      return { PaymentName: name, PayablesCount: sum };
    }),
  };
}

function salesCurve(call: Call) {
  const orders = salesOf(call.state, clerkOf(call), period(call));
  const isSum = call.number('Type') === 2;
  return steps(period(call)).map(({ Label, span }) => {
    const own = orders.filter((one) => isIn(span, one.AddTime));
    return { Label, count: isSum ? sumOf(own, soldOf) : own.length };
  });
}

/** Payments between two times, or in the week, month, quarter or year that runs. */
function receipts(call: Call) {
  const [from, to] = [call.text('StartTime'), call.text('EndTime')];
  const kind = (['week', 'month', 'quarter', 'year'] as const)[call.number('DateType', 2) - 1] ?? 'month';
  const span = from || to ? { from: from.slice(0, 10), to: to.slice(0, 10) || '9' } : spanAround(kind);
  const [customer, way] = [call.number('CustomerId'), PAYMENTS.find((one) => one.Id === call.number('PaymentId'))];
  const rows = receiptsOf(call.state, clerkOf(call), span).filter(
    (one) => (!customer || one.order.StoreId === customer) && (!way || one.PaymentName === way.Name),
  );
  const detail = call.page(rows).map(({ order, ...one }) => {
    return { ...one, UserName: order.UserName, OddNumber: order.OddNumber };
  });
  return { count: rows.length, data: { detail } };
}

/** Every way on which money comes in, also into the hands of staff. */
const PAYMENTS = [...Object.values(KINDS), ['cash', '货到付款'] as const].map(([Icon, Name], at) => ({
  Id: at + 1,
  Name,
  Icon,
  ChannelId: 0,
}));

function summary(call: Call) {
  const clerkId = clerkOf(call, call.number('ClerkId'));
  const own = customersOf(call.state, clerkId).filter((one) => one.Passed === 1);
  const standing = standings(call);
  const orders = salesOf(call.state, clerkId, spanAround('month'));
  return {
    CustomerCount: own.length,
    OrderCount: orders.length,
    OrderAmount: sumOf(orders, soldOf),
    ArrearsAmount: sumOf(own, (one) => standing(one.Id).NoPayAmount),
  };
}

export const operations: Operations = {
  'supplier.order.customerdetailnumber': monthOf,
  'clerk.custom.last': latest,
  'clerk.order.customerreceivablesdelivery': (call) => {
    const { DeliveryCount, NoPayCount } = standings(call)(call.number('UserId'));
    return { DeliveryCount, ReceivablesCount: NoPayCount };
  },

  'clerk.govern.performance': byOrders,
  'supplier.expandcustom.page': byCustomers,
  'supplier.customer.storepurchasetop': purchases,

  'order.customer.countreport': ordering,
  'clerk.performance.goal': (call) => [goal(call)],
  'clerk.clerk.salesperformance': sales,
  'clerk.order.performancecurve': salesCurve,
  'clerk.clerk.receiveddetail': receipts,
  'payment.kind.list': () => PAYMENTS,
  'clerk.govern.statistics': summary,
  'clerk.info.get': (call) =>
    call.state.staff.find((one) => one.Id === call.number('ClerkId')) ?? refuse('业务员不存在'),
};
