import { beforeEach, expect, test, vi } from 'vitest';
import type { Data, Done } from '../answer';
import { flags } from '../context/flags';
import { ProductStorage } from './productStorage';

beforeEach(() => ProductStorage.clear());

test('a product counts its goods in base units, and a goods counts once', () => {
  ProductStorage.change({ seller: '2', sellerId: '15', productId: 3301, goodsId: 88, quantity: 9 });
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 88, quantity: 2 });
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 89, quantity: 1, translated: 12 });
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 0, quantity: 5 });
  expect(ProductStorage.getProduct('2_15_3301')).toMatchObject({ seller: 2, sellerId: 15, quantity: 14 });
  expect(ProductStorage.getProduct('2_15_3301_88')).toBe(ProductStorage.getProduct('2_15_3301'));
  expect(ProductStorage.getGoods('2_15_3301_89')).toMatchObject({ quantity: 1, translated: 12 });
  expect(ProductStorage.getProduct('2_15_1')).toEqual({});
});

test('the loaded cart is kept on the phone until the account changes', () => {
  const goods = { sellerId: 15, productId: 7 };
  ProductStorage.renewing().take([
    { ...goods, goodsId: 1, quantity: 2, translated: 6 },
    { ...goods, goodsId: 2, quantity: 3 },
  ]);
  expect(ProductStorage.kept()).toMatchObject({ '2_15_7': { quantity: 15 } });
  ProductStorage.clear();
  expect([ProductStorage.products, ProductStorage.kept()]).toEqual([{}, []]);
});

test('a goods at two prices is counted by its lines, until another device has changed them', () => {
  const goods = { sellerId: 15, productId: 7, goodsId: 1, translated: 6 };
  ProductStorage.renewing().take([
    { ...goods, discountType: 0, quantity: 3 },
    { ...goods, discountType: 2, quantity: 2 },
  ]);
  const told = (AuxQty: number) => {
    ProductStorage.reading<Data[]>(() => {})(true, [{ GoodsId: 1, AuxQty, AuxRate: 6 }]);
    return [0, 2].map((line) => ProductStorage.getLine('2_15_7_1', line).quantity);
  };
  expect([told(5), told(3)]).toEqual([
    [3, 2],
    [3, 2],
  ]);
  ProductStorage.change({ sellerId: 15, productId: 7, goodsId: 1, discountType: 2, quantity: 4, translated: 6 });
  expect(ProductStorage.getProduct('2_15_7').quantity).toBe(42);
  expect(told(9)).toEqual([9, 9]);
});

test('a reply that counts boxes and bottles together forgets none of the lines', () => {
  const goods = { sellerId: 15, productId: 7, goodsId: 1 };
  ProductStorage.renewing().take([
    { ...goods, discountType: 0, quantity: 4, translated: 1 },
    { ...goods, discountType: 2, quantity: 1, translated: 15 },
  ]);
  ProductStorage.reading<Data[]>(() => {})(true, [{ GoodsId: 1, AuxQty: 19, AuxRate: 1 }]);
  expect(ProductStorage.getLine('2_15_7_1', 2)).toMatchObject({ quantity: 1, translated: 15 });
});

test('lists hear at which price a goods lies in the cart, though they know how much', () => {
  const goods = { sellerId: 15, productId: 7, goodsId: 1, quantity: 2 };
  ProductStorage.change(goods);
  const read = () => ProductStorage.renewing().take([{ ...goods, discountType: 0 }]);
  expect([read(), read()]).toEqual([[expect.objectContaining({ quantity: 2 })], []]);
});

/** A reply that tells the count of goods 88, asked for now and handed over when the returned function is called. */
const ask = () => {
  const row: Data = { GoodsId: 88, AuxQty: 1, AuxRate: 1, AuxUnit: '瓶' };
  const answer = ProductStorage.reading<Data[]>(() => {});
  return () => {
    answer(true, [row]);
    return [row.AuxQty, row.AuxUnit];
  };
};

test('a count outdoes every reply that was asked for before it had arrived', () => {
  let arrive: Done<null> = () => {};
  const send = (done: Done<null>) => {
    arrive = done;
  };
  const before = ask();
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 88, quantity: 5, translated: 6, unit: '箱' });
  ProductStorage.writing([88], send);
  const meanwhile = ask();
  expect(before()).toEqual([5, '箱']);
  arrive(true, null);
  expect(meanwhile()).toEqual([5, '箱']);
  // Another device has taken some out.
  expect(ask()()).toEqual([1, '瓶']);
  expect(ProductStorage.getGoods('2_15_3301_88')).toMatchObject({ quantity: 1, unit: '瓶' });
});

test.each([
  { row: { IsSingle: 1, Radix: 6 }, translated: 6 },
  { row: { IsSingle: 1, Radix: 6, AuxRate: 1 }, translated: 6 },
  { row: { Radix: 6, AuxRate: 1 }, translated: 1 },
])('a count is told in the unit that $row shows', ({ row, translated }) => {
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 88, quantity: 1 });
  ProductStorage.reading<Data[]>(() => {})(true, [{ GoodsId: 88, CartCount: 3, ...row }]);
  expect(ProductStorage.getGoods('2_15_3301_88')).toMatchObject({ quantity: 3, translated });
});

test('what one account is told says nothing of the next', () => {
  const answer = ProductStorage.reading<Data[]>(() => {}, { sellerId: 15, productId: 3301 });
  const renewal = ProductStorage.renewing();
  flags.loginCount += 1;
  answer(true, [{ GoodsId: 88, AuxQty: 1 }]);
  expect(renewal.take([{ sellerId: 15, productId: 3301, goodsId: 88, quantity: 1 }])).toEqual([]);
  expect(ProductStorage.products).toEqual({});
});

test('staff see what they have collected, of a product with several goods the sum', () => {
  ProductStorage.isBasket = true;
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 88, quantity: 2, translated: 6, unit: '箱' });
  ProductStorage.change({ sellerId: 15, productId: 3301, goodsId: 89, quantity: 1, translated: 6, unit: '箱' });
  const rows: Data[] = [1, 0].map((IsSingle) => ({ GoodsId: 88, IsSingle, CartCount: 7, AuxRate: 6 }));
  ProductStorage.reading<Data[]>(() => {})(true, rows);
  ProductStorage.isBasket = false;
  expect(rows.map((row) => row.Collected)).toEqual([2, 3]);
});

test('counts of one goods are sent one after the other, unless one hangs, those of others at once', () => {
  vi.useFakeTimers();
  const sent: string[] = [];
  const answers: Done<null>[] = [];
  const write = (name: string, ...goodsIds: number[]) =>
    ProductStorage.writing<null>(goodsIds, (done) => {
      sent.push(name);
      answers.push(done);
    });
  write('list', 1);
  write('page', 1, 2);
  write('other', 3);
  expect(sent).toEqual(['list', 'other']);
  answers[0](false, '');
  expect(sent).toEqual(['list', 'other', 'page']);
  write('panel', 2);
  vi.advanceTimersByTime(3999);
  expect(sent).toHaveLength(3);
  vi.advanceTimersByTime(1);
  expect(sent.at(-1)).toBe('panel');
  vi.useRealTimers();
});
