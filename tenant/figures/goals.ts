import type { Span } from '../periods.ts';
import type { State } from '../state.ts';

/** What the manager expects of a sales clerk in a month. */
const MONTHLY = { Sales: 30000, BackMoney: 24000, Visits: 8, Expansion: 2 };

/** The sales clerk with that number, or (0) all of them. */
export const clerksOf = ({ staff }: State, id = 0) =>
  staff.filter((one) => one.DutyType === 1 && (!id || one.Id === id));

/** A month has some 22 working days. */
function monthsIn({ from, to }: Span): number {
  const month = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7));
  return from === to ? 1 / 22 : month(to) - month(from) + 1;
}

/** The goals for a period, for one clerk or all; the customers to be visited are the same ones each month. */
export function goalsOf(state: State, clerkId: number, span: Span): typeof MONTHLY {
  const months = monthsIn(span);
  const goal = (name: keyof typeof MONTHLY, times = months) =>
    Math.ceil(MONTHLY[name] * clerksOf(state, clerkId).length * times);
  const Visits = goal('Visits', Math.min(1, months));
  return { Sales: goal('Sales'), BackMoney: goal('BackMoney'), Visits, Expansion: goal('Expansion') };
}

/** A part in percent, with two decimals. */
export const percent = (part: number, whole: number): number =>
  whole > 0 ? Math.round((part / whole) * 10000) / 100 : 0;
