import { expect, it } from 'vitest';
import type { MarketEntry } from '@/models/goods/itemModel';
import { activityTags, isInStock, type Limits, stepperLimits, unitRate } from './rules';

it.each<[Limits, boolean]>([
  [{ stock: 3, buyLowerLimit: 5 }, false],
  [{ stock: 5, buyLowerLimit: 5 }, true],
  [{ stock: 0 }, false],
  [{ stock: 0, buyLowerLimit: 5, zeroStockBuy: 1 }, true],
])('tells whether %o is in stock', (goods, inStock) => expect(isInStock(goods)).toBe(inStock));

it.each<[Limits, number, number]>([
  [{ stock: 20 }, 20, 0],
  [{ stock: 20, buyUpperLimit: 8 }, 8, 0],
  [{ stock: 5, buyUpperLimit: 8, multipleBuy: 6 }, 5, 6],
  [{ stock: 20, zeroStockBuy: true, multipleBuy: 6, translated: 12 }, 0, 0],
  [{ stock: 0, zeroStockBuy: true, buyUpperLimit: 8 }, 8, 0],
])('limits the stepper of %o', (goods, max, multipleBuy) =>
  expect(stepperLimits(goods)).toMatchObject({ max, multipleBuy }),
);

it('lets a special price stand for the discounts beside it', () => {
  const info = '满500减30';
  const of = (name: string, type: number) => ({ name, type, marketLadder: type === 4 ? [{ name: '', info }] : [] });
  const market = [of('满减', 4), of('赠品', 5), of('特价', 3), of('领券', 6)] as MarketEntry[];
  expect(activityTags(market)).toEqual({ names: ['赠品', '特价'], ladders: [{ name: '', info }] });
  expect(activityTags(market.slice(0, 2)).names).toEqual(['满减', '赠品']);
});

it('tells what a unit holds, unless it is the base unit', () => {
  const units = [
    { Name: 'kg', Translated: 0 },
    { Name: '斤', Translated: 0.5 },
    { Name: '袋', Translated: 25 },
  ];
  expect(units.map((unit) => unitRate(unit, units))).toEqual(['', '=0.5kg', '=25kg']);
});
