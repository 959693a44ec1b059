import { formatDate } from '@/core/utils/dates';

export interface CalendarDay {
  /** "yyyy-MM-dd". */
  date: string;
  day: number;
  isThisMonth: boolean;
}

/** The whole weeks, Monday to Sunday, that a month ("yyyy-MM") takes part in. */
export function monthGrid(month: string): CalendarDay[] {
  const [year = 0, number = 1] = month.split('-').map(Number);
  const before = (new Date(year, number - 1, 1).getDay() + 6) % 7;
  const days = new Date(year, number, 0).getDate();
  return Array.from({ length: Math.ceil((before + days) / 7) * 7 }, (_, at) => {
    const date = new Date(year, number - 1, 1 - before + at);
    return {
      date: formatDate(date, 'yyyy-MM-dd'),
      day: date.getDate(),
      isThisMonth: date.getMonth() === number - 1,
    };
  });
}

/** So many months on: "2026-01" and -1 give "2025-12". */
export function nextMonth(month: string, by: number): string {
  const [year = 0, number = 1] = month.split('-').map(Number);
  return formatDate(new Date(year, number - 1 + by, 1), 'yyyy-MM');
}
