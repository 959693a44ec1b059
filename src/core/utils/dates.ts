import { now, present } from './clock';

/** Moments come as texts (with "-" or "/"), as milliseconds since 1970 or as dates. */
export type Moment = unknown;

const PARTS =
  /^(\d{4})[-/.](\d{1,2})(?:[-/.](\d{1,2}))?(?:[ T]+(\d{1,2}):(\d{1,2})(?::(\d{1,2})(?:\.(\d{1,3})\d*)?)?)?$/;

/** Reads a moment; texts without a time zone are local time. What can't be read gives an invalid date. */
export function readDate(value: Moment): Date {
  if (typeof value !== 'string') return new Date(value instanceof Date || typeof value === 'number' ? value : NaN);
  const parts = PARTS.exec(value.trim());
  if (!parts) return new Date(value);
  const [year, month, day, hour, minute, second] = parts.slice(1, 7).map((part) => Number(part ?? 0));
  if (month < 1 || month > 12 || day > 31 || hour > 24 || minute > 59 || second > 59) return new Date(NaN);
  const date = new Date(2000, month - 1, day || 1, hour, minute, second, Number((parts[7] ?? '').padEnd(3, '0')));
  date.setFullYear(year, month - 1, day || 1);
  return date;
}

/** ISO texts of the server are local times, whatever their "Z" says. */
const readLocal = (value: Moment): Date => readDate(typeof value === 'string' ? value.replace('Z', '') : value);

const isMissing = (value: Moment): boolean => value === null || value === undefined || value === '';

/** Writes a date by a format text such as "yyyy-MM-dd HH:mm:ss"; the first run of M is the month, the next minutes. */
export function formatDate(date: Date, format: string): string {
  if (Number.isNaN(date.getTime())) return '';
  const year = String(date.getFullYear()).padStart(4, '0');
  let text = format.replace(/y{1,4}/, (run) => year.slice(-run.length));
  const tokens: [RegExp, number][] = [
    [/m+/i, date.getMonth() + 1],
    [/d+/i, date.getDate()],
    [/h+/i, date.getHours()],
    [/m+/i, date.getMinutes()],
    [/s+/i, date.getSeconds()],
    [/q+/i, Math.floor(date.getMonth() / 3) + 1],
    [/f+/i, date.getMilliseconds()],
    [/s/i, date.getMilliseconds()],
  ];
  for (const [run, value] of tokens) {
    text = text.replace(run, (letters) => (letters.length === 1 ? String(value) : `0${value}`.slice(-2)));
  }
  return text;
}

const DAY = 86_400_000;
const DATE = 'yyyy-MM-dd';
const DATE_TIME = 'yyyy-MM-dd HH:mm:ss';

export function formatDateTime(value: Moment, format = 'yyyy-MM-dd HH:mm'): string {
  const readable = typeof value === 'number' || (typeof value === 'string' && value.length >= 8);
  return readable ? formatDate(readDate(value), format) : '';
}

export const stampToTime = (value: Moment, format?: string): string =>
  value ? formatDate(readLocal(value), format || DATE_TIME) : '';

/** As `stampToTime`, but what lies before 2015 stands for "no date". */
export function stampDate(value: Moment, format = 'yyyy年MM月dd日 HH:mm:ss'): string {
  if (isMissing(value)) return '';
  const date = readLocal(value);
  return date < new Date(2015, 0, 1) ? '' : formatDate(date, format);
}

export function timeToStamp(value?: Moment, inSeconds?: 0 | 1): number {
  const stamp = isMissing(value) ? now() : readLocal(value).getTime();
  return inSeconds === 1 ? Math.round(stamp / 1000) : stamp;
}

/** What the server's clock may differ by from the app's, which follows it. */
const LEEWAY = 10_000;

/** Whether a record bears a time since then. One that names no seconds stands for its whole minute. */
export const isSince = (time: string | undefined, since: number): boolean =>
  timeToStamp(time) + (/:\d+:\d/.test(time ?? '') ? 0 : 60_000) > since - LEEWAY;

export interface TimeDiff {
  isEnd: boolean;
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** The time left until a moment, its seconds with their fraction. */
export function timeLeft(until: Date): TimeDiff {
  const left = (until.getTime() - now()) / 1000;
  if (!(left > 0)) return { isEnd: true, days: 0, hours: 0, minutes: 0, seconds: 0 };
  return {
    isEnd: false,
    days: Math.floor(left / 86400),
    hours: Math.floor((left % 86400) / 3600),
    minutes: Math.floor((left % 3600) / 60),
    seconds: left % 60,
  };
}

export function getTimeDiff(value: Moment): TimeDiff {
  const left = timeLeft(readLocal(value));
  return { ...left, seconds: Math.floor(left.seconds) };
}

export const getNowTime = (): string => formatDate(present(), DATE_TIME);
export const getCurrentDate = (): string => formatDate(present(), DATE);
export const getCurrentTime = (): string => formatDate(present(), DATE_TIME).slice(11);
/** Now as 14 digits: a request or document number. */
export const generateTimeRequestNumber = (): string => getNowTime().replace(/\D/g, '');

export function getNextDate(date: Moment, days: number): string {
  const next = new Date(readDate(date));
  next.setDate(next.getDate() + days);
  return formatDate(next, DATE);
}

export const calcDistDays = (value: Moment): number => Math.floor((now() - readLocal(value).getTime()) / DAY);
