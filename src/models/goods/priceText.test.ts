import { describe, expect, it } from 'vitest';
import { type PriceFigures, priceFigures, saleFigures } from './priceText';

const written = (from: PriceFigures) =>
  priceFigures(from)
    .map(({ badge, runs }) => (badge ? `[${badge}]` : '') + runs.map((run) => run.text).join(''))
    .join('');

describe('a price in words', () => {
  it.each<[PriceFigures, string]>([
    [{ price: 0 }, '¥0.00'],
    [{ price: undefined }, '¥0.00'],
    [{ price: '8.5' }, '¥8.50'],
    [{ price: -5 }, ''],
    [{ price: 0, enableZero: false }, ''],
    [{ price: 0, grade: 50 }, '50积分'],
    [{ price: 12.5, grade: 50 }, '¥12.50+50积分'],
    [{ price: 12.5, diPrice: 2 }, '¥12.50[抵]¥2.00'],
    [{ price: 12.5, diPrice: 2, diGrade: 200 }, '¥12.50 抵扣200积分'],
    [{ price: 0, diPrice: 2 }, '[抵]¥2.00'],
    [{ price: 20, isMax: 1 }, '~ ¥20.00'],
    [{ price: 12.5, priceDigits: 0 }, '¥13'],
    [{ price: 1.2, priceDigits: 4 }, '¥1.2000'],
    [{ price: 9, grade: -1, diPrice: -1, priceText: '起' }, '¥9.00 起'],
  ])('%o reads %s', (from, text) => expect(written(from)).toBe(text));

  it('writes points that stand alone as large as a price', () => {
    expect(priceFigures({ price: 0, grade: 30, enableZero: false })[0].runs[0]).toEqual({ text: '30', small: false });
  });
});

it('lets the terms of sale choose the figures', () => {
  const of = (saleMode: number, isDeduction: number) =>
    Object.values(saleFigures({ saleMode, isDeduction }, 10, 50, 2));
  expect(of(0, 0)).toEqual([10, 0, 0]);
  expect(of(1, 0)).toEqual([0, 50, 0]);
  expect(of(2, 0)).toEqual([10, 50, 0]);
  expect(of(0, 1)).toEqual([10, 0, 2]);
  expect(of(1, 1)).toEqual([10, 50, 2]);
});
