import { expect, test } from 'vitest';
import { fitted, goodsXml, type StockLine, stockAfter } from './stockLines';

const line = (quantity: number, stock: number | null): StockLine => ({
  id: 1,
  productId: 1,
  name: '',
  spec: '',
  code: '',
  unit: '箱',
  told: 0,
  quantity,
  stock,
});

test.each([
  ['no more than lies there goes out', 1, 5, 3, 3, 0],
  ['nothing goes out of what is oversold', 1, 5, -2, 0, -2],
  ['any quantity comes in', 0, 5, 0, 5, 5],
  ['what is typed stays until the stock is known', 1, 5, null, 5, null],
] as const)('%s', (_, isOut, typed, stock, quantity, after) => {
  const kept = fitted(line(typed, stock), isOut);
  expect([kept.quantity, stockAfter(kept, isOut)]).toEqual([quantity, after]);
});

test.each([
  ['the depot', 8, 8, 5],
  ['the list of goods, where nobody may look there', null, 20, 17],
])('a document notes what lay in %s', (_, stock, before, after) => {
  const text = goodsXml([{ ...line(3, stock), told: 20 }], 1);
  expect(text).toContain(`<PreStock>${before}</PreStock><AfterStock>${after}</AfterStock>`);
});
