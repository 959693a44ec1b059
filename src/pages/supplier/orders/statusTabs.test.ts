import { expect, it } from 'vitest';
import { timeRange } from './statusTabs';

it.each([
  ['2026-12', false, '2026-12-01 00:00:00', '2026-12-23 23:59:59'],
  ['2028-02', false, '2028-02-01 00:00:00', '2028-02-29 23:59:59'],
  ['2026-11', true, '2026-12-23 00:00:00', '2026-12-23 23:59:59'],
  ['', false, undefined, undefined],
])('month %s, today only %s: from %s until %s', (month, isToday, startTime, endTime) => {
  expect(timeRange(month, isToday, new Date(2026, 11, 23, 9))).toEqual({ startTime, endTime });
});
