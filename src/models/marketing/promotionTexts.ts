import type { Data } from '@/core/answer';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { list, num, record, text } from '@/core/utils/read';
import type { RuleItem } from '@/models/goods/itemModel';
import { currency } from '@/models/goods/prices';

export interface RuleText<T> {
  title: string;
  items: T[];
}

/*
 * Discount modes: 1 money off, 2 discount rate, 3 gift, each above an amount; 4, 5 and 6 the same above a quantity.
 */
export const TITLES = ['', '满减', '打折', '满赠', '满减', '打折', '满赠'];

const modeOf = (from: Data) => num(from.DiscountMode);
export const isMoneyOff = (mode: number): boolean => mode === 1 || mode === 4;
export const isRate = (mode: number): boolean => mode === 2 || mode === 5;
const isGift = (mode: number) => mode === 3 || mode === 6;
export const isAmount = (mode: number) => mode >= 1 && mode <= 3;

/** A discount value as buyers know it: money, or a rate of 0.85 as 8.5 (折). */
export const shownDiscount = (mode: number, value: unknown): number =>
  isMoneyOff(mode) ? num(value) : toFloat(10 * num(value));

/** What a coupon's threshold counts. */
export const couponUnit = (mode: number): string => (mode === 1 || mode === 2 ? '元' : '个');

export function parseCouponTerminalText(terminal: unknown): string {
  return { 1: '仅PC端', 2: '仅移动端' }[num(terminal)] ?? '不限终端';
}

export function parseTerminalName(terminal: unknown): string {
  return { 0: '不限', 1: '限PC端', 2: '限移动端' }[String(terminal)] ?? '';
}

/** The value and the threshold of a coupon rule. */
export function parseCouponRule(rule: object): RuleText<string> {
  const from = record(rule);
  const mode = modeOf(from);
  const [row] = list(from.PromotLadder);
  if (!row) return { title: '', items: [] };
  const value = formatFloat(shownDiscount(mode, row.DiscountValue), 2, 1);
  const terminal = num(from.CuponsRule) !== 0 ? ` (${parseCouponTerminalText(from.Terminal)})` : '';
  return {
    title: isMoneyOff(mode) ? `${currency()}${value}` : `${value}折`,
    items: [`满${formatFloat(num(row.MinimumValue), 2, 1)}${couponUnit(mode)}可使用${terminal}`],
  };
}

/** The rows that count: a rule that repeats for every multiple of its threshold has only one. */
export const rowsOf = (from: Data) =>
  list(from.PromotLadder).slice(0, num(from.DiscountCalcType) === 1 ? 1 : undefined);

/** "每满100元": from where a row applies. */
export function threshold(from: Data, row: Data): string {
  const bySku = num(from.EnableSkuMode) === 1;
  const unit = isAmount(modeOf(from)) ? '元' : bySku ? text(row.Unit) : '';
  return `${num(from.DiscountCalcType) === 1 ? '每' : ''}满${num(row.MinimumValue)}${unit}`;
}

export const hasAny = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value));

function extras(row: Data): string {
  const gift = num(row.GiftType) === 1 ? '，送本品' : '，送赠品';
  const count = text(row.GiftsUnit) && `${num(row.GiftsNum)}${text(row.GiftsUnit)}`;
  return [
    hasAny(row.Gifts) ? gift + count : '',
    hasAny(row.Coupons) ? '，送优惠券' : '',
    num(row.FreeFreight) === 1 ? '，免邮' : '',
  ].join('');
}

function scope(from: Data, row: Data): string {
  const measure = isAmount(modeOf(from)) ? '金额' : '数量';
  return (num(from.PromotionType) === 1 ? '单品' : '商品组合') + measure + threshold(from, row);
}

/** A row as a line: from where it applies and what it gives. */
export function promotionLine(from: Data, row: Data, start = scope(from, row), less = '立减'): string {
  const mode = modeOf(from);
  const value = shownDiscount(mode, row.DiscountValue);
  if (isMoneyOff(mode)) return `${start}，${less}${value}元${extras(row)}`;
  if (isRate(mode)) return `${start}，打${value}折${extras(row)}`;
  return isGift(mode) ? start + extras(row) : '';
}

/** A promotion's title and its rules, a line each. */
export function parsePromotRule(rule: object): RuleText<string> {
  const from = record(rule);
  const lines = rowsOf(from).map((row) => promotionLine(from, row));
  // Where every goods has rows of its own, the first stands for all.
  const items = num(from.EnableSkuMode) === 1 ? lines.slice(0, 1).map((line) => `${line}等`) : lines;
  return { title: TITLES[modeOf(from)] ?? '', items };
}

function firstExtra(row: Data): string {
  if (hasAny(row.Gifts)) return num(row.GiftType) === 1 ? '送本品' : '送赠品';
  if (hasAny(row.Coupons)) return '送优惠券';
  return num(row.FreeFreight) === 1 ? '包邮' : '';
}

/** A promotion's title and its rules in the short form of badges. */
export function parsePromotRules(rule: object): RuleText<RuleItem> {
  const from = record(rule);
  const mode = modeOf(from);
  const info = (row: Data) => {
    const value = shownDiscount(mode, row.DiscountValue);
    if (isMoneyOff(mode)) return `${threshold(from, row)}减${value}元`;
    if (isRate(mode)) return `${threshold(from, row)}打${value}折`;
    return isGift(mode) ? threshold(from, row) + firstExtra(row) : '';
  };
  const name = num(from.PromotionType) === 1 ? '' : '组合';
  return { title: TITLES[mode] ?? '', items: rowsOf(from).map((row) => ({ name, info: info(row) })) };
}
