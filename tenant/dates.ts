/** Seeded records lie around today, so that promotions run and reports have something to show. */
const DAY = 86_400_000;
const two = (value: number) => String(value).padStart(2, '0');

export function stamp(date: Date): string {
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
}

/** "yyyy-MM-dd HH:mm:ss" so many days from today, at the given time of day. */
export function day(offset: number, time = '09:30:00'): string {
  return `${stamp(new Date(Date.now() + offset * DAY)).slice(0, 10)} ${time}`;
}

/** The same for what has happened already: so many days ago, and never later than a minute ago. */
export const ago = (days: number, time?: string): string =>
  [day(-days, time), stamp(new Date(Date.now() - 60_000))].sort()[0] as string;
