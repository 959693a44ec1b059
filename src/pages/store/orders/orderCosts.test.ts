import { expect, test } from 'vitest';
import { readOrder } from '@/models/orders/detailOrder';
import { calPayablesAmount, remarksXml } from './orderCosts';

test('an order without pictures, discounts or goods has none', () => {
  const order = readOrder({ Credentials: '', attachmentTable: [{ Url: '' }], DiscountDesc: '满减<BR /><BR />包邮' });
  expect(order).toMatchObject({ attachments: [], vouchers: [], signatures: [], discounts: ['满减', '包邮'] });
  expect(order).toMatchObject({ IsComment: 1, PayTypeId: 0 });
  expect(remarksXml(order.data)).toBe('<GoodsRemarks></GoodsRemarks>');
});

test('another freight changes what is due, and nothing that was taken off', () => {
  const amounts = { ProductAmount: 100.1, Freight: 13, Taxes: 6, OrderDiscount: 10, CouponDiscount: 5 };
  const plain = readOrder({ ...amounts, Payables: 104.1 });
  expect(calPayablesAmount(plain, 0.2)).toEqual({ Freight: 0.2, Payables: 91.3 });
  const withPoints = readOrder({ ...amounts, Payables: 99.1, DeductionIntegral: 500 });
  expect(calPayablesAmount(withPoints, 0).Payables).toBe(86.1);
});
