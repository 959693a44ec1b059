import { describe, expect, it } from 'vitest';
import { type PickCartRule, type PickCartSummary, picking } from '.';
import type { ServerGoods, ServerRule } from './records';

const goods = (Id: number, more: ServerGoods = {}): ServerGoods => ({
  Id,
  GoodsId: Id + 100,
  IsChecked: 1,
  Shelved: 1,
  Stock: 1000,
  SalesPrice: 10,
  AuxRate: 1,
  AuxQty: 1,
  ...more,
});
const rule = (Goods: ServerGoods[], more: ServerRule = {}): ServerRule => ({
  ...more,
  Products: [{ ProductId: 50, PurchasePower: 1, Goods }],
});
const parse = (...PromotRules: ServerRule[]) => picking.parseCartList([{ Id: 3, PromotRules }], { quantityDigits: 0 });
const UnitPrices = {
  1: [
    { MinQuantity: 1, MaxQuantity: 9, Price: 10, Integral: 4 },
    { MinQuantity: 10, MaxQuantity: 0, Price: 9, Integral: 3 },
  ],
};
const price = (rules: PickCartRule[]) => /<PickingPrice>(.*?)</.exec(picking.confirmBuyPickCart(rules))?.[1];

describe('a price that the clerk agreed', () => {
  it.each([
    ['without a ladder', {}, 20, '9.5', 190],
    ['within a step of the ladder', { UnitPrices }, 9, '9.5', 85.5],
    ['until the ladder price changes', { UnitPrices }, 20, '-1', 180],
  ])('holds %s', (_name, more, quantity, sent, amount) => {
    const { sources } = parse(rule([goods(1, more)]));
    expect(price(sources)).toBe('-1');
    picking.changePickingPrice(sources, { cartId: 1, price: '9.5' });
    picking.changeQuantity(sources, { cartId: 1, quantity }, (_rules, summary) => expect(summary.amount).toBe(amount));
    expect(price(sources)).toBe(sent);
  });
});

describe('parseCartList', () => {
  it.each([
    ['counts base units', { AuxQty: 3, AuxRate: 12 }, { Quantity: 36, TotalPrice: 30 }],
    ['rounds money up', { AuxQty: 3, SalesPrice: 3.333 }, { TotalPrice: 10 }],
    ['rounds points down', { AuxQty: 2.5, SaleMode: 2, SalesIntegral: 3 }, { TotalIntegral: 7 }],
    ['knows goods without a points price', { SaleMode: 2, SalesIntegral: -1 }, { TotalIntegral: 0 }],
    [
      'takes no money for goods sold for points',
      { SaleMode: 1, SalesIntegral: 3 },
      { TotalPrice: 0, TotalIntegral: 3 },
    ],
  ])('%s', (_name, more, row) => {
    expect(parse(rule([goods(1, more)])).sources[0].data[0]).toMatchObject(row);
  });

  it('sums what is checked and can be bought, packages by their sets', () => {
    const packed = rule([goods(1, { DiscountType: 5, AuxQty: 2 })], { RuleId: 8, RuleType: 5, Multiple: 2 });
    const parsed = parse(
      packed,
      // A promotion may have the same number.
      rule([goods(2, { AuxQty: 1.235 }), goods(3, { Shelved: 0 }), goods(4, { IsChecked: 0 })], {
        RuleId: 8,
        Multiple: 0,
      }),
    );
    expect(parsed.summary).toEqual({ checkIds: [1, 2], amount: 52.35, quantity: 5.235, discount: 0, integral: 0 });
    expect(parsed).toMatchObject({ allCheck: false, goodsIds: [102, 104], productIds: [50, 50] });
    expect(parsed.sources.map((each) => [each.Checked, each.PackagePrice])).toEqual([
      [1, 20],
      [0, 0],
    ]);
    picking.changeMultiple(parsed.sources, { packageId: 8, multiple: 3 }, parsed.summary);
    expect(parsed.summary).toMatchObject({ amount: 72.35, quantity: 7.235 });
    picking.changePickingPrice(parsed.sources, { cartId: 1, price: 0.0625, priceDigits: 4 });
    picking.changeMultiple(parsed.sources, { packageId: 8, multiple: 100 }, parsed.summary);
    expect(parsed.summary).toMatchObject({ amount: 24.85 });
    picking.removePackage(parsed.sources, 8, (_rules, _all, { checkIds }) => expect(checkIds).toEqual([2]));
  });
});

