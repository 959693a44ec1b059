import { stamp } from './dates.ts';

/** Days from the first to the last, both included, as "yyyy-MM-dd". */
export interface Span {
  from: string;
  to: string;
}

type Kind = 'day' | 'week' | 'month' | 'quarter' | 'year';

const text = (date: Date) => stamp(date).slice(0, 10);

/** The day, week … that a date lies in; `back` goes so many of them into the past. */
export function spanAround(kind: Kind, back = 0, date = new Date()): Span {
  const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
  const between = (from: Date, to: Date) => ({ from: text(from), to: text(to) });
  if (kind === 'day') return between(new Date(year, month, day - back), new Date(year, month, day - back));
  if (kind === 'week') {
    const monday = day - ((date.getDay() + 6) % 7) - 7 * back;
    return between(new Date(year, month, monday), new Date(year, month, monday + 6));
  }
  const length = { month: 1, quarter: 3, year: 12 }[kind];
  const first = Math.floor(month / length) * length - length * back;
  return between(new Date(year, first, 1), new Date(year, first + length, 0));
}

/** A period as the app writes it: "2026-05-08", "2026-05", "2026-2" for a quarter, "2026"; nothing is this month. */
export function spanOf(period: string): Span {
  const [year = 0, part = 1, day = 1] = period.split('-').map(Number);
  const kind = { 10: 'day', 7: 'month', 6: 'quarter', 4: 'year' }[period.length] as Kind | undefined;
  if (!kind) return spanAround('month');
  return spanAround(kind, 0, new Date(year, (part - 1) * (kind === 'quarter' ? 3 : 1), day));
}

/** Whether a time lies in it. */
export const isIn = ({ from, to }: Span, time: string): boolean => time.slice(0, 10) >= from && time.slice(0, 10) <= to;

/** The days of a span, or its months when it is longer than one, up to today: what a curve has points for. */
export function steps({ from, to }: Span): { Label: string; span: Span }[] {
  const today = text(new Date());
  const isLong = from.slice(0, 7) !== to.slice(0, 7);
  const last = to < today ? to : today;
  const points: { Label: string; span: Span }[] = [];
  const [year = 0, month = 1, day = 1] = from.split('-').map(Number);
  for (let at = 0; ; at += 1) {
    const date = isLong ? new Date(year, month - 1 + at, 1) : new Date(year, month - 1, day + at);
    const span = spanAround(isLong ? 'month' : 'day', 0, date);
    if (span.from > last) return points;
    points.push({ Label: isLong ? span.from.slice(0, 7) : span.from, span });
  }
}
