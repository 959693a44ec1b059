import { afterEach, expect, test } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { getImageUrl } from '@/core/utils/images';
import { type ItemKind, toItemModel } from './item';

const { fkFlag } = user;
afterEach(() => {
  user.fkFlag = fkFlag;
});

const tier = (MinQuantity: number, MaxQuantity: number, Price: number) => ({ MinQuantity, MaxQuantity, Price });
const onSale = { Shelved: 1, Stock: 100, Unit: '件' };

test.each(['product', 'favorite', 'often', 'goods', 'widget'] as const)(
  'a goods of kind "%s" sold in boxes costs what its boxes cost',
  (kind) => {
    const UnitPrices = { 1: [tier(1, 0, 1)], 12: [tier(1, 9, 10), tier(10, 49, 9), tier(50, 0, 8)] };
    const price = (CartCount: number) => {
      const item = toItemModel(kind, { IsSingle: 1, AuxRate: 12, SalesPrice: 10, UnitPrices, CartCount });
      return (item.auxQty * item.auxPrice).toFixed(2);
    };
    expect([5, 10, 50].map(price)).toEqual(['50.00', '90.00', '400.00']);
  },
);

test.each([
  ['too few left', { ...onSale, Stock: 3, BuyLowerLimit: 5 }, false],
  ['too few left, but sold without stock', { ...onSale, Stock: 3, BuyLowerLimit: 5, ZeroStockBuy: 1 }, true],
  ['off the shelf', { ...onSale, Shelved: 0 }, false],
  ['closed by the supplier', { ...onSale, SupplierStatus: 0 }, false],
  ['status missing', onSale, true],
])('may be bought: %s', (_, row, allowBuy) => {
  expect(toItemModel('product', row).allowBuy).toBe(allowBuy);
});

test('stock never shows below 0; no points price is -1', () => {
  expect(toItemModel('product', { Stock: -5, SalesPrice: '9.90' })).toMatchObject({
    stock: 0,
    realStock: -5,
    salesPrice: 9.9,
    salesIntegral: -1,
    deductPrice: -1,
  });
});

test.each([
  ['equal limits', { BuyLowerLimit: 2, BuyUpperLimit: 2 }, '限购2件'],
  ['range', { BuyLowerLimit: 2, BuyUpperLimit: 5 }, '限购2-5件'],
  ['none', {}, '剩余7件'],
])('special price, limits: %s', (_, limits, stockText) => {
  const item = toItemModel('goods', { Unit: '件', Stock: 7, DiscountType: 3, SalesPrice: 5, AuxRate: 12, ...limits });
  expect(item).toMatchObject({ stockText, discountMark: '特价', salesPrice: 60 });
});

test.each<[kind: ItemKind, seller: object, gKey: string, sellerId: number]>([
  ['product', { FKId: 0, ProductFKId: 8, SupplierId: 9 }, '2_8_7_3', 8],
  ['favorite', { FKId: 5, SupplierId: 9 }, '2_9_7_3', 9],
  ['listedLine', { FKFlag: 2, FKId: 5, SupplierId: 9 }, '2_5_7_3', 9],
])('seller of kind "%s"', (kind, seller, gKey, sellerId) => {
  expect(toItemModel(kind, { ProductId: 7, GoodsId: 3, ...seller })).toMatchObject({ gKey, sellerId });
});

test.each([
  ['points alone', { SaleMode: 1, AuxPrice: 0, AuxSalesIntegral: 80 }, [168, 80]],
  ['money and points', { SaleMode: 2, AuxPrice: 9.9, AuxSalesIntegral: 30 }, [9.9, 30]],
  ['money, from which points are taken', { IsDeduction: 1, AuxPrice: 128, AuxSalesIntegral: 2000 }, [128, -1]],
])('staff choose goods at their list price or what they cost: %s', (_, sold, [auxPrice, auxSalesIntegral]) => {
  const row = { GoodsId: 3, AuxRate: 1, Price: 168, SalesPrice: sold.AuxPrice, SalesIntegral: 0, ...sold };
  expect(toItemModel('staffGoods', row)).toMatchObject({ auxPrice, auxSalesIntegral });
});

test('supplier staff have no cart of their own', () => {
  expect(toItemModel('product', { CartCount: 4 }).quantity).toBe(4);
  user.fkFlag = 2;
  expect(toItemModel('product', { CartCount: 4 })).toMatchObject({ quantity: 0, cartCount: 0 });
});

test('goods being edited and gifts', () => {
  const Specs = [
    { Id: 9, SpecValue_Text: '大' },
    { Id: 4, SpecValue_Text: '红' },
  ];
  const UnitPrices = { 1: [tier(5, 10, 9.5)] };
  const edited = toItemModel('editedGoods', { Unit: '件', Specs, UnitPrices }, { mustShow: true, ladderSetting: true });
  expect(edited).toMatchObject({ goodsKey: '4_9', goodsText: '红,大', ladderText: '5-10件 ¥9.50  ' });

  const row = { Name: '赠品杯', Unit: '个' };
  expect(toItemModel('gift', row)).toMatchObject({ productName: '赠品杯', isGift: 1, auxUnit: '个', auxRate: 1 });
  expect(row).toEqual({ Name: '赠品杯', Unit: '个' });
});

test.each([
  ['', 400, 400, 'ic_default'],
  ['a.png', 50, 50, `${ApiConfig.imgDomain}a.png?x-oss-process=image/resize,m_lfit,h_80,w_80`],
  ['https://x.cn/a.png', 0, 0, 'https://x.cn/a.png'],
  ['file:///a.png', 400, 400, 'file:///a.png'],
])('picture %s', (path, width, height, uri) => {
  expect(getImageUrl(path, width, height)).toEqual({ uri });
});
