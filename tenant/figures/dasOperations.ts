import type { Call, Operations } from '../call.ts';
import type { Store } from '../customers/seed.ts';
import { clerkOf, customersOf, type Standing, standings } from '../customers/standing.ts';
import { daysSince } from '../dates.ts';
import { groupBy, isOwed, owedOf, salesOf, soldOf, sumOf } from '../ledger.ts';
import type { Order } from '../orders/order.ts';
import { isIn, type Span, spanAround } from '../periods.ts';
import { lastOpenings, PRODUCT, pageViews } from './pageViews.ts';

const mine = (call: Call) => customersOf(call.state, clerkOf(call, 0)).filter((one) => one.Passed === 1);

function overall(call: Call) {
  const span = spanAround(call.text('type', 'day') as Parameters<typeof spanAround>[0]);
  const orders = salesOf(call.state, clerkOf(call, 0), span);
  const ids = new Set(mine(call).map((one) => one.Id));
  const views = pageViews(call).filter((one) => ids.has(one.StoreId) && isIn(span, one.viewTime));
  return {
    customers: new Set(orders.map((one) => one.StoreId)).size,
    orders: orders.length,
    payables: sumOf(orders, soldOf),
    visit_customers: new Set(views.map((one) => one.StoreId)).size,
    visit_pages: new Set(views.map((one) => one.pageKey + one.detailText)).size,
    visit_views: views.length,
  };
}

/** The last so many days, today included. */
const lastDays = (call: Call): { Label: string; span: Span }[] =>
  Array.from({ length: call.number('days') || 7 }, (_, at) => spanAround('day', at))
    .reverse()
    .map((span) => ({ Label: span.from.slice(5), span }));

function orderCurve(call: Call) {
  const orders = salesOf(call.state, clerkOf(call, 0));
  const days = lastDays(call).map(({ Label, span }) => ({
    Label,
    own: orders.filter((one) => isIn(span, one.AddTime)),
  }));
  return {
    legend: days.map((one) => one.Label),
    payables: days.map((one) => sumOf(one.own, soldOf)),
    orders: days.map((one) => one.own.length),
  };
}

const known = ({ Id: userId, Name: name, Code: code, Tel: tel }: Store) => ({ userId, name, code, tel });

function newCustomers(call: Call) {
  const [word, days] = [call.text('keyword'), call.number('days') || 90];
  const rows = mine(call)
    .filter((one) => daysSince(one.AddTime) <= days && one.Name.includes(word))
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
  return call.counted(rows.map((one) => ({ ...known(one), addTime: one.AddTime })));
}

/** Customers who came back, the last one first. */
function returning(call: Call) {
  const days = call.number('days') || 30;
  const stores = new Map(mine(call).map((one) => [one.Id, one]));
  const views = pageViews(call).filter((one) => stores.has(one.StoreId) && daysSince(one.viewTime) <= days);
  const rows = [...groupBy(views, (one) => one.StoreId)].flatMap(([id, own]) => {
    const [store, last] = [stores.get(id), own[0]];
    if (!store || !last) return [];
    const { pageTitle, viewTime, terminalId } = last;
    return [{ ...known(store), views: own.length, pageTitle, viewTime, terminalId }];
  });
  return call.counted(rows);
}

function visited(call: Call) {
  const own = pageViews(call).filter((one) => one.StoreId === call.number('storeId'));
  const today = own.filter((one) => isIn(spanAround('day'), one.viewTime));
  const isProduct = (one: { pageKey: string }) => one.pageKey === PRODUCT;
  const category = call.text('category');
  const chosen = category === 'day' ? today : own.filter((one) => isProduct(one) === (category === 'product'));
  const rows = new Map<string, { pageTitle: string; detailText: string; views: number }>();
  for (const { pageTitle, detailText, terminalId, viewTime: lastViewTime } of chosen) {
    const row = rows.get(pageTitle + detailText) ?? { pageTitle, detailText, terminalId, lastViewTime, views: 0 };
    row.views += 1;
    rows.set(pageTitle + detailText, row);
  }
  return { ...call.counted([...rows.values()]), views: today.length };
}

/* Who has gone quiet. Days below 0: who was active within them; above: who has not been for longer. */

type Since = (store: Store) => string;

const isWithin = (time: string, days: number) =>
  days < 0 ? !!time && daysSince(time) <= -days : !time || daysSince(time) > days;

