import { expect, test } from 'vitest';
import { discounted, limited, type OrderSums, reckon, type WholeDiscount } from './orderSums';

const before: OrderSums = {
  ProductAmount: 0,
  OrderDiscount: 0,
  PayableIntegral: 0,
  Taxes: 5,
  Freight: 13,
  Payables: 0,
};
const lines = [
  { auxPrice: 110, auxQty: 2, auxRate: 12, quotaDiscount: 20 / 24 },
  { auxPrice: 90, auxQty: 3, status: -1 },
  // A gift by now.
  { auxPrice: 0, auxQty: 1, quotaDiscount: 30 },
];

test.each<[WholeDiscount, number, OrderSums['Taxes'], number]>([
  [{ value: null }, 0.06, 12, 225],
  [{ type: 'Rebate', value: 0.85 }, 0.06, 10.2, 193.2],
  [{ type: 'Mins', value: 50.5 }, 0, 5, 167.5],
])('with the discount %o and a tax of %d the taxes are %d and %d is due', (discount, rate, Taxes, Payables) => {
  expect(reckon(before, lines, discount, rate)).toMatchObject({
    ProductAmount: 220,
    OrderDiscount: 20,
    Taxes,
    Payables,
  });
});

test('no more is taken off than the order costs', () => {
  const sums = reckon(before, lines, { value: null }, 0);
  const most = limited(sums, { type: 'Mins', value: 500 });
  expect([most.value, discounted(sums, most)]).toEqual([200, 0]);
});
