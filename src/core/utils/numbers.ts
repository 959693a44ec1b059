export type Rounding = 'ceil' | 'floor' | 'round';

const NUMBER = /^[+-]?\d+(\.\d+)?$/;

/** The number behind an amount, or NaN: only a whole number or a plain decimal counts as one. */
export function readNumber(value: unknown): number {
  const read = typeof value === 'number' || (typeof value === 'string' && NUMBER.test(value)) ? Number(value) : NaN;
  return Math.abs(read) < 1e21 ? read : NaN;
}

/** Takes away the noise of floating-point arithmetic: 1.1 * 100 is 110. */
function clean(value: number): number {
  if (Number.isInteger(value)) return value;
  return Math.abs(value) < 1e9 ? Math.round(value * 1e6) / 1e6 : Number(value.toFixed(6));
}

/** The one rounding step behind every amount and quantity; halves go up. */
export function round(value: number, digits: number, mode: Rounding = 'round'): number {
  const scale = 10 ** Math.max(digits, 0);
  const turn = mode === 'ceil' ? Math.ceil : mode === 'floor' ? Math.floor : Math.round;
  // Adding 0 turns -0 into 0.
  return turn(clean(value * scale)) / scale + 0;
}

/**
 * The rounded value as text with exactly `digits` decimals, or as a number when there are none. With `asNumberText`
 * trailing zeros are dropped, and what is no number gives 0 instead of empty text.
 */
export function formatFloat(
  value: unknown,
  digits = 2,
  asNumberText: 0 | 1 | boolean = 0,
  mode?: Rounding,
): string | number {
  const read = readNumber(value);
  if (Number.isNaN(read)) return asNumberText ? 0 : '';
  const rounded = round(read, digits, mode);
  if (digits <= 0) return rounded;
  const text = rounded.toFixed(digits);
  return asNumberText ? text.replace(/\.?0+$/, '') : text;
}

export function toFloat(value: unknown, digits = 2, fallback = 0, mode?: Rounding): number {
  const read = readNumber(value);
  return Number.isNaN(read) ? fallback : round(read, digits, mode);
}

/** What the rows come to, without the noise of floating-point arithmetic. */
export const addUp = <T>(rows: readonly T[], of: (row: T) => number, digits = 6): number =>
  toFloat(
    rows.reduce((sum, row) => sum + of(row), 0),
    digits,
  );

export const toInt = (value: unknown, fallback = 0): number => toFloat(value, 0, fallback);

export const keepDecimal = (mode: Rounding, value: unknown, digits?: number): number => toFloat(value, digits, 0, mode);

const decimals = (value: unknown) => String(value).split('.')[1]?.length ?? 0;

/** Whether `a` is a whole multiple of `b`. */
export function isInteger(a: unknown, b: unknown): boolean {
  const scale = 10 ** Math.max(decimals(a), decimals(b));
  return clean(readNumber(a) * scale) % clean(readNumber(b) * scale) === 0;
}

/** How far away something is, given in metres. */
export function distanceText(distance: unknown, kilometre = ' Km', metre = ' m'): string {
  const metres = toFloat(distance);
  return metres > 1000 ? formatFloat(metres / 1000) + kilometre : formatFloat(metres) + metre;
}
