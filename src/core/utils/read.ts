import type { Data } from '../answer';
import { readNumber, toFloat } from './numbers';

/** A number or flag of a server record; what is no plain decimal counts as 0, so that it never becomes an amount. */
export const num = (value: unknown): number => (value === true ? 1 : readNumber(value) || 0);

/** A switch: records write it as 1 and 0, the site's settings as "True" and "False", owners as true and false. */
export type Flag = boolean | number | null;

const says = (flag: unknown, word: string): boolean => String(flag).toLowerCase() === word;
export const isOn = (flag: unknown): boolean => says(flag, 'true') || readNumber(flag) === 1;
/** Off only when somebody says so: a missing flag is neither on nor off. */
export const isOff = (flag: unknown): boolean => says(flag, 'false') || readNumber(flag) === 0;

/** A text of a server record; missing, empty and 0 give the empty text. */
export function text(value: unknown): string {
  return typeof value === 'string' || (typeof value === 'number' && value !== 0) ? String(value) : '';
}

export function list<T = Data>(value: unknown): T[] {
  return Array.isArray(value) ? value : [];
}

export function record<T extends object = Data>(value: unknown): T {
  return (typeof value === 'object' && value !== null && !Array.isArray(value) ? value : {}) as T;
}

/** The ids of a comma-separated list. */
export function ids(value: unknown): string[] {
  return text(value)
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean);
}

/** Whether the server says 0, and not nothing. */
export const isZero = (value: unknown): boolean => readNumber(value) === 0;

/** a - b without the noise of floating-point arithmetic. */
export const difference = (a: number, b: number): number => toFloat(a - b, 6);
