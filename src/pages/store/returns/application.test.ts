import { expect, test } from 'vitest';
import { decimalsOf } from '@/models/goods/prices';
import { applicationXml, type ReturnLine, refundWays, setBatch, setUnit, toLine, totalsOf } from './application';

const digits = { priceDigits: 2, quantityDigits: 0 };
const units = [
  { Name: '桶', Translated: 1 },
  { Name: '箱', Translated: 12 },
];
const line = (part: Partial<ReturnLine>): ReturnLine => ({
  Id: 1,
  GoodsId: 5,
  OrderId: 9,
  PayTypeId: 2,
  Quantity: 30,
  IsChecked: true,
  pay_integral: 0,
  pay_price: 1.5,
  return_quantity: 24,
  max_quantity: 30,
  auxiliaryunits: units,
  translated: 1,
  unitindex: 0,
  ...part,
});

test('another unit counts the same goods, never more than may go back', () => {
  const boxes = setUnit(line({}), 1, 0);
  expect(boxes).toMatchObject({ return_quantity: 2, translated: 12 });
  expect(totalsOf([boxes], 0, digits)).toEqual({ category_num: 1, quantity: 24, payable_price: 36 });
  expect(setUnit(boxes, 0, 0).return_quantity).toBe(24);
  // 30 pieces are 2.5 boxes: a third box would be too much.
  expect(setUnit(line({ return_quantity: 30 }), 1, 0).return_quantity).toBe(2);
  // Three 斤 on a site that counts whole kilos.
  const weighed = line({ return_quantity: 3, max_quantity: 1.5, translated: 0.5, unitindex: 1 });
  expect(setUnit(weighed, 0, 0).return_quantity).toBe(1.5);
});

test('only ticked goods count, up to what the order came to', () => {
  const lines = [line({ pay_price: 5 }), line({ Id: 2, return_quantity: 0 }), line({ Id: 3, IsChecked: false })];
  expect(totalsOf(lines, 100, digits)).toEqual({ category_num: 1, quantity: 24, payable_price: 100 });
  const text = applicationXml({ lines, orderId: 9, orderPrice: 100, reason: 'a]]>b', isReturn: true, ...digits });
  expect(text.match(/<ItemId>/g)).toHaveLength(1);
  expect(text).toContain('<Refund><amount>100</amount><RefundType>0</RefundType><Items>');
});

test('money goes back to the number that the bank account has for refunds, not to the one that is shown', () => {
  const bank = { Id: 1, Account: '6228 **** 2046', BlockAccount: '6228480320001002046' };
  const refund = { lines: [line({})], orderId: 9, orderPrice: 100, reason: '', isReturn: true, ...digits };
  const text = applicationXml({ ...refund, way: '退款至银行卡', bank });
  expect(text).toContain('<Account>6228480320001002046</Account>');
});

test('what was bought by the 斤 goes back as it was weighed', () => {
  const weighed = line({ pay_price: 26.8, return_quantity: 3.25, max_quantity: 1.625, translated: 0.5 });
  const of = { ...digits, quantityDigits: 2, orderPrice: 100 };
  const text = applicationXml({ lines: [weighed], orderId: 9, reason: '', isReturn: true, ...of });
  expect(text).toContain('<amount>43.55</amount>');
  expect(text).toContain('<Quantity>1.625</Quantity>');
});

test('the price that is shown, times the quantity, is the refund', () => {
  const discounted = line({ pay_price: 3.053636, return_quantity: 220, max_quantity: 220 });
  const shown = Number(discounted.pay_price.toFixed(decimalsOf(discounted.pay_price, 2)));
  expect((shown * 220).toFixed(2)).toBe(totalsOf([discounted], 0, digits).payable_price.toFixed(2));
  expect(decimalsOf(3.5, 2)).toBe(2);
  // Also where prices have one decimal.
  const few = { ...discounted, return_quantity: 7 };
  expect(totalsOf([few], 0, { ...digits, priceDigits: 1 }).payable_price).toBe(21.38);
});

test('goods of several batches go back as their steppers say', () => {
  const batches = [
    { batch: 'A', num: 20 },
    { batch: 'B', num: 20 },
  ];
  const first = toLine({ ...line({}), morebatch: batches });
  expect(first.morebatch?.map(({ count }) => count)).toEqual([20, 10]);
  expect(setBatch(first, 0, 3).return_quantity).toBe(13);
});

test.each([
  [3, false, ['退款至授信账户']],
  [1, true, ['退款至原付款账户', '退款至银行卡']],
  [2, true, ['退款至原付款账户', '退款至账户余额', '退款至银行卡']],
])('an order paid by way %i', (payType, isBack, ways) => expect(refundWays(payType, isBack)).toEqual(ways));
