import { beforeEach, describe, expect, it } from 'vitest';
import { setFeedback } from '@/core/feedback';
import { fromBase64 } from '@/core/utils/text';
import { type CartSeller, type CheckMap, cart } from '.';
import type { ServerGoods, ServerProduct, ServerRule } from './records';

const UnitPrices = {
  12: [
    { MinQuantity: 1, MaxQuantity: 9, Price: 10 },
    { MinQuantity: 10, MaxQuantity: 49, Price: 9 },
    { MinQuantity: 50, MaxQuantity: 2147483647, Price: 8 },
  ],
};
const goods = (Id: number, more: ServerGoods = {}): ServerGoods => ({
  Id,
  GoodsId: Id + 100,
  GoodsName: 'A',
  IsChecked: 1,
  Shelved: 1,
  Stock: 10000,
  SalesPrice: 10,
  Quantity: 1,
  AuxQty: 1,
  ...more,
});
const boxes = (Id: number, count: number, more: ServerGoods = {}) =>
  goods(Id, { AuxRate: 12, AuxUnit: '箱', AuxQty: count, Quantity: count, UnitPrices, SpecValue: '无', ...more });
const rule = (Goods: ServerGoods[], more: ServerRule = {}, product: ServerProduct = {}): ServerRule => ({
  RuleId: 0,
  Products: [{ ProductId: 50, PurchasePower: 1, ZeroStockBuy: 0, ...product, Goods }],
  ...more,
});
const parse = (...PromotRules: ServerRule[]) => cart.parseList([{ Id: 3, Name: '粮油', PromotRules }]);
const rows = (tree: CartSeller[]) => tree.flatMap((s) => s.data.flatMap((r) => r.products.flatMap((p) => p.goods)));
const ladder = [
  { Id: 1, MinimumValue: 100, DiscountValue: 10 },
  { Id: 2, MinimumValue: 200, DiscountValue: 30 },
];
const promotion = { Id: 9, FKId: 3, GoodsIds: '101', PromotionType: 1, DiscountMode: 1, PromotLadder: ladder };

let toasts: string[] = [];
beforeEach(() => {
  toasts = [];
  const note = (text: string) => void toasts.push(text);
  setFeedback({ message: note, error: note });
});

describe('a goods sold in boxes, with a promotion', () => {
  it('costs what ladder and promotion say, and is ordered in pieces', () => {
    const { sources, checkIds } = parse(rule([boxes(1, 5)]));
    cart.parsePromotion(sources, { '2_3': [promotion] });
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 50, prices: 50, discount: 0, quantity: 5 });

    cart.updateCartCount({ cartId: 1, num: 15 }, sources, (_ok, _tree, row) => expect(row.salesPrice).toBe(9));
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 125, prices: 135, discount: 10, allCheck: true });
    expect(rows(sources)[0]).toMatchObject({ marketText: '单品金额满200元，立减30元', marketDifference: 65 });

    cart.submitOrder(sources, checkIds, (...answer) => {
      const [ok, items, productinfo] = answer;
      expect([ok, items]).toEqual([
        true,
        [{ seller: 2, sellerId: 3, productId: 50, goodsId: 101, discountType: 0, translated: 12, quantity: 15 }],
      ]);
      expect(fromBase64(productinfo).replace(/\n */g, '')).toBe(
        '<Goods><SupplierId>3</SupplierId><BuyTypeId>0</BuyTypeId><BuyType>Cart</BuyType><Id>1</Id>' +
          '<ProductId>50</ProductId><GoodsId>101</GoodsId><SpecValue><![CDATA[]]></SpecValue><Quantity>180</Quantity>' +
          '<DiscountType>0</DiscountType><DiscountId>0</DiscountId><AuxRate>12</AuxRate>' +
          '<AuxUnit><![CDATA[箱]]></AuxUnit><AuxQty>15</AuxQty><Depotid>0</Depotid>' +
          '<PromotRuleId>9</PromotRuleId><Multiple>0</Multiple></Goods>',
      );
    });
    expect.assertions(6);
  });

  it.each([
    ['a lower limit', { BuyLowerLimit: 48 }, 3, 'A 最少购买4箱', 4, 10],
    ['an upper limit', { BuyUpperLimit: 120 }, 60, 'A 最多可购10箱', 10, 9],
    ['the stock', { Stock: 30 }, 3, 'A 最多可购2.5箱', 2.5, 10],
  ])('is held to %s', (_name, limit, num, message, left, salesPrice) => {
    const { sources, checkIds } = parse(rule([boxes(1, 1, limit)]));
    cart.updateCartCount({ cartId: 1, num }, sources, () => expect.unreachable());
    expect(toasts).toEqual([message]);
    expect(rows(sources)[0]).toMatchObject({ quantity: left, auxQty: left, salesPrice });
    expect(cart.decorateOrderData(sources, checkIds).success).toBe(true);
  });

  it('accepts the count it was corrected to, however crooked', () => {
    const { sources, checkIds } = parse(rule([boxes(1, 20, { Stock: 100 })]));
    expect(cart.decorateOrderData(sources, checkIds).success).toBe(false);
    expect(cart.decorateOrderData(sources, checkIds).message).toContain('<Quantity>100</Quantity>');
  });
});

