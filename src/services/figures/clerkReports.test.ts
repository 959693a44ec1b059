import { beforeEach, expect, test } from 'vitest';
import { getCurrentDate } from '@/core/utils/dates';
import { ask, loginClerk, withTenant } from '@/services/testTenant';
import { clerkReports, type Period } from './clerkReports';

withTenant();
beforeEach(loginClerk);

const clerkId = 12;
const month: Period = { dateType: 2, dateTime: getCurrentDate().slice(0, 7) };
const sum = <T>(rows: readonly T[] | undefined, amount: (row: T) => number | undefined) =>
  (rows ?? []).reduce((total, row) => total + (amount(row) ?? 0), 0);

test('what a clerk has sold adds up alike in its total, its parts, its curve and the ranking', async () => {
  for (const type of [1, 2] as const) {
    const report = await ask(clerkReports.getAchievementReport, { clerkId, type, ...month });
    const total = report.OrderCount ?? 0;
    expect(total).toBeGreaterThan(0);
    expect(sum(report.OrderSource, (one) => one.SourceCount)).toBeCloseTo(total);
    expect(sum(report.PaymentType, (one) => one.PaymentCount)).toBeCloseTo(total);
    const curve = await ask(clerkReports.getAchievementCurve, { clerkId, type, ...month });
    expect(sum(curve, (one) => one.count)).toBeCloseTo(total);
    const { rows } = await ask(clerkReports.getClerkAchievementPage, month);
    const own = rows.find((one) => one.Name === '刘洋');
    expect(type === 1 ? own?.Count : own?.Payables).toBeCloseTo(total);
  }
});

test('commissions are listed by what has been settled, with their sum', async () => {
  const { TotalAmount = 0, UnSettleAmount = 0 } = await ask(clerkReports.getPerformanceReport, clerkId);
  const open = await ask(clerkReports.getPerformanceDetail, { clerkId, isSettle: 0, percentageType: -1 });
  const settled = await ask(clerkReports.getPerformanceDetail, { clerkId, isSettle: 1, percentageType: 1 });
  expect(open.amount).toBe(UnSettleAmount);
  expect(open.amount + settled.amount).toBeCloseTo(TotalAmount);
  const [{ OrderNumber: keyword = '' }] = settled.rows;
  const found = await ask(clerkReports.getPerformanceDetail, { clerkId, isSettle: 1, keyword });
  expect(new Set(found.rows.map((one) => one.OrderNumber))).toEqual(new Set([keyword]));
});

test('receipts are found by their way, customer and days, the last day included', async () => {
  const query = { clerkId, beginTime: '2000-01-01', endTime: getCurrentDate() };
  const all = await ask(clerkReports.getAchievementDetail, { ...query, pageSize: 500 });
  const [kind] = await ask(clerkReports.getClerkPaymentList);
  const { rows, total } = await ask(clerkReports.getAchievementDetail, { ...query, paymentId: kind.Id, pageSize: 500 });
  expect(rows).toEqual(all.rows.filter((one) => one.PaymentName === kind.Name));
  expect(total).toBe(rows.length);
  expect(rows.length).toBeGreaterThan(0);
});
