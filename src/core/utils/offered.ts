import { Dimensions, Platform } from 'react-native';
import type { Data } from '../answer';
import { feedback } from '../feedback';
import { StorageUtils } from '../storage/storage';
import { present } from './clock';
import { formatDate, formatDateTime, getNextDate, type Moment, readDate, type TimeDiff, timeLeft } from './dates';
import { smallerPicture } from './images';
import { readNumber, round } from './numbers';
import { isEmpty, isObject } from './records';
import { coded, format, type Text } from './text';
import { asText, findRule } from './validation';

/*
 * Functions that are offered to pages still to come: no page of this app calls them. What pages do call stands in the
 * other files of this folder.
 */

/** iPhones with a notch have a tall window: 375 x 812, 414 x 896 and their successors. */
export function hasNotch(os: string, width: number, height: number): boolean {
  const ratio = Math.max(width, height) / Math.min(width, height);
  return os === 'ios' && ratio > 2 && ratio < 2.4;
}

export function isIPhoneX(): boolean {
  const { width, height } = Dimensions.get('window');
  return hasNotch(Platform.OS, width, height);
}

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

/** Conversions whose rules differ from those of the common functions. */
export const ConvertUtils = {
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

  daysDistance: (a: Moment, b: Moment): number =>
    Math.floor(Math.abs(readDate(b).getTime() - readDate(a).getTime()) / DAY),
  halfdaysDistance: (a: Moment, b: Moment): number | string => distance(a, b, DAY),
  hoursDistance: (a: Moment, b: Moment): number | string => distance(a, b, HOUR),

  TimeToStamp: (value: Moment): string => String(readDate(value).getTime() / 1000),
  StampToTime: (value: Moment): string => formatDate(readDate(value), 'yyyy-MM-dd HH:mm:ss'),

  /** The address of a picture in a smaller size: made on request by the image service, or stored beside it. */
  thumbImage: (path: string | null | undefined, width = 0, height = 0, resize = false): string => {
    if (!path || !width || !height) return path ?? '';
    if (resize) return smallerPicture(path, width, height);
    return insertBeforePoint(path, `_${width}X${height}`);
  },
};

const twoDigits = (value: number): number | string => (value > 0 && value < 10 ? `0${value}` : value);

/** The time left until a moment; with `pad`, parts below 10 are texts with a leading zero. */
export function paddedTimeLeft(
  value: Moment,
  pad = true,
): Pick<TimeDiff, 'isEnd' | 'days'> & Record<'hours' | 'minutes' | 'seconds', number | string> {
  const left = timeLeft(readDate(value));
  if (!pad || left.isEnd) return left;
  const seconds = left.seconds < 10 ? `0${left.seconds}` : left.seconds;
  return { ...left, hours: twoDigits(left.hours), minutes: twoDigits(left.minutes), seconds };
}

export const StringExtensions = {
  format: (text: string, ...args: unknown[]): string => format(text, ...args),
  splice: (text: string, index: number, inserted: string): string =>
    text.slice(0, index) + inserted + text.slice(index),
  thumbImage: (text: string, suffix = ''): string => (text && suffix ? insertBeforePoint(text, suffix) : text),
  trim: (text: string): string => text.trim(),
};

export const getDateBeforeDays = (days: number): string => getNextDate(present(), -days);

export const compareDateTime = (a: Moment, b: Moment): boolean => readDate(a) < readDate(b);

/** These four move the given date to the first day of its period. */
export function getFirstDayOfWeek(date: Date): string {
  date.setDate(date.getDate() - ((date.getDay() + 6) % 7));
  return formatDate(date, 'yyyy-MM-dd');
}
export function getFirstDayOfMonth(date: Date): string {
  date.setDate(1);
  return formatDate(date, 'yyyy-MM-dd');
}
export function getFirstDayOfSeason(date: Date): string {
  date.setMonth(Math.floor(date.getMonth() / 3) * 3, 1);
  return formatDate(date, 'yyyy-MM-dd');
}
export function getFirstDayOfYear(date: Date): string {
  date.setMonth(0, 1);
  return formatDate(date, 'yyyy-MM-dd');
}

const sameName = (record: Data, key: string) => {
  const name = key.toLowerCase();
  return Object.keys(record).find((other) => other.toLowerCase() === name);
};

/** The value under a key, whatever its letter case; the default names the type that is expected. */
export function getValue<T = unknown>(record: unknown, key: string, fallback?: T): T {
  if (!isObject(record) || !key) return record as T;
  if (record[key]) return record[key] as T;
  const name = sameName(record, key);
  return ((name === undefined ? undefined : record[name]) ?? fallback ?? '') as T;
}

export const containKey = (record: unknown, key: string): boolean =>
  isObject(record) && sameName(record, key) !== undefined;

/** Whether a list holds the item; a number equals its text. With `mode` 1 letter case plays no part. */
export function contains(list: readonly unknown[] | null | undefined, item: unknown, mode?: 0 | 1): boolean {
  const plain = (value: unknown) => (mode === 1 ? String(value).toLowerCase() : String(value));
  return !!list?.some((element) => element === item || (!isObject(element) && plain(element) === plain(item)));
}

