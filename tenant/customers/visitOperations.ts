import { type Call, type Operations, refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { clerksOf, goalsOf, percent } from '../figures/goals.ts';
import { isIn, spanOf, steps } from '../periods.ts';
import { clerkOf, customersOf } from './standing.ts';
import { visitRow, visits } from './visits.ts';

const byClerk = (call: Call, clerkId = clerkOf(call)) =>
  visits(call).filter((one) => !clerkId || one.ClerkId === clerkId);

const customersIn = (rows: { StoreId: number }[]) => new Set(rows.map((one) => one.StoreId).filter(Boolean)).size;

function page(call: Call) {
  const [store, since] = [call.number('ClientId'), call.xml('Condition').get('SignDate')];
  const rows = byClerk(call).filter((one) => (!store || one.StoreId === store) && one.AddTime.startsWith(since));
  return { TotalCount: rows.length, Data: call.page(rows).map((one) => visitRow(call.state, one)) };
}

function add(call: Call): number {
  const rows = visits(call);
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  rows.unshift({
    Id,
    ClerkId: call.caller.managerId,
    StoreId: call.number('ClientId'),
    AddTime: stamp(new Date()),
    Longitude: call.number('Longitude'),
    Latitude: call.number('Latitude'),
    Province: call.text('Province'),
    City: call.text('City'),
    Area: call.text('Area'),
    Address: call.text('Address'),
    Content: call.xml('Content').text,
    Picture: call.text('Picture'),
  });
  return Id;
}

/** The customers visited on each day of a month. */
function month(call: Call) {
  const days = new Map<string, Set<number>>();
  const since = `${call.number('Year')}-${String(call.number('Month')).padStart(2, '0')}`;
  for (const { AddTime, StoreId } of byClerk(call).filter((one) => one.AddTime.startsWith(since))) {
    const day = AddTime.slice(0, 10).replaceAll('-', '');
    days.set(day, (days.get(day) ?? new Set()).add(StoreId));
  }
  return [...days].map(([SignDate, stores]) => ({ SignDate: Number(SignDate), ClientCount: stores.size }));
}

/** How many of their customers somebody has visited, in percent. */
const coverage = (call: Call, clerkId: number, visited: number) =>
  percent(visited, customersOf(call.state, clerkId).filter((one) => one.Passed === 1).length);

/** The clerks by their visits in a period. */
function ranking(call: Call) {
  const condition = call.xml('Condition');
  const span = spanOf(condition.get('SignDate'));
  const word = condition.get('Keyword');
  const rows = clerksOf(call.state)
    .filter((clerk) => (clerk.Name + clerk.Mobile).includes(word))
    .map(({ Id, Name, Face }) => {
      const own = byClerk(call, Id).filter((one) => isIn(span, one.AddTime));
      const ClientCount = customersIn(own);
      const GoalCount = goalsOf(call.state, Id, span).Visits;
      const CoverRate = coverage(call, Id, ClientCount);
      return { ClerkId: Id, ClerkName: Name, Face, ClientCount, RecordCount: own.length, CoverRate, GoalCount };
    });
  const order = call.text('ReorderType', 'customerDesc');
  const by = order.startsWith('record') ? 'RecordCount' : 'ClientCount';
  rows.sort((a, b) => (order.endsWith('Asc') ? a[by] - b[by] : b[by] - a[by]) || a.ClerkId - b.ClerkId);
  return { TotalCount: rows.length, Data: call.page(rows) };
}

function report(call: Call) {
  const clerkId = clerkOf(call);
  const span = spanOf(call.text('QueryDate'));
  const rows = byClerk(call, clerkId).filter((one) => isIn(span, one.AddTime));
  const CustomerCount = customersIn(rows);
  return {
    CustomerCount,
    SignCount: rows.length,
    CoverRate: coverage(call, clerkId, CustomerCount),
    FinishRate: percent(CustomerCount, goalsOf(call.state, clerkId, span).Visits),
    Detail: steps(span).map(({ Label, span: step }) => ({
      Label,
      CustomerCount: customersIn(rows.filter((one) => isIn(step, one.AddTime))),
    })),
  };
}

export const operations: Operations = {
  'supplier.signbook.page': page,
  'supplier.signbook.add': add,
  'supplier.signbook.info': (call) =>
    visits(call).find((one) => one.Id === call.number('Id')) ?? refuse('拜访记录不存在'),
  'supplier.signbook.monthreport': month,
  'supplier.signbook.report': ranking,
  'supplier.signbook.customercountreport': report,
};
