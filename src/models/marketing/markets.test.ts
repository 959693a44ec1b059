import { expect, test } from 'vitest';
import { toItemModel } from '@/models/goods/item';
import { bindMarkets, computeMarketProduct, computeMarkets, soldShare, toMarketModel } from './markets';

const at = { FKFlag: 2, FKId: 5, ProductId: 7 };
const from = (...rows: object[]) => ({ '2_5': rows.map((row, i) => ({ Id: i + 1, ...at, ...row })) });
const product = (fields = {}) => toItemModel('product', { ...at, Unit: '瓶', SalesPrice: 10, Stock: 50, ...fields });
const off = { DiscountMode: 1, PromotLadder: [{ MinimumValue: 100, DiscountValue: 10 }] };

test('a group buy stands alone: its price in money, its stock, no stepper', () => {
  const map = computeMarkets({ groups: from({ Price: 6, RemainQty: 30 }), promotions: from(off) });
  const item = bindMarkets(product({ SaleMode: 2, SalesIntegral: 20, AuxRate: 12 }), map, 0);
  expect(item.market.map((market) => market.name)).toEqual(['拼团']);
  expect(item).toMatchObject({ showStepper: false, isMarket: true, salesPrice: 6, auxPrice: 6, auxRate: 1 });
  expect(item).toMatchObject({ stock: 30, stockText: '30瓶', saleMode: 0, salesIntegral: 0 });
});

test('special prices stack, a gift promotion bears no second one, one coupon mark is enough', () => {
  const lists = {
    panics: from({ Price: 9 }, { Price: 8 }),
    promotions: from({ DiscountMode: 3 }, off),
    gifts: from({ PriProductId: 7, GoodsId: 3 }),
    coupons: from({}, {}),
  };
  const names = (map: ReturnType<typeof computeMarkets>) => map['2_5_7_0'].markets.map((market) => market.name);
  const map = computeMarkets(lists);
  expect(names(map)).toEqual(['特价', '特价', '满赠', '赠品', '领券']);
  expect(map['2_5_7_0']).toMatchObject({ salesPrice: 8, discountId: 2, discountType: 3 });
  expect(names(computeMarkets(lists, { isRule: true }))).toEqual(['满赠', '赠品', '领券']);
});

test('looking an item up leaves the map as it was', () => {
  const map = computeMarkets({ panics: from({ GoodsId: 3 }), coupons: from({}) });
  const before = structuredClone(map);
  const single = { fkFlag: 2, fkId: 5, productId: 7, isSingle: 1, goodsId: 3 };
  for (const _ of [1, 2]) expect(computeMarketProduct(single, map).markets).toHaveLength(2);
  expect(map).toEqual(before);
});

const special = { GoodsId: 3, Price: 2, MinQuantity: 1, MaxQuantity: 24, Quantity: 100, BuyQuantity: 92 };
const atSpecialPrice = (fields = {}) =>
  computeMarkets({ panics: from({ ...special, GoodsId: 0, PanicGoods: [{ ...special, ...fields }] }) });

test('a special price gives its goods the price of the chosen unit and what is left', () => {
  const map = atSpecialPrice();
  const boxes = product({ IsSingle: 1, GoodsId: 3, AuxRate: 12 });
  expect(bindMarkets(boxes, map)).toMatchObject({ salesPrice: 24, stock: 8, buyUpperLimit: 24, discountMark: '特价' });
  expect(bindMarkets(product({ Stock: 0 }), map)).toMatchObject({ stock: 8, stockText: '8瓶' });
  const other = product({ IsSingle: 1, GoodsId: 4 });
  expect(bindMarkets(other, map)).toMatchObject({ salesPrice: 10, discountType: 0, market: [] });
});

test.each([0, 3])('a special price offers no more than the %i that are there', (Stock) => {
  const single = { IsSingle: 1, GoodsId: 3 };
  for (const fields of [single, {}]) {
    const item = bindMarkets(product({ Stock: 0, ...fields }), atSpecialPrice({ Stock }));
    expect(item).toMatchObject({ salesPrice: 2, stock: Stock, stockText: `${Stock}瓶` });
  }
});

test.each([
  [3, { IsStart: 0, StartTime: 'start' }, 0, 'start'],
  [3, { IsStart: 1, PanicStatus: 0 }, 3, 'end'],
  [3, { IsStart: 1 }, 2, 'end'],
  [3, { IsStart: 1, PanicStatus: 1 }, 1, 'end'],
  [1, { GroupStatus: 2, ActualQuantity: 50, TotalQuantity: 50 }, 2, 'end'],
  [1, { GroupStatus: 2, ActualQuantity: 49, TotalQuantity: 50 }, 1, 'end'],
  [1, { GroupStatus: 1, BeginTime: 'begin' }, 0, 'begin'],
])('state of an activity of type %i: %o', (type, row, showType, downTime) => {
  expect(toMarketModel(type, { EndTime: 'end', ...row })).toMatchObject({ showType, downTime });
});

test('all is sold only once nothing is left', () => {
  const shares = [soldShare(40, 50), soldShare(1, 3), soldShare(0, 0), soldShare(997, 1000), soldShare(9, 9)];
  expect(shares).toEqual([80, 33, 0, 99, 100]);
});
