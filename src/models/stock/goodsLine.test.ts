import { expect, test } from 'vitest';
import { fromDocument, fromOrder, inUnit, lineText, totalsOf } from './goodsLine';

test('goods that staff take back are worth what was paid for them, also where prices have one decimal', () => {
  const paid = { Price: 3.5, QuotaDiscount: 0.4, QuotaAdjust: 0.046364, Unit: '罐' };
  for (const line of [fromOrder({ ...paid, RetreateQuantity: 7 }), fromDocument({ ...paid, GoodsId: 1, Quantity: 7 })])
    expect(totalsOf([line], { priceDigits: 1 }).payable_price).toBe(21.38);
});

test('a can at its share of the price of a box is known again where a server keeps four decimals', () => {
  const AuxiliaryUnits = [
    { Name: '罐', Translated: 1 },
    { Name: '箱', Translated: 24 },
  ];
  const goods = { GoodsId: 1, Quantity: 23, AuxiliaryUnits };
  const sent = inUnit(fromDocument({ ...goods, Price: 98, Unit: '箱', Radix: 24 }), '罐');
  const kept = fromDocument({ ...goods, Price: 4.0833, Unit: '罐', Radix: 1 });
  expect(lineText(sent)).toEqual(lineText(kept));
});
