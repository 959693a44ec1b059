import { expect, test } from 'vitest';
import { billsXml, fromBill, ratesOf, totalsOf } from './purchaseLines';
import { isOpen } from './purchaseState';

const AuxiliaryUnits = [
  { Name: '罐', Translated: 1 },
  { Name: '箱', Translated: 12 },
];
const row = { GID: 5, ProductName: '豆豉鲮鱼', Qty: 3, Unit: '箱', Radix: 12, Price: 9.99, Weight: 21.6, Volume: 0.3 };
const depot = { Id: 1, Name: '总仓' };

test('the sum adds the tax and takes off the discount and the reduction', () => {
  const lines = [fromBill({ ...row, AuxiliaryUnits }), fromBill({ ...row, GID: 6, Qty: 1, Price: 70.03, Weight: 7.2 })];
  expect(totalsOf(lines, { discount: 0.9, tax: 13, cutOff: 3 })).toEqual({
    weight: 28.8,
    volume: 0.6,
    product_amount: 100,
    discount_amount: 10,
    tax_amount: 13,
    payable_price: 100,
  });
});

test('the rates stand with the goods, or in the head, or come out of its amounts', () => {
  const rates = { discount: 0.9, tax: 13 };
  const Bills = [{ ...row, TotalMoney: 19.9 }];
  const documents = [
    { Discount: 1.99, Tax: 2.59, Bills: [{ ...Bills[0], Discount: 0.9, Tax: 13 }] },
    { Discount: 0.9, Tax: 13, Bills },
    { Discount: 1.99, Tax: 2.59, Bills },
  ];
  for (const document of documents) expect(ratesOf({ Id: 1, ...document })).toEqual(rates);
  expect(ratesOf({ Id: 1, Discount: 0.4, Tax: 0, RealDealMoney: 19.5, Bills })).toEqual({ discount: 0.98, tax: 0 });
  expect(ratesOf({ Id: 1, Discount: 0, Tax: 0, Bills })).toEqual({ discount: 1, tax: 0 });
  expect(ratesOf({ Id: 1 })).toEqual({ discount: 1, tax: 0 });
});

test('amounts that no plain rate makes are the same when the document is saved again', () => {
  const Bills = [{ ...row, Qty: 1, Price: 4488219.9, TotalMoney: 4488219.9 }];
  const terms = { ...ratesOf({ Id: 1, Discount: 439348.49, Tax: 475963.54, Bills }), cutOff: 0 };
  expect(totalsOf(Bills.map(fromBill), terms)).toMatchObject({ discount_amount: 439348.49, tax_amount: 475963.54 });
});

test('a document that is opened and saved says the same again', () => {
  const terms = { discount: 1, tax: 0, cutOff: 0 };
  // Also when its unit is no longer offered.
  for (const offered of [AuxiliaryUnits, AuxiliaryUnits.slice(0, 1)]) {
    const text = billsXml([fromBill({ ...row, AuxiliaryUnits: offered })], terms, depot, 2);
    const read = (name: string) => new RegExp(`<${name}>(.*?)</${name}>`).exec(text)?.[1];
    expect(['GID', 'Qty', 'Unit', 'Radix', 'Weight', 'Volume', 'Price', 'TotalMoney'].map(read)).toEqual([
      ...['5', '3', '箱', '12', '21.6', '0.3', '9.99', '29.97'],
    ]);
  }
});

test('a draft that the office has closed can no longer be changed', () => {
  const draft = { Id: 1, BillStatus: '草稿' };
  expect([0, 1].map((IfClosed) => isOpen({ ...draft, IfClosed }))).toEqual([true, false]);
});
