import { expect, test } from 'vitest';
import { ConvertUtils, ExtendUtils } from './convert';

test('numbers by the rules of their own', () => {
  expect([ConvertUtils.toInt(7.9), ConvertUtils.toInt('-7.9'), ConvertUtils.toInt('', 3)]).toEqual([7, -7, 3]);
  expect([ConvertUtils.toFloat(1.005, 0), ConvertUtils.toFloat('x', 2, 1), ConvertUtils.toFloat(null)]).toEqual([
    1.01,
    0,
    '',
  ]);
  expect([ConvertUtils.formatPrice(12.345, 2), ConvertUtils.formatPrice(12), ConvertUtils.formatPrice('x', 2)]).toEqual(
    ['12.35', '12', ''],
  );
});

test('distances of dates', () => {
  const [a, b] = ['2024-03-05 00:00:00', '2024/03/06 12:00:00'];
  expect([ConvertUtils.daysDistance(a, b), ConvertUtils.daysDistance(b, a)]).toEqual([1, 1]);
  expect([ConvertUtils.halfdaysDistance(a, b), ConvertUtils.hoursDistance(b, a)]).toEqual(['1.5', -36]);
});

test('thumbnail addresses', () => {
  expect(ConvertUtils.thumbImage('/a.b/c.jpg', 200, 100)).toBe('/a.b/c_200X100.jpg');
  expect(ConvertUtils.thumbImage('/c.jpg', 200, 100, true)).toBe(
    '/c.jpg?x-oss-process=image/resize,m_lfit,h_100,w_200',
  );
  expect(ConvertUtils.thumbImage('/c.jpg', 200)).toBe('/c.jpg');
});

test('an attribute comes from the nearest control that has it', () => {
  const event = { _targetInst: { memoizedProps: {}, return: { memoizedProps: { name: 'n' } } } };
  expect(ConvertUtils.getAttributeValue(event, 'name')).toBe('n');
  expect(ConvertUtils.getAttributeValue(event, 'other', 1)).toBe(1);
  expect(ConvertUtils.getAttributeValue(undefined, 'name', 1)).toBe(1);
});

const none = { SalesPrice: 0, DeductPrice: -1, SalesIntegral: -1, DeductIntegral: -1 };
test.each([
  [{ PriceType: -1, Price: 9.999 }, { SalesPrice: 10 }],
  [
    { IsDeduction: 1, SalesPrice: 5, SalesIntegral: 100, DeductRate: 0.01 },
    { SalesPrice: 5, DeductPrice: 1, DeductIntegral: 100 },
  ],
  [{ SalesPrice: '5.555' }, { SalesPrice: 5.56 }],
  [{ SaleMode: 1, SalesPrice: 5, SalesIntegral: 20.6 }, { SalesIntegral: 21 }],
  [{ SaleMode: 2, SalesPrice: 5, SalesIntegral: 0 }, { SalesPrice: 5 }],
  [{}, {}],
])('the price of %j', (goods, price) => expect(ExtendUtils.getPrice(goods)).toEqual({ ...none, ...price }));
