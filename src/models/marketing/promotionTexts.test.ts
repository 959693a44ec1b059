import { expect, test } from 'vitest';
import { toInteractionModel } from '@/models/feed/posts';
import { calculateState, parseCouponModel, parseReceiveStatus, toCouponModel } from './coupons';
import { parseCouponRule, parsePromotRule, parsePromotRules } from './promotionTexts';

const row = (MinimumValue: number, DiscountValue = 0, rest = {}) => ({ MinimumValue, DiscountValue, ...rest });
const gift = { Gifts: '9', GiftType: 1, GiftsNum: 2, GiftsUnit: '件' };

test.each([
  [
    { DiscountMode: 1, PromotionType: 1, DiscountCalcType: 1, PromotLadder: [row(100, 10), row(200, 25)] },
    ['单品金额每满100元，立减10元'],
  ],
  [{ DiscountMode: 2, PromotLadder: [row(300, 0.885, { FreeFreight: 1 })] }, ['商品组合金额满300元，打8.85折，免邮']],
  [{ DiscountMode: 3, PromotionType: 1, PromotLadder: [row(500, 0, gift)] }, ['单品金额满500元，送本品2件']],
  [
    { DiscountMode: 4, EnableSkuMode: 1, PromotLadder: [row(3, 5, { Unit: '箱' }), row(9, 20, { Unit: '箱' })] },
    ['商品组合数量满3箱，立减5元等'],
  ],
])('promotion rules %#', (rule, items) => {
  expect(parsePromotRule(rule).items).toEqual(items);
});

test('short rules and coupon rules', () => {
  const sku = { DiscountMode: 6, EnableSkuMode: 1, PromotLadder: [row(10, 0, { Unit: '箱', Coupons: '1' })] };
  expect(parsePromotRules(sku)).toEqual({ title: '满赠', items: [{ name: '组合', info: '满10箱送优惠券' }] });
  const coupon = { DiscountMode: 1, CuponsRule: 1, Terminal: 2, PromotLadder: [row(100, 10)] };
  expect(parseCouponRule(coupon)).toEqual({ title: '¥10', items: ['满100元可使用 (仅移动端)'] });
});

test.each([
  [{ DiscountMode: 1, DiscountValue: 10, MinimumValue: 100 }, 10, '满100元可用'],
  [{ DiscountMode: 1, DiscountValue: 10 }, 10, '满10元可用'],
  [{ DiscountMode: 2, DiscountValue: 0.85 }, 8.5, '满0元可用'],
  [{ DiscountMode: 5, DiscountValue: 0.8, MinimumValue: 3 }, 8, '满3个可用'],
])('coupon %o', (coupon, discountValue, discountName) => {
  expect(toCouponModel(coupon)).toMatchObject({ discountValue, discountName });
});

test('who issues a coupon and how long it is valid', () => {
  const days = { FKFlag: 2, Proprietor: 2, TermType: 1, TermDay: 7 };
  expect(toCouponModel(days)).toMatchObject({ name: '平台优惠券', discountTime: '领取后7天内可以使用' });
  const dated = { FKFlag: 1, Proprietor: 2, StartTime: '2026-01-02 08:00:00', EndTime: '2026-02-03 18:30:00' };
  expect(toCouponModel(dated)).toMatchObject({
    name: '限购[发券]店铺商品',
    discountTime: '2026-01-02 08:00 - 2026-02-03 18:30',
  });
});

test.each([
  ['all taken', { DrawCount: 100, Quantity: 100 }, 4],
  ['not taken yet', { PullCount: 0 }, 1],
  ['no limit', { PullCount: 1 }, 2],
  ['limit reached', { PullCount: 2, RestrictNum: 2 }, 3],
  ['one a day', { PullCount: 1, EveryDayNum: 1 }, 3],
  ['again today', { PullCount: 1, EveryDayNum: 1, IsAgainPull: 1 }, 1],
])('coupon to receive: %s', (_, fields, status) => {
  const coupon = parseCouponModel(0, { Quantity: 100, IsLogin: 1, ...fields });
  expect(coupon.receiveStatus).toBe(status);
  expect(calculateState({ ...coupon, drawCount: 100 })).toBe(4);
});

test('the button of a coupon', () => {
  expect(parseReceiveStatus(3)).toMatchObject({ btnShow: true, btnText: '立即领取', enable: true });
  expect(parseReceiveStatus(6)).toMatchObject({ btnShow: false, text: '已使用', enable: false });
});

test('a post with pictures and a promotion', () => {
  const post = { Image: 'a.png,b.png', Promotions: [{ DiscountMode: 2, PromotLadder: [row(50, 0.9)] }], Offcial: 2 };
  const model = toInteractionModel(post);
  expect(model.images.map((path) => path.slice(-5))).toEqual(['a.png', 'b.png']);
  expect(model.promote[0]).toMatchObject({ type: '打折', description: ['商品组合金额满50元，打9折'] });
  expect(model).toMatchObject({ isOfficial: false, video: '', headerSrc: '' });
});
