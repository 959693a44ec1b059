import { expect, test } from 'vitest';
import { fromDocument, fromOrder, totalsOf } from './goodsLine';

test('goods that staff take back are worth what was paid for them, also where prices have one decimal', () => {
  const paid = { Price: 3.5, QuotaDiscount: 0.4, QuotaAdjust: 0.046364, Unit: '罐' };
  for (const line of [fromOrder({ ...paid, RetreateQuantity: 7 }), fromDocument({ ...paid, GoodsId: 1, Quantity: 7 })])
    expect(totalsOf([line], { priceDigits: 1 }).payable_price).toBe(21.38);
});
