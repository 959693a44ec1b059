import { expect, it } from 'vitest';
import { coreDefaults } from '@/core/context/wholesale';
import { newDraft, renewConfirmData } from './draft';
import { deliveryDayFault, giftsIn, orderTerms, placedOf, readOutcome, wantedIn } from './order';

it.each([
  ['2026-12-24', '', ''],
  ['2026-12-23', '16:00', ''],
  ['2026-12-23', '9:30', '送货时间只能晚于今天'],
  ['2026-12-23', '', '送货时间只能晚于今天'],
  ['2026-12-22', '16:00', '送货时间不能早于今天'],
])('judges a delivery on %s with the deadline "%s"', (day, deadline, fault) => {
  expect(deliveryDayFault(day, deadline, new Date(2026, 11, 23, 15, 59))).toBe(fault);
});

it.each([
  [undefined, null],
  [{ IsBack: 0 }, null],
  [{ IsBack: 1, Success: 1, Content: { Result: 1, Data: 'pay' } }, [true, { Result: 1, Data: 'pay' }]],
  [{ IsBack: 1, Success: 1, Content: { Result: 0, Error: '库存不足' } }, [false, '订单提交失败！库存不足']],
  [{ IsBack: 1, Success: 1, Content: '' }, [false, '订单提交失败！请稍后再试！']],
  [{ IsBack: 1, Success: 0, Content: '商品已下架' }, [false, '订单提交失败！商品已下架']],
])('reads the outcome %j', (outcome, read) => {
  expect(readOutcome(outcome)).toEqual(read);
});

const order = (Id: number, ...counts: [GoodsId: number, Quantity: number][]) => {
  const Children = counts.map(([GoodsId, Quantity]) => ({ GoodsId, Quantity }));
  return { Id, OddNumber: '', PayTypeId: 2, Payables: 1, Status: 1, PayStatus: 0, Address: '文一西路969号', Children };
};

it.each([
  ['its own', [order(2, [7, 24], [8, 5])], 2],
  ['one that stands there in lines, with a gift', [order(2, [7, 12], [7, 12], [7, 1], [8, 5])], 2],
  ['the parts of several suppliers', [order(3, [8, 5]), order(2, [7, 24])], 3],
  ['one beneath a cancelled one', [{ ...order(3, [7, 24], [8, 5]), Status: 8 }, order(2, [7, 24], [8, 5])], 2],
  ["no colleague's with other counts", [order(2, [7, 12], [8, 3])], undefined],
  ["no colleague's with less goods", [order(2, [7, 24])], undefined],
  ["no colleague's for another address", [{ ...order(2, [7, 24], [8, 5]), Address: '天目山路180号' }], undefined],
])('finds among new orders %s', (_, orders, found) => {
  const text =
    '<Goods><GoodsId>7</GoodsId><Quantity>12</Quantity></Goods>\n<Goods><GoodsId>7</GoodsId><Quantity>12</Quantity></Goods>' +
    '<Goods><goodsid>8</goodsid><AuxRate>1</AuxRate><AuxQty>5</AuxQty></Goods>';
  expect(placedOf(orders, wantedIn(text), '浙江省杭州市余杭区文一西路969号')?.Id).toBe(found);
});

it('knows the gifts of an order again in whatever order they are listed, but not another number of them', () => {
  const gifts = (...counts: [GoodsId: number, Quantity: number][]) => {
    const ProGifts = counts.map(([GoodsId, Quantity]) => ({ GoodsId, Quantity, ProductId: 1, PriProductId: 1 }));
    return giftsIn([{ SupplierId: 8, Products: [{ ProGifts }] }]);
  };
  expect(gifts([10, 1], [9, 2])).toBe(gifts([9, 2], [10, 1]));
  expect(gifts([10, 1], [9, 2])).not.toBe(gifts([10, 1], [9, 1]));
});

it('sends no receiver who has not been chosen', () => {
  expect(orderTerms(newDraft(coreDefaults)).Consignee).toEqual({});
});

it.each([
  ['is brought after all names no point where it would be fetched', false, { PickPointId: 0, DeliveryId: 4 }],
  ['is fetched names no courier', true, { PickPointId: 3, DeliveryId: 0 }],
])('an order that %s', (_, isFetched, terms) => {
  const draft = { ...newDraft(coreDefaults), pickPoint: { Id: 3 }, deliveryId: 4, isFetched };
  expect(orderTerms(draft)).toMatchObject(terms);
});

it('takes a chosen coupon after a refusal for what it is worth by now, and keeps the way to pay', () => {
  const draft = { ...newDraft(coreDefaults), payTypeId: 5, couponIds: 7, couponDiscount: 20, isCouponChosen: true };
  const PayTypes = [1, 5].map((Id) => ({ Id, TypeName: '' }));
  const Coupons = [{ CouponsId: 7, DiscountAmount: 15 }];
  const chosen = { payTypeId: 5, couponIds: 7, couponDiscount: 15 };
  expect(renewConfirmData(draft, { PayTypes, Coupons, PayTypeId: 1 })).toMatchObject(chosen);
});

it.each([
  ['takes the coupon that the new amount allows', false, 7],
  ['leaves off a coupon that the buyer has taken off', true, 0],
])('after a refusal %s', (_, isCouponChosen, couponIds) => {
  const draft = { ...newDraft(coreDefaults), isCouponChosen };
  const Coupons = [{ CouponsId: 7, DiscountAmount: 80 }];
  expect(renewConfirmData(draft, { CouponIds: 7, Coupons })).toMatchObject({ couponIds });
});
