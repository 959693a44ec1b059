import { present } from '@/core/utils/clock';

export type DateKind = 'time' | 'day' | 'month' | 'quarter' | 'year';

/** One column of the date picker: its entry `i` stands for the number `from + i`. */
export interface DateColumn {
  name: string;
  from: number;
  items: string[];
}

const FIRST_YEAR = 1970;
const two = (part: number) => String(part).padStart(2, '0');
const run = (from: number, to: number, label: (part: number) => string): string[] =>
  Array.from({ length: to - from + 1 }, (_, i) => label(from + i));

const partsOf = (kind: DateKind, date: Date): number[] => {
  const month = date.getMonth() + 1;
  if (kind === 'time') return [date.getHours(), date.getMinutes()];
  if (kind === 'quarter') return [date.getFullYear(), Math.ceil(month / 3)];
  return [date.getFullYear(), month, date.getDate()].slice(0, { year: 1, month: 2, day: 3 }[kind]);
};

/** The numbers of a value such as "2024-03-05" or "09:05"; the present moment for what is none. */
export function readParts(kind: DateKind, value: string, now = present()): number[] {
  const present = partsOf(kind, now);
  const parts = (value.match(/\d+/g) ?? []).slice(0, present.length).map(Number);
  return parts.length === present.length ? parts : present;
}

export function writeParts(kind: DateKind, parts: readonly number[]): string {
  if (kind === 'time') return parts.map(two).join(':');
  const [year, ...rest] = parts;
  return [year, ...rest.map((part) => (kind === 'quarter' ? part : two(part)))].join('-');
}

/** The columns to choose from, up to so many years `ahead`; how many days there are depends on the chosen year and month. */
export function dateColumns(kind: DateKind, parts: readonly number[], now = present(), ahead = 1): DateColumn[] {
  if (kind === 'time') {
    return [
      { name: '时', from: 0, items: run(0, 23, two) },
      { name: '分', from: 0, items: run(0, 59, two) },
    ];
  }
  const years = run(FIRST_YEAR, now.getFullYear() + ahead, (year) => `${year}年`);
  const columns: DateColumn[] = [{ name: '年', from: FIRST_YEAR, items: years }];
  if (kind === 'quarter') columns.push({ name: '季度', from: 1, items: run(1, 4, (quarter) => `${quarter}季度`) });
  if (kind === 'month' || kind === 'day')
    columns.push({ name: '月', from: 1, items: run(1, 12, (month) => `${month}月`) });
  if (kind === 'day') {
    const last = new Date(parts[0], parts[1], 0).getDate();
    columns.push({ name: '日', from: 1, items: run(1, last, (day) => `${day}日`) });
  }
  return columns;
}

/** Brings every part into its column: 31 March becomes 30 April. */
export function fitParts(kind: DateKind, parts: readonly number[], now = present(), ahead = 1): number[] {
  const fitted = [...parts];
  for (let i = 0; i < fitted.length; i++) {
    const { from, items } = dateColumns(kind, fitted, now, ahead)[i];
    fitted[i] = Math.min(Math.max(fitted[i], from), from + items.length - 1);
  }
  return fitted;
}
