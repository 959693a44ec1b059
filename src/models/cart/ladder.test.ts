import { describe, expect, it } from 'vitest';
import { displayPrice, loadPrice, parsePriceRules } from './ladder';

const row = (MinQuantity: number, MaxQuantity: number, Price: number) => ({ MinQuantity, MaxQuantity, Price });
const full = [row(1, 9, 10), row(10, 49, 9), row(50, 2147483647, 8)];
const open = [row(1, 9, 10), row(10, 0, 9)];
const closed = [row(5, 9, 10), row(10, 49, 9), row(50, 99, 8)];

describe('loadPrice', () => {
  it.each([
    [full, 0, 10],
    [full, 9, 10],
    [full, 9.5, 9],
    [full, 49, 9],
    [full, 50, 8],
    [open, 500, 9],
    [closed, 2, 10],
    [closed, 200, 8],
  ])('finds in %o for %d the price %d', (priceRules, quantity, price) => {
    const goods = { quantity, auxQty: 0, auxRate: 1, salesPrice: 99, salesIntegral: 0, priceRules };
    expect(loadPrice(goods).price).toBe(price);
  });

  it('counts in the chosen unit, and keeps the goods own price without a ladder', () => {
    const goods = { quantity: 60, auxQty: 5, auxRate: 12, salesPrice: 3.33335, salesIntegral: 2.5 };
    expect(loadPrice({ ...goods, priceRules: full }).price).toBe(10);
    // 12斤 are 6 kg.
    expect(loadPrice({ ...goods, quantity: 6, auxQty: 12, auxRate: 0.5, priceRules: full }).price).toBe(9);
    expect(loadPrice(goods)).toEqual({ price: 3.3334, integral: 3 });
  });
});

it.each([
  ['money', { saleMode: 0 }, [8, 1]],
  ['points', { saleMode: 1 }, [5, 4]],
  ['money and points', { saleMode: 2 }, [8, 4]],
  ['money less points', { saleMode: 2, isDeduction: 1 }, [8, 1]],
])('shows the ladder price of goods sold for %s', (_name, kind, shown) => {
  const priceRules = [{ MinQuantity: 1, Price: 8, Integral: 4 }];
  const goods = { quantity: 1, auxQty: 1, auxRate: 1, salesPrice: 5, salesIntegral: 1, isDeduction: 0, priceRules };
  const priced = { ...goods, ...kind };
  displayPrice(priced);
  expect([priced.salesPrice, priced.salesIntegral]).toEqual(shown);
});

describe('parsePriceRules', () => {
  const goods = {
    unit: '箱',
    translated: 12,
    discountType: 0,
    buyLowerLimit: 0,
    buyUpperLimit: 0,
    priceType: 0,
    isDeduction: 0,
    deductRate: 0.01,
    saleMode: 0,
    priceRules: [{ MinQuantity: 10, Price: 12.5, Integral: 50 }],
  };
  const limits = (buyLowerLimit: number, buyUpperLimit: number) => ({ discountType: 2, buyLowerLimit, buyUpperLimit });

  it.each([
    [{}, ['购>9箱  ¥12.50']],
    [{ saleMode: 1 }, ['购>9箱  50积分']],
    [{ saleMode: 2, unit: '' }, ['购>9件  ¥12.50+50积分']],
    [{ isDeduction: 1 }, ['购>9箱  ¥12.50 可抵¥0.5']],
    [{ priceType: -1 }, []],
    [limits(30, 100), ['限购3-8箱']],
    [limits(24, 24), ['限购2箱']],
    [limits(30, 0), ['3箱起']],
    [limits(0, 0), []],
    [limits(0, 6), '不能购买此单位：箱'],
    [limits(30, 35), '不能购买此单位：箱'],
  ])('writes %o', (change, texts) => {
    expect(parsePriceRules({ ...goods, ...change }, { mustShow: 1 })).toEqual(texts);
  });

  it('leaves a single price to the price display', () => {
    expect(parsePriceRules(goods)).toEqual([]);
  });
});
