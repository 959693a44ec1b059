import { isInteger, keepDecimal, toFloat } from '@/core/utils/numbers';
import { NO_NUMBER, readNumberText } from './numberText';

/** What the goods impose on a quantity; `min` and `max` count base units. */
export interface QuantityRules {
  min: number;
  max: number;
  /** Whether a `max` of 0 means "as many as you like" rather than "none". */
  isDefaultStock: boolean;
  /** Base units in one unit of the control. */
  translated: number;
  /** Above 0, quantities move in whole multiples of it. */
  multipleBuy: number;
  quantityDigits: number;
  isLimitInputType: boolean;
  /** Below the minimum a quantity drops to 0 and the goods are removed. */
  minAllowZero: boolean;
  /** What is typed is the most that is meant: 0 counts, and an uneven number goes down to a multiple, not up. */
  isMost: boolean;
}

export interface Kept {
  value: number;
  atMin: boolean;
  atMax: boolean;
}

export interface Change {
  /** Absent when the action was refused. */
  value?: number;
  message?: string;
}

/** How many decimals may be typed. */
export const inputDigits = (rules: QuantityRules): number =>
  rules.translated !== 1 && rules.isLimitInputType ? 0 : rules.quantityDigits;

/** The next whole multiple of `unit` from `quantity` on, in the given direction; products lose their noise. */
function multiple(quantity: number, unit: number, turn: 'ceil' | 'floor'): number {
  return isInteger(quantity, unit) ? quantity : toFloat(Math[turn](quantity / unit) * unit, 6);
}

/** The highest quantity in base units. */
const most = ({ max, isDefaultStock }: QuantityRules) => (max === 0 && isDefaultStock ? Number.MAX_SAFE_INTEGER : max);

/** The lowest and highest quantity in the control's unit. */
export function quantityBounds(rules: QuantityRules): { low: number; high: number } {
  const { min, translated, multipleBuy } = rules;
  const max = most(rules);
  const digits = inputDigits(rules);
  if (translated !== 1) {
    return { low: keepDecimal('ceil', min / translated, digits), high: keepDecimal('floor', max / translated, digits) };
  }
  if (multipleBuy <= 0) return { low: min, high: max };
  return {
    low: min <= 0 ? min : toFloat(multiple(min, multipleBuy, 'ceil'), digits),
    high: max <= 0 ? max : toFloat(multiple(max, multipleBuy, 'floor'), digits),
  };
}

const POSITIVE = /^([1-9]\d*(\.\d*)?|0\.\d*[1-9]\d*)$/;

/** A typed quantity, cut (not rounded) to its decimals; what is no positive number counts as 0. */
export function readQuantity(text: string, digits: number): number {
  if (!POSITIVE.test(text)) return 0;
  const [whole, decimals = ''] = text.split('.');
  return Number(digits > 0 ? `${whole}.${decimals.slice(0, digits)}` : whole);
}

/** Keeps a quantity between the bounds; 0 always passes. */
export function keepQuantity(quantity: number, rules: QuantityRules): Kept {
  const { low, high } = quantityBounds(rules);
  const digits = inputDigits(rules);
  let value = readQuantity(String(quantity), digits);
  if (value > 0 && value < low) value = low;
  if (value > high) value = high;
  const mayDrop = rules.minAllowZero && value > 0;
  return { value: toFloat(value, digits), atMin: value <= low && !mayDrop, atMax: value >= high };
}

/** The owner's quantity as the goods allow it. Its decimals stay: how many a site has may be known later. */
export function settleQuantity(quantity: number, rules: QuantityRules): number {
  const { min, translated, multipleBuy, minAllowZero, isMost } = rules;
  const { low, high } = quantityBounds(rules);
  const own = Math.max(0, toFloat(quantity, 6));
  if (own === 0) return 0;
  let value = multipleBuy > 0 ? multiple(own, multipleBuy, isMost ? 'floor' : 'ceil') : own;
  if (toFloat(value * translated, 6) < min) value = low;
  if (toFloat(value * translated, 6) > most(rules)) value = high;
  return value > 0 || minAllowZero ? value : own;
}

export const full = (quantity: number, unit: string) => `已达到最大数量：${quantity}${unit}`;

/** One step up or down from the shown quantity, or the reason why there is none. */
export function stepQuantity(from: number, way: 'add' | 'sub', rules: QuantityRules, unit: string): Change {
  const { low, high } = quantityBounds(rules);
  const { multipleBuy, quantityDigits, minAllowZero } = rules;
  if (low > high) return { message: '不满足最小起订量' };
  const now = keepQuantity(from, rules);
  const size = multipleBuy > 0 ? multipleBuy : 1;
  const uneven = multipleBuy > 0 && !isInteger(from, multipleBuy);

  let next: number;
  if (way === 'add') {
    if (now.atMax) return { message: full(high, unit) };
    next = uneven ? multiple(from, size, 'ceil') : from + size;
    next = now.atMin && low > next ? low : toFloat(next, quantityDigits);
  } else {
    next = uneven ? multiple(from, size, 'floor') : from - size;
    next = toFloat(next, 6) < low ? 0 : toFloat(next, quantityDigits);
  }
  if (next === 0 && !minAllowZero) next = low > 0 && low < from ? low : from;

  const kept = keepQuantity(next, rules);
  if (kept.value === next) return { value: next };
  if (kept.atMax) return { value: kept.value, message: full(kept.value, unit) };
  return { value: kept.atMin && next > 0 ? kept.value : next };
}

/**
 * Takes over a typed quantity; without one there is no value, so that the former one comes back. Whoever typed 0 or
 * nothing, or another number than he gets, is told so.
 */
export function confirmQuantity(typed: string, rules: QuantityRules, unit: string): Change {
  const { multipleBuy, isMost } = rules;
  const wanted = readNumberText(typed);
  if (wanted === null) return { message: typed ? NO_NUMBER : '没有填数量，已恢复原数量' };
  if (!wanted) return isMost ? { value: Math.max(0, rules.min) } : { message: '数量不能填0，已恢复原数量' };
  const even = multipleBuy > 0 ? multiple(wanted, multipleBuy, isMost ? 'floor' : 'ceil') : wanted;
  const { value, atMax } = keepQuantity(even, rules);
  const { low, high } = quantityBounds(rules);
  if (isMost && wanted > high) return { value, message: full(value, unit) };
  if (value > wanted && value === low) return { value, message: `最少购买${value}${unit}` };
  if (value === wanted || (even === wanted && !atMax)) return { value };
  return { value, message: even === wanted ? full(value, unit) : `输入的数量不是${multipleBuy}的倍数，请重新输入` };
}
