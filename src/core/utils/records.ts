import type { Data } from '../answer';

export const isObject = (value: unknown): value is Data => typeof value === 'object' && value !== null;

export const isEmpty = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === '';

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
