import type { Data } from '../answer';
import { formatDate, formatDateTime, getCurrentDate, type Moment, readDate, type TimeDiff, timeLeft } from './dates';
import { readNumber, round, toFloat } from './numbers';
import { isEmpty } from './records';
import { format } from './text';

interface Fiber {
  memoizedProps?: Data | null;
  return?: Fiber | null;
}

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** The distance of two moments in units: a number when it is whole, else text with one decimal. */
function distance(a: Moment, b: Moment, unit: number): number | string {
  const units = (readDate(b).getTime() - readDate(a).getTime()) / unit;
  return Number.isInteger(units) ? units : units.toFixed(1);
}

const insertBeforePoint = (path: string, suffix: string): string => {
  const point = path.lastIndexOf('.');
  return point < 0 ? path + suffix : path.slice(0, point) + suffix + path.slice(point);
};

/** Conversions whose rules differ from those of the common functions: each side keeps its own callers. */
export const ConvertUtils = {
  isEmpty,

  /** The whole part, cut and not rounded. */
  toInt: (value: unknown, fallback = 0): number => {
    const read = readNumber(value);
    return Number.isNaN(read) ? fallback : Math.trunc(read);
  },

  /** 0 digits count as 2. */
  toFloat: (value: unknown, digits?: number, asNumber?: 0 | 1): number | '' => {
    const read = readNumber(value);
    if (Number.isNaN(read)) return asNumber === 1 ? 0 : '';
    return round(read, digits || 2);
  },

  formatPrice: (value: unknown, digits = 0, asNumber?: 0 | 1): string => {
    const price = ConvertUtils.toFloat(value, digits, asNumber);
    return price === '' ? '' : round(price, digits).toFixed(digits);
  },

  formatDateTime: (value: unknown, template = 'yyyy/MM/dd HH:mm'): string =>
    typeof value === 'string' ? formatDateTime(value, template) : '',

  /** A property of the control that a touch event came from, or of the nearest control around it that has one. */
  getAttributeValue: <T>(event: unknown, name: string, fallback?: T): T | undefined => {
    let control = (event as { _targetInst?: Fiber | null } | null)?._targetInst;
    while (control && control.memoizedProps?.[name] === undefined) control = control.return;
    return control ? (control.memoizedProps?.[name] as T) : fallback;
  },

  getTimeStamp: (): string => String(Date.now()),
  getToday: getCurrentDate,

  daysDistance: (a: Moment, b: Moment): number =>
    Math.floor(Math.abs(readDate(b).getTime() - readDate(a).getTime()) / DAY),
  halfdaysDistance: (a: Moment, b: Moment): number | string => distance(a, b, DAY),
  hoursDistance: (a: Moment, b: Moment): number | string => distance(a, b, HOUR),

  TimeToStamp: (value: Moment): string => String(readDate(value).getTime() / 1000),
  StampToTime: (value: Moment): string => formatDate(readDate(value), 'yyyy-MM-dd HH:mm:ss'),

  /** The address of a picture in a smaller size: made on request by the image service, or stored beside it. */
  thumbImage: (path: string | null | undefined, width = 0, height = 0, resize = false): string => {
    if (!path || !width || !height) return path ?? '';
    if (resize) return `${path}?x-oss-process=image/resize,m_lfit,h_${height},w_${width}`;
    return insertBeforePoint(path, `_${width}X${height}`);
  },

  Format: format,
};

export interface PriceResult {
  SalesPrice: number;
  /** The money value of the points that may be deducted; -1 when nothing applies, as in the next two. */
  DeductPrice: number;
  SalesIntegral: number;
  DeductIntegral: number;
}

const twoDigits = (value: number): number | string => (value > 0 && value < 10 ? `0${value}` : value);

export const ExtendUtils = {
  /** What a goods record costs in money and points. */
  getPrice(goods: object, digits = 2): PriceResult {
    const read = (name: string) => readNumber((goods as Data)[name]) || 0;
    const price: PriceResult = { SalesPrice: 0, DeductPrice: -1, SalesIntegral: -1, DeductIntegral: -1 };
    if (read('PriceType') < 0) return { ...price, SalesPrice: round(read('Price'), digits) };

    const points = read('SalesIntegral');
    if (read('IsDeduction') === 1) {
      const deduct = points * read('DeductRate');
      price.SalesPrice = read('SalesPrice');
      price.DeductIntegral = points;
      if (deduct > 0) price.DeductPrice = round(deduct, digits);
      return price;
    }
    const mode = read('SaleMode');
    if (mode === 0) price.SalesPrice = round(read('SalesPrice'), digits);
    else if (mode === 1) price.SalesIntegral = round(points, 0);
    else {
      price.SalesPrice = read('SalesPrice');
      if (toFloat(points) > 0) price.SalesIntegral = round(points, 0);
    }
    return price;
  },

  /** The time left until a moment; with `pad`, parts below 10 are texts with a leading zero. */
  getTimeDiff(
    value: Moment,
    pad = true,
  ): Pick<TimeDiff, 'isEnd' | 'days'> & Record<'hours' | 'minutes' | 'seconds', number | string> {
    const left = timeLeft(readDate(value));
    if (!pad || left.isEnd) return left;
    const seconds = left.seconds < 10 ? `0${left.seconds}` : left.seconds;
    return { ...left, hours: twoDigits(left.hours), minutes: twoDigits(left.minutes), seconds };
  },
};

export const StringExtensions = {
  format: (text: string, ...args: unknown[]): string => format(text, ...args),
  splice: (text: string, index: number, inserted: string): string =>
    text.slice(0, index) + inserted + text.slice(index),
  thumbImage: (text: string, suffix = ''): string => (text && suffix ? insertBeforePoint(text, suffix) : text),
  trim: (text: string): string => text.trim(),
};