describe('parseList', () => {
  it.each([
    ['normal', {}, {}, 0, 1],
    ['off the shelf and out of stock', { Shelved: 0, Stock: 0 }, {}, 1, 0],
    ['less in stock than must be bought', { Stock: 3, BuyLowerLimit: 5 }, {}, 2, 0],
    ['sold without stock', { Stock: 0 }, { ZeroStockBuy: 1 }, 0, 1],
    ['not for this buyer', {}, { PurchasePower: 0 }, 3, 0],
    ['in a package off the shelf', { Shelved: 0, DiscountType: 5 }, {}, 5, 0],
  ])('knows goods that are %s', (_name, more, product, showStatus, isChecked) => {
    const { sources, goodsIds } = parse(rule([goods(1, more)], { Checked: 1 }, product));
    expect(rows(sources)[0]).toMatchObject({ showStatus, isChecked, isExpire: showStatus > 0 && showStatus < 5 });
    expect(goodsIds).toEqual(showStatus === 0 ? [101] : []);
  });

  it('takes an empty cart', () => {
    expect(cart.parseList(undefined)).toMatchObject({ sources: [], cartCount: 0, checkIds: {} });
  });
});

describe('checking', () => {
  const checked = (map: CheckMap) => Object.keys(map).filter((id) => map[Number(id)]);

  it('counts for "all" only what can be bought', () => {
    const parsed = parse(rule([goods(1), goods(2, { Shelved: 0 }), goods(3)]));
    expect(parsed.allCheck).toBe(true);
    expect(cart.calculate(parsed.sources, parsed.checkIds)).toMatchObject({ allCheck: true, money: 20, cartCount: 3 });
    expect(cart.calculate(parsed.sources, { 1: true })).toMatchObject({ allCheck: false, money: 10 });

    cart.selectAllStatus(parsed.sources, 0, false, (_tree, map, changed) => {
      expect([checked(map), changed]).toEqual([[], [1, 3]]);
    });
    cart.selectAllStatus(parsed.sources, 3, true, (_tree, map) => expect(checked(map)).toEqual(['1', '3']));
    expect(cart.calculate([], {}).allCheck).toBe(false);
  });

  it('checks a package as a whole and sells it in sets, whatever its goods cost and need elsewhere', () => {
    const packed = { DiscountType: 5, Quantity: 2, BuyLowerLimit: 5, UnitPrices: { 1: [{ Price: 12 }] } };
    const of = (Multiple: number) => rule([goods(1, packed)], { RuleId: 8, RuleType: 5, Multiple });
    // A promotion may have the same number.
    const { sources, checkIds } = parse(of(3), rule([goods(2, { IsChecked: 0 })], { RuleId: 8 }));
    expect(cart.calculate(sources, checkIds).money).toBe(0);
    cart.selectPackageStatus(sources, 8, true, checkIds, () => {});
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 60, prices: 60, quantity: 6 });
    expect(cart.decorateOrderData(sources, checkIds).message).toContain('<Quantity>2</Quantity>');
    expect(cart.calculate(parse(of(0)).sources, { 1: true }).money).toBe(20);
  });

  it('rounds a package once for all its sets, as its order does', () => {
    const packed = goods(1, { DiscountType: 5, SalesPrice: 0.125 });
    const { sources, checkIds } = parse(rule([packed], { RuleId: 8, RuleType: 5, Checked: 1, Multiple: 100 }));
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 12.5, prices: 12.5, quantity: 100 });
    expect([1, 100].map((sets) => cart.packagePrice(sources[0].data[0], sets))).toEqual([0.13, 12.5]);
  });
});

