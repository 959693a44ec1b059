import { expect, it } from 'vitest';
import { type DateKind, dateColumns, fitParts, readParts, writeParts } from './dateParts';

const now = new Date(2024, 7, 9, 7, 5);

it.each<[DateKind, string, number[], string]>([
  ['year', '', [2024], '2024'],
  ['quarter', '', [2024, 3], '2024-3'],
  ['month', '2023-02', [2023, 2], '2023-02'],
  ['day', '2024-03-05', [2024, 3, 5], '2024-03-05'],
  ['day', '2024', [2024, 8, 9], '2024-08-09'],
  ['time', '', [7, 5], '07:05'],
])('reads and writes a %s (%s)', (kind, value, parts, text) => {
  expect(readParts(kind, value, now)).toEqual(parts);
  expect(writeParts(kind, parts)).toBe(text);
});

it('offers the days of the month and the years up to the next', () => {
  const days = (year: number, month: number) => dateColumns('day', [year, month, 1], now)[2].items.length;
  expect([days(2024, 2), days(2023, 2), days(2024, 4), days(2024, 12)]).toEqual([29, 28, 30, 31]);
  const years = dateColumns('year', [2024], now)[0].items;
  expect([years[0], years.at(-1)]).toEqual(['1970年', '2025年']);
});

it('keeps a day inside a shorter month and a year inside the offered ones', () => {
  expect(fitParts('day', [2023, 2, 31], now)).toEqual([2023, 2, 28]);
  expect(fitParts('month', [2050, 2], now)).toEqual([2025, 2]);
  expect(fitParts('month', [2050, 2], now, 30)).toEqual([2050, 2]);
});
