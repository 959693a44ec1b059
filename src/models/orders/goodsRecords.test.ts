import { expect, test } from 'vitest';
import { writeRemark } from './goodsLines';
import { confirmLines, confirmWithRemarks, type GoodsRecord, groupLines } from './goodsRecords';

test('shows the gifts of a product once, on its first goods outside a package, and keeps one remark a goods', () => {
  const Goods: GoodsRecord[] = [
    { GoodsId: 1, DiscountType: 5, Discount: '早餐套餐' },
    { GoodsId: 2, Discount: '满减' },
    { GoodsId: 2 },
  ];
  const suppliers = [
    { Products: [{ Goods, ProGifts: [{ Name: '纸巾', Quantity: 2 }] }] },
    {},
    { Products: [{ Goods: null }, { Goods }] },
  ];
  const lines = confirmLines(suppliers);
  expect(lines.map((line) => line.offers?.map(({ name, detail }) => `${name} ${detail}`))).toEqual([
    ['优惠套餐 早餐套餐'],
    ['优惠信息 满减', '赠品 纸巾 X2'],
    [],
    ['优惠套餐 早餐套餐'],
    ['优惠信息 满减'],
    [],
  ]);
  const [first, , last] = confirmWithRemarks(suppliers, writeRemark(lines, lines[2], '要冰的'));
  for (const { Products } of [first, last])
    expect(Products?.at(-1)?.Goods?.map((line) => line.BuyRemark)).toEqual([undefined, '要冰的', '要冰的']);
});

test.each<[what: string, goods: Partial<GoodsRecord>, deposit?: string]>([
  ['a group buy', { Flag: 1, GroupType: 1 }, '¥5.00'],
  ['a presale with a deposit', { Flag: 2, GroupType: 2 }, '¥5.00'],
  ['a presale that is paid at once', { Flag: 2, GroupType: 1 }],
])('%s tells the deposit that is paid first', (_what, goods, deposit) => {
  const [{ offers }] = groupLines([{ GoodsId: 1, Earnest: 5, ...goods }]);
  expect(offers?.[0]?.detail).toBe(deposit);
});
