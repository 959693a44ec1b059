import { expect, test } from 'vitest';
import { packageFault, packageLines, packageTotals, withVariant } from './packageLines';

const goods = (GoodsId: number, PackedSalePrice: number, Quantity = 1) => ({
  GoodsId,
  ProductId: GoodsId,
  PackedSalePrice,
  Quantity,
  SalesPrice: PackedSalePrice + 1,
});
const ProductList = [
  { ProductId: 1, ProductName: '茶', GoodsList: [goods(11, 1.005, 3), goods(12, 2)] },
  { ProductId: 2, ProductName: '水', GoodsList: [goods(21, 0.333)] },
  { ProductId: 3, ProductName: '盐', GoodsList: [goods(31, 5)] },
];

test('a fixed package takes every goods, an optional one begins with two products', () => {
  expect(packageLines({ Mode: 1, Type: 1, ProductList }).map(({ checked }) => checked)).toEqual([
    true,
    true,
    true,
    true,
  ]);
  const lines = packageLines({ Mode: 0, Type: 0, ProductList });
  expect(lines.map(({ GoodsId, checked }) => [GoodsId, checked])).toEqual([
    [11, true],
    [21, true],
    [31, false],
  ]);
  // 3.015 and 0.333, twice each, then up to the cent.
  expect(packageTotals(lines, 2)).toEqual({ amount: 6.7, normal: 14.7, variants: 2, quantity: 8 });
  expect(packageTotals(lines, 0).amount).toBe(3.36);
  const other = [withVariant(lines[0], lines[0].variants[1]), ...lines.slice(1)];
  expect(packageTotals(other, 1).amount).toBe(2.34);
  expect(other[0].productName).toBe('茶');

  const ticked = (count: number) => lines.map((line, at) => ({ ...line, checked: at < count }));
  expect([
    packageFault({}, ticked(0), 1),
    packageFault({}, ticked(1), 1),
    packageFault({}, lines, 0),
    packageFault({ StartTime: '2020-01-01 08:00:00' }, lines, 1),
    packageFault({ StartTime: '2999-01-01 08:00:00' }, lines, 1),
    packageFault({ EndTime: '2020-01-01 08:00:00' }, lines, 1),
  ]).toEqual(['请勾选套餐商品', '至少要勾选2种商品', '请输入套餐数量', '', '套餐尚未开始', '套餐已结束']);
});
