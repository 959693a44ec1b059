import { describe, expect, it } from 'vitest';
import { toItemModel } from './item';
import { chooseUnit, isBuyable, onChangeSpecEnable, pressSpecValue, type SpecGroup } from './specs';

/** Red in small (1) and large (2), blue in large (3); green is not for sale yet. */
const groups = (): SpecGroup[] => [
  {
    SpecId: 1,
    SpecValue: [
      { Value: '红', GoodsIds: '1,2' },
      { Value: '蓝', GoodsIds: '3' },
      { Value: '绿', GoodsIds: '' },
    ],
  },
  {
    SpecId: 2,
    SpecValue: [
      { Value: '小', GoodsIds: '1' },
      { Value: '大', GoodsIds: '2,3' },
    ],
  },
];
const GOODS = [{ goodsId: 1 }, { goodsId: 2 }];
const enabled = (all: SpecGroup[]) => all.map((group) => group.SpecValue.map((value) => value.Enable !== false));

describe('spec values', () => {
  it('stay open only where a goods has them all', () => {
    const all = groups();
    onChangeSpecEnable(all);
    expect(enabled(all)).toEqual([
      [true, true, true],
      [true, true],
    ]);
    const press = (group: number, value: number) => pressSpecValue(all, all[group], all[group].SpecValue[value], GOODS);
    expect(press(1, 0)).toBe(0);
    expect(enabled(all)[0]).toEqual([true, false, false]);
    expect(press(0, 1)).toBeUndefined();
    expect(press(0, 0)).toBe(1);
    // Blue and large stand for a goods that is not in the list.
    expect(press(0, 0)).toBe(0);
    expect(press(1, 1)).toBe(0);
    expect(press(0, 1)).toBeUndefined();
    expect(all[0].SpecValue.map((value) => Boolean(value.Checked))).toEqual([false, false, false]);
    expect(press(0, 0)).toBe(2);
  });
});

it.each([
  [{ stock: 5, buyLowerLimit: 5 }, true],
  [{ stock: 4, buyLowerLimit: 5 }, false],
  [{ stock: 9, buyLowerLimit: 5, buyUpperLimit: 4 }, false],
  [{ stock: 9, buyUpperLimit: 0 }, true],
  // Nothing left of a special offer.
  [{ stock: 0, buyUpperLimit: 0, discountType: 3 }, false],
  [{ stock: 3, buyUpperLimit: 3, discountType: 3 }, true],
  // Sold without stock, but not by an activity.
  [{ stock: 0, zeroStockBuy: 1 }, true],
  [{ stock: 0, zeroStockBuy: 1, discountType: 3 }, false],
])('%o can be bought: %s', (goods, expected) => {
  expect(isBuyable(goods)).toBe(expected);
  expect(isBuyable(goods, true)).toBe(true);
});

describe('a unit of twelve', () => {
  const UnitPrices = {
    1: [{ MinQuantity: 1, Price: 2 }],
    12: [
      { MinQuantity: 1, Price: 20 },
      { MinQuantity: 5, Price: 18 },
    ],
  };
  const goods = (fields: object) => {
    const from = { GoodsId: 1, Stock: 100, CartCount: 5, Unit: '个', UnitPrices, SalesPrice: 2, ...fields };
    return toItemModel('goods', from);
  };
  const BOX = { Name: '箱', Translated: 12 };

  it.each([
    { BuyUpperLimit: 30, count: 2 },
    { BuyUpperLimit: 11, count: 0 },
    { ZeroStockBuy: 1, count: 5, price: 18 },
    { ZeroStockBuy: 1, Stock: 24, BuyUpperLimit: 30, count: 2 },
  ])('holds five pieces to the limits: %o', ({ count, price = 20, ...fields }) => {
    const item = goods(fields);
    chooseUnit(item, BOX, { enableZeroStockBuy: fields.ZeroStockBuy === 1 });
    expect([item.cartCount, item.auxUnit, item.translated]).toEqual([count, '箱', 12]);
    if (count) expect(item.salesPrice).toBe(price);
    expect(item.ladderText).toContain('购>4箱');
  });

  it('costs twelve times a special price that has no ladder', () => {
    const item = goods({ UnitPrices: {}, DiscountType: 3, SalesPrice: 1.5, SourcePrice: 2 });
    chooseUnit(item, BOX, {});
    expect([item.salesPrice, item.sourcePrice]).toEqual([18, 24]);
  });
});
