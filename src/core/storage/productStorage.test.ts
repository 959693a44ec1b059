import { beforeEach, expect, test } from 'vitest';
import { ProductStorage } from './productStorage';

beforeEach(() => ProductStorage.clear());

test('a product counts its goods in base units, and a goods counts once', () => {
  ProductStorage.change('2', '15', 3301, 88, { quantity: 9 });
  ProductStorage.change(2, 15, 3301, 88, { quantity: 2 });
  ProductStorage.change(2, 15, 3301, 89, { quantity: 1, translated: 12 });
  ProductStorage.change(2, 15, 3301, 0, { quantity: 5 });
  expect(ProductStorage.getProductByKey('2_15_3301')).toMatchObject({ seller: 2, sellerId: 15, quantity: 14 });
  expect(ProductStorage.getProductByKey('2_15_3301_88')).toBe(ProductStorage.getProductByKey('2_15_3301'));
  expect(ProductStorage.getGoods('2_15_3301_89')).toMatchObject({ quantity: 1, translated: 12 });
  expect(ProductStorage.getProductByKey('2_15_1')).toEqual({});
});

test('the loaded cart is kept on the phone until the account changes', () => {
  const goods = { sellerFlag: 2, sellerId: 15, productId: 7 };
  const products = [
    { goods: [{ ...goods, goodsId: 1, auxQty: 2, auxRate: 6 }] },
    { goods: [{ ...goods, goodsId: 2, auxQty: 3 }] },
  ];
  ProductStorage.initialize([{ data: [{ products }] }]);
  expect(ProductStorage.Reader()).toMatchObject({ '2_15_7': { quantity: 15 } });
  ProductStorage.clear();
  expect([ProductStorage.products, ProductStorage.Reader()]).toEqual([{}, []]);
});

test('a goods key sets the count of its product in a list', () => {
  const list = [{ pKey: '2_15_33' }, { pKey: '2_15_3' }, { pKey: '2_15_3' }];
  expect(ProductStorage.changeProductNumber('2_15_3_88', list, 4)).toEqual([
    { pKey: '2_15_33' },
    { pKey: '2_15_3', quantity: 4, cartCount: 4 },
    { pKey: '2_15_3' },
  ]);
});
