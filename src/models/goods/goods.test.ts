import { expect, test } from 'vitest';
import { bindMarkets, computeMarkets } from '@/models/marketing/markets';
import { toBarCodeMarks, toBarCodeModels } from './barCode';
import { getSelectGoodsId, goodsReader, toGoodsModels, toMarketGoodsModel } from './goods';
import { toItemModel } from './item';

const at = { FKFlag: 2, FKId: 5, ProductId: 7 };
const special = (fields = {}) => ({
  Id: 4,
  ...at,
  Price: 6,
  PanicGoods: [{ GoodsId: 1, Price: 6, MinQuantity: 1, Quantity: 100, BuyQuantity: 95, Stock: 3, ...fields }],
});

test('a special price covers only its own goods, with what is left of them', () => {
  const map = computeMarkets({ panics: { '2_5': [special()] } });
  const product = bindMarkets(toItemModel('product', { ...at, DefaultPic: 'p.png', SalesPrice: 10 }), map);
  const detail = {
    Goods: [
      { GoodsId: 1, SalesPrice: 10, Stock: 50, Unit: '瓶', DefaultPic: 'own.png' },
      { GoodsId: 2, SalesPrice: 11, Stock: 50, Unit: '瓶' },
    ],
    MinSalesPrice: 6,
    Stock: 53,
  };
  const options = { isDesc: true };
  const [asked, rows] = [structuredClone(options), structuredClone(detail)];
  const [a, b] = toGoodsModels(detail, product, options);
  expect(a).toMatchObject({ salesPrice: 6, stock: 3, buyUpperLimit: 3, discountId: 4, sourcePrice: 10 });
  expect(a).toMatchObject({ defaultPic: 'own.png', stockText: '1瓶起' });
  expect(b).toMatchObject({ salesPrice: 11, stock: 50, discountType: 0, defaultPic: 'p.png', pKey: '2_5_7' });
  expect(product).toMatchObject({ minPrice: 6, stock: 53 });
  expect([options, detail]).toEqual([asked, rows]);
});

test.each([
  [{ Quantity: 50, ActualQuantity: 20 }, { buyUpperLimit: 0 }, { stock: 30, buyUpperLimit: 30, buyLowerLimit: 1 }],
  [{ Quantity: 20, ActualQuantity: 20 }, {}, { stock: 0, buyUpperLimit: 0, buyLowerLimit: 1 }],
  [
    { Quantity: 50, PriceRules: [{ MinQuantity: 5, MaxQuantity: 9 }, { MinQuantity: 10 }] },
    { buyUpperLimit: 40 },
    { buyLowerLimit: 5, buyUpperLimit: 40 },
  ],
])('limits of a group buy: %o', (row, product, limits) => {
  expect(toMarketGoodsModel(1, product, [{ Id: 3, ...row }])[0]).toMatchObject({
    goodsId: 3,
    discountType: 1,
    ...limits,
  });
});

const scanned = (goods: object, code: string, fields = {}) =>
  toBarCodeModels(
    [
      {
        SupplierId: 5,
        ProductId: 7,
        AuxiliaryUnits: [{ Id: 1, Name: '箱', Translated: 12, BarCode: 'BOX' }],
        Goods: [{ GoodsId: 1, SalesPrice: 1, Stock: 50, AuxRate: 1, UnitPrices: { 12: [{ Price: 11 }] }, ...goods }],
        ...fields,
      },
    ],
    code,
  )[0].goods[0];

test('the bar code of a box shows the goods in boxes, unless it lies in the cart already', () => {
  expect(scanned({}, 'BOX')).toMatchObject({ translated: 12, auxUnit: '箱', salesPrice: 11, goodsKey: 'barCode' });
  expect(scanned({}, 'OWN')).toMatchObject({ translated: 1, salesPrice: 1 });
  expect(scanned({ AuxQty: 2, CartCount: 2 }, 'BOX')).toMatchObject({ translated: 1, cartCount: 2 });
});

test('a scanned special price ends when too few are left for its smallest order', () => {
  const sell = (fields: object) => {
    const [marked] = toBarCodeMarks([{ SupplierId: 5, ProductId: 7 }], { PanicBuy: { '2_5': [special(fields)] } });
    return scanned({}, '', marked);
  };
  expect(sell({})).toMatchObject({ salesPrice: 6, discountType: 3, stock: 3 });
  expect(sell({ MinQuantity: 4 })).toMatchObject({ salesPrice: 1, discountType: 0, stock: 50 });
});

test('the checked spec values select one goods', () => {
  const colour = { SpecValue: [{ Checked: 1, GoodsIds: '1,2' }, { GoodsIds: '3' }] };
  const size = (Checked: number) => ({ SpecValue: [{ Checked, GoodsIds: '2,3' }] });
  expect(getSelectGoodsId([colour, size(1)])).toBe(2);
  expect(getSelectGoodsId([colour, size(0)])).toBe(0);
});

test('whether any goods may be bought', () => {
  expect(goodsReader([])).toEqual({ success: true, allowBuy: false });
  expect(goodsReader([toItemModel('goods', {}), toItemModel('goods', { ZeroStockBuy: 1 })]).allowBuy).toBe(true);
  expect(goodsReader(undefined).success).toBe(false);
});
