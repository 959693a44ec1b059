import { describe, expect, it } from 'vitest';
import { calculatePromotion, parseSinglePromotion } from './promotion';

const off = (DiscountMode: number, ...rows: [number, number][]) => ({
  Id: 1,
  PromotionType: 1,
  DiscountMode,
  PromotLadder: rows.map(([MinimumValue, DiscountValue]) => ({ MinimumValue, DiscountValue })),
});
const steps = off(1, [100, 10], [200, 30]);
const box = { Translated: 12, Unit: '箱' };
const boxes = {
  ...off(4),
  EnableSkuMode: 1,
  PromotLadder: [
    { ...box, MinimumValue: 10, DiscountValue: 20 },
    { MinimumValue: 2, DiscountValue: 50, Translated: 120, Unit: '托' },
  ],
};

describe('calculatePromotion', () => {
  it.each([
    ['below the first step', steps, { price: 50 }, 50, '单品金额满100元，立减10元', 50],
    ['between the steps', steps, { price: 150 }, 140, '单品金额满200元，立减30元', 50],
    ['on the last step', steps, { price: 250 }, 220, '单品金额满200元，立减30元', 0],
    ['on a sum with binary noise', steps, { price: 99.99999999999999 }, 90, '单品金额满200元，立减30元', 100],
    ['for every full 100', { ...steps, DiscountCalcType: 1 }, { price: 250 }, 230, '单品金额每满100元，立减10元', 0],
    [
      'for every full 0 only once',
      { ...off(1, [0, 5]), DiscountCalcType: 1 },
      { price: 50 },
      45,
      '单品金额每满0元，立减5元',
      0,
    ],
    ['never below nothing', off(1, [10, 30]), { price: 20 }, 0, '单品金额满10元，立减30元', 0],
    ['as a rate', off(2, [100, 0.9]), { price: 150 }, 135, '单品金额满100元，打9折', 0],
    ['two boxes short', boxes, { price: 400, auxQuantity: 96, auxRate: 12 }, 400, '单品数量满10箱，立减20元', 2],
    [
      'with the unit of the step it names',
      boxes,
      { price: 600, auxQuantity: 144, auxRate: 12 },
      580,
      '单品数量满2托，立减50元',
      8,
    ],
    ['not without steps', off(1), { price: 50 }, 50, '', 0],
  ])('gives its discount %s', (_name, promotion, data, money, detail, difference) => {
    expect(calculatePromotion(promotion, data)).toMatchObject({ money, detail, difference });
  });

  it('gives gifts without changing the money', () => {
    const ladder = { MinimumValue: 5, Gifts: [{}], GiftType: 1, GiftsNum: 2, GiftsUnit: '件', FreeFreight: 1 };
    const result = calculatePromotion({ DiscountMode: 6, PromotLadder: [ladder] }, { price: 30, auxQuantity: 6 });
    expect(result).toMatchObject({ money: 30, name: '满赠', detail: '商品组合数量满5，送本品2件，免邮', dataType: 1 });
  });
});

describe('parseSinglePromotion', () => {
  it.each([
    [{ DiscountMode: 1 }, 10, '满100元，满减10元，免邮'],
    [{ DiscountMode: 2, PromotionType: 2 }, 0.85, '商品组合满100元，打8.5折，免邮'],
    [{ DiscountMode: 3 }, 0, '金额满100元，免邮'],
    [{ DiscountMode: 4 }, 10, '数量满100，满减10元，免邮'],
  ])('describes %o', (promotion, DiscountValue, detail) => {
    const PromotLadder = [{ MinimumValue: 100, DiscountValue, FreeFreight: 1 }];
    expect(parseSinglePromotion(7, { ...promotion, PromotLadder }).opts[0].detail).toBe(detail);
  });

  it('keeps the steps of the goods only, and leaves the promotion as it was', () => {
    const promotion = { DiscountMode: 4, EnableSkuMode: 1, PromotLadder: [{ GoodsId: 7 }, { GoodsId: 8 }] };
    expect(parseSinglePromotion('8', promotion).prom.PromotLadder).toEqual([{ GoodsId: 8 }]);
    expect(parseSinglePromotion('9', promotion)).toEqual({ opts: [], prom: {} });
    expect(promotion.PromotLadder).toHaveLength(2);
  });
});