function activity(call: Call, since: Since) {
  const count = (days: number) => mine(call).filter((one) => isWithin(since(one), days)).length;
  return { lt7: count(-7), gt7: count(7), gt15: count(15) };
}

const warned = <T extends object>(call: Call, since: Since, row: (store: Store) => T) =>
  mine(call)
    .filter((one) => isWithin(since(one), call.number('days')))
    .sort((a, b) => since(b).localeCompare(since(a)) || a.Id - b.Id)
    .map(row);

function byLogin(call: Call): Since {
  const last = lastOpenings(call);
  return ({ Id }) => last.get(Id) ?? '';
}

function by(call: Call, field: 'lastOrder' | 'lastVisit'): Since {
  const standing = standings(call);
  return ({ Id }) => standing(Id)[field];
}

function ordered(call: Call) {
  const standing = standings(call);
  return call.counted(
    warned(call, by(call, 'lastOrder'), (store) => {
      const { OrderCount: orders, OrderTotalAmout }: Standing = standing(store.Id);
      return { ...known(store), orders, payables: OrderTotalAmout };
    }),
  );
}

function visits(call: Call) {
  const since = by(call, 'lastVisit');
  const { count, data } = call.counted(
    warned(call, since, (one) => ({ Id: one.Id, Name: one.Name, Code: one.Code, Tel: one.Tel, VisitTime: since(one) })),
  );
  return { TotalCount: count, Data: data };
}

/** What was ordered so many days ago or before, and is still owed. */
const owed = (call: Call, days: number): Order[] =>
  salesOf(call.state, clerkOf(call, 0)).filter((one) => isOwed(one) && daysSince(one.AddTime) >= days);

function debtors(call: Call) {
  const orders = groupBy(owed(call, call.number('days')), (one) => one.StoreId);
  const rows = mine(call).flatMap((store) => {
    const own = orders.get(store.Id);
    if (!own) return [];
    return [
      { ...known(store), orders: own.length, payables: sumOf(own, owedOf), maxPayables: Math.max(...own.map(owedOf)) },
    ];
  });
  return call.counted(rows.sort((a, b) => b.payables - a.payables));
}

export const operations: Operations = {
  'marketing.customer.overall': overall,
  'marketing.increase.customer': (call) => {
    const stores = mine(call);
    const count = (span: Span) => stores.filter((one) => isIn(span, one.AddTime)).length;
    return Object.fromEntries(lastDays(call).map(({ Label, span }) => [Label, count(span)]));
  },
  'marketing.increase.order': orderCurve,
  'marketing.customer.norder': newCustomers,
  'marketing.customer.comeback': returning,
  'marketing.customer.statistics': (call) => {
    const id = call.number('storeId');
    const { OrderCount, OrderTotalAmout, lastOrder } = standings(call)(id);
    const registerTime = mine(call).find((one) => one.Id === id)?.AddTime ?? '';
    return { registerTime, orderTime: lastOrder, orders: OrderCount, payables: OrderTotalAmout };
  },
  'marketing.customer.visited': visited,

  'marketing.statistics.login': (call) => [activity(call, byLogin(call))],
  'marketing.customer.logins': (call) => {
    const since = byLogin(call);
    return call.counted(
      warned(call, since, (one) => {
        const { Id, Name, Code, Tel, AddTime } = one;
        return { Id, Name, Code, Tel, AddTime, LoginTime: since(one) };
      }),
    );
  },
  'store.order.latesituation': (call) => [activity(call, by(call, 'lastOrder'))],
  'store.order.statistics.page': ordered,
  'supplier.signbook.visitwarn': (call) => {
    const { lt7, gt7, gt15 } = activity(call, by(call, 'lastVisit'));
    return { VisitInSevenDay: lt7, VisitOutSevenDay: gt7, VisitOutFifteenDay: gt15 };
  },
  'supplier.signbook.daysin': visits,
  'supplier.signbook.daysout': visits,
  'marketing.statistics.arrears': (call) =>
    [7, 15, 30].map((days) => {
      const orders = owed(call, days);
      const customers = new Set(orders.map((one) => one.StoreId)).size;
      return { customers, days, orders: orders.length, payables: sumOf(orders, owedOf) };
    }),
  'marketing.customer.arrears': debtors,
};
