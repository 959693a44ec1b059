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

/**
 * The same for what has happened already. What the day has still to bring happened within the last hour, one after the
 * other: records come in the same order at every hour.
 */
export function ago(days: number, time = '09:30:00'): string {
  const planned = day(-days, time);
  const now = Date.now();
  const since = Math.max(now - 3_600_000, new Date().setHours(0, 0, 0, 0));
  if (planned < stamp(new Date(since))) return planned;
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return stamp(new Date(since + (now - since) * ((hours * 60 + minutes) / 1440)));
}

/** By the calendar: since an evening a day has passed on the next morning. */
export const daysSince = (time: string): number =>
  Math.max(0, (Date.parse(day(0).slice(0, 10)) - Date.parse(time.slice(0, 10))) / DAY);
