import { expect, test } from 'vitest';
import { fromOrder, totalsOf } from './goodsLine';

test('goods that staff take back are worth what was paid for them, also where prices have one decimal', () => {
  const line = fromOrder({ Price: 3.5, QuotaDiscount: 0.446364, RetreateQuantity: 7, Unit: '罐' });
  expect(totalsOf([line], { priceDigits: 1 }).payable_price).toBe(21.38);
});