it('follows the ladder with the points of a goods, whatever its price', () => {
  const rows = UnitPrices[1].map((row) => ({ ...row, Price: 10 }));
  const { sources } = parse(rule([goods(1, { SaleMode: 2, UnitPrices: { 1: rows } })]));
  picking.changeQuantity(sources, { cartId: 1, quantity: 10 }, (_rules, summary) => expect(summary.integral).toBe(30));
  expect.assertions(1);
});

describe('promotions', () => {
  const off = (Id: number, DiscountValue: number, GoodsIds = '') => ({
    Id,
    GoodsIds,
    DiscountMode: 1,
    PromotLadder: [{ MinimumValue: 20, DiscountValue }],
  });
  const load = () => {
    const group = rule([goods(1), goods(2)], { RuleId: 7, RuleType: 2, FKId: 3 });
    const { sources, summary } = parse(
      group,
      rule([goods(3, { AuxQty: 2 }), goods(4, { AuxQty: 2, DiscountType: 2 })]),
    );
    picking.bindCartPromotions(sources, { '2_3': [off(6, 1, '103,104'), off(7, 5)] }, summary);
    return { sources, summary };
  };

  it('go to groups and to single goods, and follow every change', () => {
    const { sources, summary } = load();
    expect(summary).toMatchObject({ amount: 60, discount: 6 });
    expect(sources[0]).toMatchObject({ discountMoney: 5, discountText: '商品组合金额满20元，立减5元' });
    const results: [boolean, number][] = [];
    const note = (_rules: PickCartRule[], allCheck: boolean, { discount }: PickCartSummary) =>
      void results.push([allCheck, discount]);
    picking.checkedItem(sources, 1, false, note);
    picking.checkedItem(sources, 1, true, note);
    picking.removePickCart(sources, [3, 4], note);
    picking.removePickCart(sources, [1, 2], note);
    expect(results).toEqual([
      [false, 1],
      [true, 6],
      [true, 5],
      [false, 0],
    ]);
    expect(sources).toEqual([]);
  });

  it('of several goods count what is missing in their own unit', () => {
    const boxes = { AuxRate: 12, AuxQty: 4 };
    const { sources, summary } = parse(rule([goods(1, boxes), goods(2, boxes)], { RuleId: 7, RuleType: 2, FKId: 3 }));
    const PromotLadder = [{ MinimumValue: 10, DiscountValue: 0.9, Translated: 12 }];
    picking.bindCartPromotions(sources, { '2_3': [{ Id: 7, DiscountMode: 5, PromotLadder }] }, summary);
    expect(sources[0]).toMatchObject({ discountDifference: 2, marketType: 1 });
  });

  it('send the promotion of a single goods along', () => {
    const sent = picking.confirmBuyPickCart(load().sources).match(/(?<=<PromotRuleId>)\d+/g);
    expect(sent).toEqual(['0', '0', '6', '0']);
  });
});

it('ticks everything, and sends nothing when nothing is ticked', () => {
  const { sources } = parse(rule([goods(1), goods(2, { Shelved: 0 })]));
  picking.checkedAll(sources, false, (_rules, rowIds, summary) => {
    expect([rowIds, summary.checkIds]).toEqual([[1, 2], []]);
  });
  expect(picking.confirmBuyPickCart(sources)).toBe('');
});
