import type { Data } from '../answer';

const isObject = (value: unknown): value is Data => typeof value === 'object' && value !== null;

export const isEmpty = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === '';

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

/** Deep equality of lists, records and plain values. */
export function compare(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => key in b && compare(a[key], b[key]));
}

/** The list in groups of so many. */
export const inGroups = <T>(list: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(list.length / size) }, (_, at) => list.slice(at * size, (at + 1) * size));

/** One step of a cartesian product: every row extended by each value in turn. */
export function factorial<T>(rows: readonly (T | T[])[], values: readonly T[]): T[][] {
  const lists = rows.map((row) => (Array.isArray(row) ? row : [row]));
  return values.length ? lists.flatMap((row) => values.map((value) => [...row, value])) : lists;
}

/** Values as a database column takes them: records become their JSON text. */
export function formatJsonValue(value: unknown): string | number | boolean | undefined {
  if (typeof value === 'function') return '';
  return typeof value === 'object' ? JSON.stringify(value) : (value as string | number | boolean | undefined);
}

/** The record as key=value pairs joined by "&"; the values are not encoded, so this is no query for an address. */
export function toUrlParameter(record: unknown, lowerKeys = true, exclude = ''): string {
  if (!isObject(record)) return String(record ?? '');
  const left = exclude.toLowerCase().split(',');
  return Object.keys(record)
    .filter((key) => !left.includes(key.toLowerCase()))
    .map((key) => `${lowerKeys ? key.toLowerCase() : key}=${record[key] || ''}`)
    .join('&');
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