describe('calculate', () => {
  it.each([
    ['rounds money up', { SalesPrice: 3.34, Quantity: 1.1 }, { money: 3.68, integral: 0 }],
    ['rounds the sum, not the price', { SalesPrice: 0.125, Quantity: 100 }, { money: 12.5, integral: 0 }],
    ['rounds points up', { SaleMode: 1, SalesIntegral: 3, Quantity: 1.4 }, { money: 0, integral: 5 }],
    ['takes no points where there is no points price', { SaleMode: 2 }, { money: 10, integral: 0 }],
    ['takes money where points are deducted', { SaleMode: 1, IsDeduction: 1 }, { money: 10, integral: 0 }],
  ])('%s', (_name, more, totals) => {
    const { sources, checkIds } = parse(rule([goods(1, more)]));
    expect(cart.calculate(sources, checkIds)).toMatchObject(totals);
  });

  it.each([
    ['beside a package that holds it too', { RuleId: 8, RuleType: 5 }, { DiscountType: 5 }],
    ['beside its special price', {}, { DiscountType: 2 }],
    ['in a group of goods', { RuleId: 9, RuleType: 2 }, { Quantity: 10 }],
  ])('takes off what the promotion of a goods gives %s', (_name, other, more) => {
    const { sources, checkIds } = parse(
      rule([goods(1, more)], other),
      rule([goods(2, { GoodsId: 101, Quantity: 10 })]),
    );
    cart.parsePromotion(sources, { '2_3': [promotion] });
    expect(cart.calculate(sources, checkIds)).toMatchObject({ discount: 10 });
  });

  it('counts what is missing to a promotion of several goods in the unit that it names', () => {
    const { sources, checkIds } = parse(rule([boxes(1, 5), boxes(2, 4)], { RuleId: 9, RuleType: 2 }));
    const PromotLadder = [{ MinimumValue: 10, DiscountValue: 0.9, Translated: 12 }];
    cart.parsePromotion(sources, { any: [{ ...promotion, PromotionType: 2, DiscountMode: 5, PromotLadder }] });
    cart.calculate(sources, checkIds);
    expect(sources[0].data[0]).toMatchObject({ text: '商品组合数量满10，打9折', difference: 1, type: 1 });
  });

  it('gives a group of goods its promotion together', () => {
    const { sources, checkIds } = parse(
      rule([goods(1, { Quantity: 6 }), goods(2, { Quantity: 5 })], { RuleId: 9, RuleType: 2 }),
      rule([goods(3)], { RuleId: 10 }),
    );
    cart.parsePromotion(sources, { any: [{ ...promotion, PromotionType: 2 }] });
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 110, discount: 10 });
    const [group, bare] = sources[0].data;
    expect(group).toMatchObject({ text: '商品组合金额满200元，立减30元', difference: 90, linkText: '去凑单' });
    expect(bare).toMatchObject({ name: '', text: '', linkText: '再逛逛' });
    // It may end while the cart stands open.
    cart.parsePromotion(sources, {});
    expect(cart.calculate(sources, checkIds)).toMatchObject({ money: 120, discount: 0 });
  });
});

it('binds gifts to their product and coupons to their seller', () => {
  const { sources } = parse(rule([goods(1), goods(2, { DiscountType: 5 })]));
  const gifts = { x: [{ FKId: 3, PriProductId: 50, Name: '杯子', Quantity: 2 }] };
  // A cart is read again while it stands open.
  for (const _ of ['once', 'again']) cart.parseGifts(sources, gifts, { quantityDigits: 0 });
  expect(rows(sources).map((row) => row.market)).toEqual([[{ name: '赠品', detail: '杯子  x2', num: 2 }], []]);
  expect(cart.parseCoupons(sources, { '2_3': [{ Id: 5 }] })[0]).toMatchObject({
    hasCoupon: true,
    coupons: [{ id: 5 }],
  });
  expect(cart.parseCoupons(sources, {})[0]).toMatchObject({ hasCoupon: false, coupons: [] });
});

it('removes rows with everything they leave empty', () => {
  const { sources } = parse(rule([goods(1), goods(2)]), rule([goods(3)], { RuleId: 4 }));
  const hidden = cart.getCheckeds(sources, 0, { 1: true, 3: true }, { showStatus: 4 });
  expect(hidden.list.map((row) => row.id)).toEqual([1, 3]);
  expect(sources[0].data.map((each) => each.show)).toEqual([true, false]);
  cart.removeCart(sources, [1, 3], () => {});
  expect(rows(sources).map((row) => row.id)).toEqual([2]);
  expect(sources[0].data).toHaveLength(1);
  cart.removeCart(sources, [2], (tree) => expect(tree).toEqual([]));
});

it('says what is wrong when there is nothing to buy', () => {
  const { sources } = parse(rule([goods(1)]));
  cart.submitOrder(sources, { 1: false });
  cart.updateCartCount({ cartId: 1, num: 0 }, sources);
  expect(toasts).toEqual(['请选择需要购买的商品！', '未找到对应商品信息或商品数量为0']);
});

it('counts a row in another unit at the price of that unit, as far as the stock reaches', () => {
  const pieces = { 1: [{ MinQuantity: 1, Price: 0.9 }], ...UnitPrices };
  const [row] = rows(parse(rule([boxes(1, 2, { Stock: 30, UnitPrices: pieces, Unit: '瓶' })])).sources);
  cart.changeCartUnit(row, { Name: '瓶', Translated: 1 });
  expect(row).toMatchObject({ auxUnit: '瓶', auxRate: 1, quantity: 2, salesPrice: 0.9 });
  // No ladder: 20 pieces cost 20 times as much.
  expect(cart.changeCartUnit(row, { Name: '大箱', Translated: 20 }).success).toBe(false);
  row.stock = 40;
  cart.changeCartUnit(row, { Name: '大箱', Translated: 20 });
  expect(row).toMatchObject({ auxUnit: '大箱', quantity: 2, salesPrice: 18 });
  cart.changeCartUnit(row, { Name: '提', Translated: 10 });
  expect(row).toMatchObject({ auxUnit: '提', quantity: 2, salesPrice: 9 });
});
