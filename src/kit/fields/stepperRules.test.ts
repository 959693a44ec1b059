import { describe, expect, it } from 'vitest';
import {
  confirmQuantity,
  type QuantityRules,
  quantityBounds,
  readQuantity,
  settleQuantity,
  stepQuantity,
} from './stepperRules';

const rules = (own: Partial<QuantityRules> = {}): QuantityRules => ({
  min: 0,
  max: 0,
  isDefaultStock: true,
  translated: 1,
  multipleBuy: 0,
  quantityDigits: 0,
  isLimitInputType: false,
  minAllowZero: true,
  isMost: false,
  ...own,
});

describe('the purchase quantity', () => {
  it.each([
    [{ translated: 6, min: 10, max: 100 }, 2, 16],
    [{ translated: 6, min: 10, max: 100, quantityDigits: 1 }, 1.7, 16.6],
    [{ translated: 6, min: 10, max: 100, quantityDigits: 1, isLimitInputType: true }, 2, 16],
    [{ multipleBuy: 3, min: 5, max: 20 }, 6, 18],
    [{ multipleBuy: 0.1, min: 0.25, max: 0.7, quantityDigits: 2 }, 0.3, 0.7],
    [{ isDefaultStock: false }, 0, 0],
  ])('has bounds in its own unit: %o', (own, low, high) => {
    expect(quantityBounds(rules(own))).toEqual({ low, high });
  });

  it.each([
    ['12.999', 2, 12.99],
    ['12.9', 0, 12],
    ['0.5', 0, 0],
    ['.5', 2, 0],
    ['-3', 0, 0],
    ['05', 0, 0],
  ])('reads %s with %i decimals as %d', (text, digits, value) => {
    expect(readQuantity(text, digits)).toBe(value);
  });

  it.each([
    ['up to the next multiple', 5, { multipleBuy: 3, min: 5, max: 20 }, 6],
    ['down to a multiple where no more is meant', 50, { multipleBuy: 22, isMost: true }, 44],
    ['up to a decimal multiple', 3.2, { multipleBuy: 1.15, quantityDigits: 2 }, 3.45],
    ['down to the stock', 30, { max: 20 }, 20],
    ['up to the minimum order', 2, { min: 5 }, 5],
    ['to nothing when sold out', 4, { isDefaultStock: false }, 0],
    ['not to nothing where that is not allowed', 4, { isDefaultStock: false, minAllowZero: false }, 4],
    ['by its pieces, whatever the decimals', 2.5, { translated: 2, min: 5, max: 5 }, 2.5],
  ])("corrects the owner's quantity %s", (_, quantity, own, value) => {
    expect(settleQuantity(quantity, rules(own))).toBe(value);
  });

  it.each([
    ['starts at the minimum order', 0, 'add', { min: 5 }, { value: 5 }],
    ['drops below the minimum to nothing', 5, 'sub', { min: 5 }, { value: 0 }],
    ['stays at the minimum where nothing is not allowed', 5, 'sub', { min: 5, minAllowZero: false }, { value: 5 }],
    ['moves in multiples', 6, 'add', { multipleBuy: 3 }, { value: 9 }],
    ['up from between two multiples goes to the next one', 4, 'add', { multipleBuy: 3 }, { value: 6 }],
    ['down from there does, too', 7, 'sub', { multipleBuy: 3, min: 6 }, { value: 6 }],
    ['keeps decimals exact', 0.7, 'add', { multipleBuy: 0.1, quantityDigits: 1 }, { value: 0.8 }],
    ['is cut at the stock', 1.5, 'add', { max: 2, quantityDigits: 1 }, { value: 2, message: '已达到最大数量：2件' }],
    ['ends at the stock', 20, 'add', { max: 20 }, { message: '已达到最大数量：20件' }],
    ['is refused when nothing is in stock', 0, 'add', { isDefaultStock: false }, { message: '已达到最大数量：0件' }],
    ['is refused when the stock is below the minimum', 0, 'add', { min: 10, max: 5 }, { message: '不满足最小起订量' }],
  ] as const)('a step %s', (_, from, way, own, change) => {
    expect(stepQuantity(from, way, rules(own), '件')).toEqual(change);
  });

  it.each([
    ['7', { max: 20 }, { value: 7 }],
    ['12.', { quantityDigits: 1 }, { value: 12 }],
    ['0', {}, { message: '数量不能填0，已恢复原数量' }],
    ['', {}, { message: '没有填数量，已恢复原数量' }],
    ['3', { min: 5 }, { value: 5, message: '最少购买5件' }],
    ['4', { min: 10, multipleBuy: 6 }, { value: 12, message: '最少购买12件' }],
    ['7', { multipleBuy: 3 }, { value: 9, message: '输入的数量不是3的倍数，请重新输入' }],
    ['25', { max: 20 }, { value: 20, message: '已达到最大数量：20件' }],
    ['25', { max: 20, multipleBuy: 3 }, { value: 18, message: '输入的数量不是3的倍数，请重新输入' }],
    ['0', { isMost: true }, { value: 0 }],
    ['0', { isMost: true, min: 5 }, { value: 5 }],
    ['', { isMost: true }, { message: '没有填数量，已恢复原数量' }],
    ['-', { isMost: true }, { message: '请输入正确的数据' }],
    ['30', { isMost: true, multipleBuy: 22 }, { value: 22, message: '输入的数量不是22的倍数，请重新输入' }],
  ])('takes over a typed %s with %o', (typed, own, change) => {
    expect(confirmQuantity(typed, rules(own), '件')).toEqual(change);
  });
});