export const mergeJsonObject = <A extends object, B extends object>(a: A, b: B): A & B => ({ ...a, ...b });

/** Sorts the list itself, ascending by a field. */
export function sortObjectArray<T>(list: T, field: string): T {
  if (!Array.isArray(list)) return list;
  return list.sort((a, b) => (a[field] < b[field] ? -1 : a[field] > b[field] ? 1 : 0));
}

/** One step of a cartesian product: every row extended by each value in turn. */
export function factorial<T>(rows: readonly (T | T[])[], values: readonly T[]): T[][] {
  const lists = rows.map((row) => (Array.isArray(row) ? row : [row]));
  return values.length ? lists.flatMap((row) => values.map((value) => [...row, value])) : lists;
}

const isRecord = (value: unknown): value is Data => isObject(value) && !(value instanceof Date);

/** A deep copy of lists and records; other values are taken over. */
export function extendClone<T>(value: T): T {
  if (Array.isArray(value)) return value.map(extendClone) as T;
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, extendClone(inner)])) as T;
}

/**
 * A copy of a graph of records, of any depth and with cycles: a record met twice is copied once. Lists are copied one
 * level deep; their elements are shared.
 */
export function deepClone<T>(source: T): T {
  if (Array.isArray(source)) return [...source] as T;
  const copies = new Map<object, Data>();
  const open: Data[] = [];
  const copyOf = (record: Data): Data => {
    const known = copies.get(record);
    if (known) return known;
    const copy: Data = {};
    copies.set(record, copy);
    open.push(record);
    return copy;
  };
  const root = copyOf(isRecord(source) ? source : {});
  for (let record = open.pop(); record; record = open.pop()) {
    const copy = copyOf(record);
    for (const key of Object.keys(record)) {
      const value = record[key];
      copy[key] = Array.isArray(value) ? [...value] : isRecord(value) ? copyOf(value) : value;
    }
  }
  return root as T;
}

export const urlEncode = coded(encodeURI);
export const urlEncodeComponent = coded(encodeURIComponent);
export const urlDecode = coded(decodeURI);

export const getFileTypeByPath = (path: string): string => path.slice(path.lastIndexOf('.') + 1);
export const getFileExtensionByPath = (path: string): string =>
  path.includes('.') ? path.slice(path.lastIndexOf('.')) : '';

class StringBuilder {
  private parts: string[];
  constructor(first?: string) {
    this.parts = first ? [first] : [];
  }
  append(text: Text): this {
    if (text) this.parts.push(text);
    return this;
  }
  appendFormat(template: string, ...args: unknown[]): this {
    return args.length ? this.append(format(template, ...args)) : this;
  }
  remove(text: string): this {
    const at = this.parts.indexOf(text);
    if (at >= 0) this.parts.splice(at, 1);
    return this;
  }
  clear(): this {
    this.parts = [];
    return this;
  }
  getString(separator = '', trimEnd = false, trimChar = ','): string {
    let text = this.parts.join(separator);
    while (trimEnd && trimChar && text.endsWith(trimChar)) text = text.slice(0, -trimChar.length);
    return text;
  }
}

export const stringBuilder = (text?: string): StringBuilder => new StringBuilder(text);

export interface Field {
  title?: string;
  value?: unknown;
  /** What the step "fixed" doesn't accept. */
  fix?: unknown;
  /** The steps, separated by "|": "require", "fixed", "int+" or the name of a rule in lower case. */
  express?: string;
}

export interface Verdict {
  success: boolean;
  message: string;
}

function runStep(step: string, { title = '内容', value, fix = '' }: Field): Verdict | null {
  if (step === 'require') return { success: asText(value) !== '', message: format('请输入{0}', title) };
  if (step === 'fixed') {
    return { success: asText(value) !== asText(fix), message: format('{0},输入的内容不正确', title) };
  }
  const rule = findRule(step === 'int+' ? 'int_p' : step);
  return rule ? { success: rule.pattern.test(asText(value)), message: format(rule.message, title) } : null;
}

/** Takes a field through its steps up to the first failure, and shows that one's message unless `toast` is false. */
export function valueValidate(field: Field, toast = true): Verdict {
  let verdict: Verdict = { success: true, message: '' };
  for (const step of (field.express ?? '').split('|')) {
    verdict = runStep(step.toLowerCase(), field) ?? verdict;
    if (!verdict.success) break;
  }
  if (!verdict.success && toast) feedback.message(verdict.message);
  return verdict;
}

export const formValidate = (fields: Record<string, Field | null | undefined>): boolean =>
  Object.values(fields).every((field) => !field || valueValidate(field).success);

export function compareValidate(a: Field, b: Field, mode?: 0 | 1): boolean {
  if (a.value === b.value) return true;
  feedback.message(mode === 1 ? format('{0}与{1}，输入内容不一致', a.title, b.title) : '两次输入不一致');
  return false;
}

/** Tells the user when the kept picture code has expired. */
export function validateImageCode(_code?: string, _token?: string, key = 'pic_verify_code'): void {
  void StorageUtils.getItemAsync(key)
    .catch(() => null)
    .then((kept) => isEmpty(kept) && feedback.message('图片验证码已过期'));
}
