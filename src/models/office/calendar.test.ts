import { expect, test } from 'vitest';
import { monthGrid, nextMonth } from './calendar';

test('a month is shown in whole weeks from Monday', () => {
  const cases: [month: string, first: string, last: string, weeks: number][] = [
    ['2021-02', '2021-02-01', '2021-02-28', 4],
    ['2021-08', '2021-07-26', '2021-09-05', 6],
    ['2024-12', '2024-11-25', '2025-01-05', 6],
    ['2023-01', '2022-12-26', '2023-02-05', 6],
  ];
  for (const [month, first, last, weeks] of cases) {
    const days = monthGrid(month);
    expect([days[0].date, days.at(-1)?.date, days.length / 7], month).toEqual([first, last, weeks]);
  }
  expect(nextMonth('2026-01', -1)).toBe('2025-12');
});
