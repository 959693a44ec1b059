import { expect, test } from 'vitest';
import { toPromotionInfo } from './promotionDetail';

const promotion = (own: object) => ({ Name: '年货节', StartTime: '2026-12-01', EndTime: '2026-12-31', ...own });

test.each([
  [
    { DiscountMode: 1, PromotLadder: [{ MinimumValue: 100, DiscountValue: 10, FreeFreight: 1 }] },
    ['金额满100元，立减10元，免邮'],
  ],
  [
    {
      DiscountMode: 3,
      PromotLadder: [
        { MinimumValue: 200, Gifts: '7', GiftsNum: 1, GiftsUnit: '瓶', GiftsList: [{ Name: '醋', Num: 0 }] },
      ],
    },
    ['金额满200元，送赠品1瓶'],
  ],
  [
    {
      DiscountMode: 2,
      DiscountCalcType: 1,
      PromotLadder: [{ MinimumValue: 50, DiscountValue: 0.85 }, { MinimumValue: 90 }],
    },
    ['金额每满50元，打8.5折'],
  ],
])('rules read as they hold', (own, lines) => {
  expect(toPromotionInfo(promotion(own), false).promotLadder.map((one) => one.name)).toEqual(lines);
});

test('every goods has its own rules, with what they bring', () => {
  const row = { MinimumValue: 2, DiscountValue: 0.9, Unit: '箱', Coupons: '3', CouponsList: [] };
  const { goodsList, detail } = toPromotionInfo(
    promotion({
      DiscountMode: 5,
      DiscountCalcType: 1,
      EnableSkuMode: 1,
      PromotionType: 2,
      PromotLadder: [
        { ...row, GoodsId: 1 },
        { ...row, GoodsId: 1, MinimumValue: 5 },
      ],
      EnrollProduct: [
        { GoodsId: 1, Name: '啤酒', SpecValue: '330ml' },
        { GoodsId: 2, Name: '可乐', SpecValue: '2L' },
      ],
    }),
    false,
  );
  expect(detail).toBe('商品组合打折');
  expect(goodsList).toEqual([
    {
      name: '啤酒[330ml]',
      ladders: [{ name: '数量每满2箱，打9折，送优惠券', detail: [{ name: '优惠券', data: [] }] }],
    },
    { name: '可乐[2L]', ladders: [] },
  ]);
});

test('staff learn whom and what a promotion covers', () => {
  const Customers = [
    { Id: 5, Name: '林溪便利店' },
    { Id: 6, Name: '老街烟酒' },
  ];
  const rows = (own: object, isStaff = true) =>
    toPromotionInfo(promotion(own), isStaff)
      .promoteList.slice(1)
      .map(({ type, values, list }) => [type, values, list.length]);
  expect(rows({ CustomerIds: '5,6', Customers })).toEqual([
    ['Customer', ['林溪便利店'], 2],
    ['Category', ['全部商品'], 0],
  ]);
  const levels = {
    UseLevelIds: '1|3',
    UseLevels: [
      { Id: 1, Name: '金牌' },
      { Id: 2, Name: '银牌' },
    ],
  };
  expect(rows({ CustomerIds: '5', Customers, ...levels })[0]).toEqual(['Level', ['林溪便利店', '金牌'], 2]);
  expect(rows({ CustomerIds: '5', Customers }, false)).toEqual([['Product', ['查看活动商品'], 0]]);
});
