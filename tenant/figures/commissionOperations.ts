import type { Call, Operations } from '../call.ts';
import { salesOf, soldOf, sumOf } from '../ledger.ts';
import { isIn, type Span, spanAround, spanOf, steps } from '../periods.ts';
import { type Commission, commissionsOf } from './commissions.ts';
import { percent } from './goals.ts';

const earned = (rows: Commission[]) => sumOf(rows, (one) => one.PercentageAmount);

/** Who asks about himself, or the manager about someone. */
const personOf = (call: Call) => {
  const { managerId, partyId, manager } = call.caller;
  const id = call.number('ClerkId');
  return manager.DutyType === 1 || !id || id === partyId ? managerId : id;
};

/** How much more or less than before, in percent; nothing to compare with: no text. */
const change = (now: number, before: number) => (before ? percent(now - before, before) : '');

function summary(call: Call) {
  const id = personOf(call);
  const rows = commissionsOf(call.state, id);
  const within = (span: Span) => earned(rows.filter((one) => isIn(span, one.GenerateTime)));
  const sold = (span: Span) => sumOf(salesOf(call.state, id, span), soldOf);
  const now = new Date();
  const [month, last] = [spanAround('month'), spanAround('month', 1)];
  const lastYear = spanAround('month', 0, new Date(now.getFullYear() - 1, now.getMonth(), 1));
  return {
    TotalAmount: earned(rows),
    SalesAmount: earned(rows.filter((one) => one.kind === 1)),
    ManagementAmount: earned(rows.filter((one) => one.kind === 0)),
    UnSettleAmount: earned(rows.filter((one) => !one.SettleTime)),
    CurrentMonthSalesAmount: sold(month),
    Sale_Year_Ratio: change(sold(month), sold(lastYear)),
    Sale_Month_Ratio: change(sold(month), sold(last)),
    CurrentMonthPercentage: within(month),
    Percentage_Year_Ratio: change(within(month), within(lastYear)),
    Percentage_Month_Ratio: change(within(month), within(last)),
  };
}

function curve(call: Call) {
  const rows = commissionsOf(call.state, personOf(call));
  const points = (kind: 0 | 1) =>
    steps(spanOf(call.text('QueryDate'))).map(({ Label, span }) => {
      return { Label, count: earned(rows.filter((one) => one.kind === kind && isIn(span, one.GenerateTime))) };
    });
  return { SalesRoyalty: points(1), ManageRoyalty: points(0) };
}

function detail(call: Call) {
  const [from, to, kind] = [call.text('StartTime'), call.text('EndTime'), call.number('PercentageType', -1)];
  const customer = call.number('CustomerId');
  const rows = commissionsOf(call.state, personOf(call)).filter(
    (one) =>
      !!one.SettleTime === (call.number('IsSettle') === 1) &&
      (kind < 0 || one.kind === kind) &&
      (!customer || one.StoreId === customer) &&
      one.OrderNumber.includes(call.text('OrderNumber')) &&
      isIn({ from, to: to || '9' }, one.GenerateTime),
  );
  const days = [rows.at(-1), rows[0]].map((one) => one?.GenerateTime.slice(0, 10) ?? '');
  return {
    count: rows.length,
    data: {
      query_date: from || to ? `${from} 至 ${to || '今天'}` : days.join(' 至 '),
      amount: earned(rows),
      detail: call.page(rows).map((one) => ({ ...one, SettleStatus: one.SettleTime ? '已结算' : '未结算' })),
    },
  };
}

export const operations: Operations = {
  'clerk.performance.percentage': summary,
  'clerk.performance.percentagecurve': curve,
  'clerk.performance.percentagedetail': detail,
};
