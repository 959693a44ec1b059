import { expect, test } from 'vitest';
import type { ItemModel } from '@/models/goods/itemModel';
import { asGift, sumsOf, toLine } from './salesLines';

const goods = (more: Partial<ItemModel>) =>
  ({
    goodsId: 1,
    productId: 1,
    sellerId: 0,
    productName: '',
    specValue: '',
    goodsCode: '',
    barCode: '',
    defaultPic: '',
    unit: '瓶',
    auxUnit: '箱',
    auxRate: 12,
    auxPrice: 100,
    stock: 50,
    auxiliaryUnits: [],
    ...more,
  }) as ItemModel;

test.each([
  [50, 1, 12],
  [0, 0, 0],
  [-3, 0, 0],
])('with %i in stock a line starts with %i', (stock, auxQty, quantity) => {
  expect(toLine(goods({ stock }))).toMatchObject({
    auxQty,
    quantity,
    auxiliaryUnits: [
      { name: '瓶', translated: 1 },
      { name: '箱', translated: 12 },
    ],
  });
});

test('what costs points alone is sold for money, as no order that staff write takes points', () => {
  const umbrella = { saleMode: 1, auxPrice: 39, auxSalesIntegral: 80 };
  expect(toLine(goods(umbrella))).toMatchObject({ auxPrice: 39, salePrice: 39, auxSalesIntegral: 0 });
});

test('a gift costs nothing until it is sold again, also when its kind was changed between', () => {
  let line = { ...toLine(goods({})), buyRemark: '上午送' } as ReturnType<typeof asGift>;
  line = asGift(line, { Id: 0, Name: '无' });
  expect(line).toMatchObject({ auxPrice: 100, buyRemark: '上午送' });
  line = asGift(line, { Id: 3, Name: '陈列赠品' });
  line = asGift(line, { Id: 4, Name: '搭赠' });
  expect(line).toMatchObject({ auxPrice: 0, buyRemark: '搭赠', giftTypeText: '搭赠' });
  line = asGift(line, { Id: 0, Name: '无' });
  expect(line).toMatchObject({ auxPrice: 100, buyRemark: '', giftTypeText: '' });
});

test('a gift of a saved order can be sold once its kind is taken away, one without a kind stays a gift', () => {
  const given = { ...toLine(goods({ auxPrice: 0 })), isGift: 1 };
  const [sample, offered] = [
    { Id: 3, Name: '样品' },
    { Id: 4, Name: '搭赠' },
  ];
  const none = { Id: 0, Name: '无' };
  const saved = { ...given, giftTypeText: '样品' };
  expect(asGift(saved, sample)).toBe(saved);
  expect(asGift(saved, none)).toMatchObject({ isGift: 0, giftTypeText: '' });
  expect(asGift(asGift(saved, offered), none).isGift).toBe(0);
  expect(asGift(asGift(given, offered), none).isGift).toBe(1);
});

test.each([
  [6, 12.5, 2, 1.06 * 100 - 12.5],
  [0, 120, 0, -20],
])('with %i %% tax, %d off and %i digits %d is due', (taxRate, discount, priceDigits, payables) => {
  const lines = [toLine(goods({})), { ...toLine(goods({ goodsId: 2 })), status: -1 }];
  expect(sumsOf(lines, { taxRate, discount, priceDigits })).toMatchObject({ goods: 100, kinds: 1, payables });
});

test('what was weighed costs its cents, also where prices have one decimal', () => {
  const line = { ...toLine(goods({})), auxQty: 7.7, auxPrice: 4.275 };
  expect(sumsOf([line], { taxRate: 0, discount: 0, priceDigits: 1 }).payables).toBe(32.92);
});
