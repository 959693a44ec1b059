import { expect, test } from 'vitest';
import { getManageProductModel } from '@/models/goods/managedProduct';
import { newStep } from '@/models/goods/priceSteps';
import type { SpecGroup } from '@/services/goods/management';
import { productFault, toDraft, toSaveRecord } from './productDraft';
import { combine, withBarCode } from './specGoods';
import { addUnit, chooseUnit, removeUnit, sentUnits, switchMulti, toUnitModel, unitFault } from './units';

const group = (id: number, name: string, ids: number[], values: string): SpecGroup => ({
  id,
  name,
  showType: '文字',
  specValues: values
    .split(' ')
    .map((value, at) => ({ id: ids[at], specId: id, orderId: at, name, value, imagePath: '' })),
});
const COLOURS = group(1, '颜色', [12, 13], '红 蓝');
const SIZES = group(2, '尺码', [3, 4, 5], 'S M L');

test('ticked values make every variant, and one that was there keeps what it had', () => {
  const all = combine([COLOURS, SIZES], new Set([12, 13, 3, 4, 5]), [], '69');
  expect(all.map((one) => one.GoodsText)).toEqual(['S,红', 'M,红', 'L,红', 'S,蓝', 'M,蓝', 'L,蓝']);
  const sold = all.map((one, at) => ({ ...one, Id: at + 1, BarCode: `69${at}` }));
  const left = combine([COLOURS, SIZES], new Set([13, 3, 5]), sold, '69');
  expect(left.map((one) => [one.GoodsKey, one.Id, one.BarCode])).toEqual([
    ['3_13', 4, '693'],
    ['5_13', 6, '695'],
  ]);
  expect(combine([COLOURS], new Set(), sold, '')).toEqual([]);
});

test.each([
  ['typed', '70', ['70', '70']],
  ['put right again', '69', ['69', '691']],
  ['given up', '', ['', '691']],
])('a bar code %s: the variants have %s, %o', (_, code, codes) => {
  const goods = combine([COLOURS], new Set([12, 13]), [], '69').map((one, at) => ({
    ...one,
    BarCode: ['69', '691'][at],
  }));
  const slip = withBarCode(goods, '699', { barCode: '69', goods });
  expect(withBarCode(slip, code, { barCode: '69', goods }).map((one) => one.BarCode)).toEqual(codes);
});

const units = (...rates: [name: string, rate: number | null][]) =>
  toUnitModel('瓶', rates.map(([Name, Translated], at) => ({ Id: at + 7, Name, Translated })) as never);

test('chosen sale units follow their unit when another one goes, and fall back to pieces', () => {
  const three = chooseUnit(units(['提', 6], ['箱', 12], ['托', 480]), 'least', 3);
  expect(sentUnits(three)).toMatchObject({ MinSaleUnit: { Id: 9 }, DefaultSaleUnit: { Id: 9 } });
  expect(addUnit(three)).toBeNull();
  const two = removeUnit(three, 1);
  expect(sentUnits(two)).toMatchObject({ MinSaleUnit: { Name: '托' }, DefaultSaleUnit: { Name: '托' } });
  const pieces = { Id: 0, Name: '瓶' };
  expect(sentUnits(removeUnit(two, 3))).toMatchObject({ MinSaleUnit: pieces, DefaultSaleUnit: pieces });
  expect(sentUnits(switchMulti(two, false))).toMatchObject({ AuxiliaryUnit: [], DefaultSaleUnit: pieces });
  // Nobody is offered less than the smallest unit on sale.
  const boxes = chooseUnit(chooseUnit(units(['箱', 12], ['托', 480]), 'least', 1), 'usual', 2);
  expect(sentUnits(removeUnit(boxes, 2))).toMatchObject({ MinSaleUnit: { Id: 7 }, DefaultSaleUnit: { Id: 7 } });
});

test.each([
  ['', units(['箱', 12])],
  ['基础单位名称不能为空！', toUnitModel('', [])],
  ['辅助单位1，名称不能为空！', units(['', 12])],
  ['辅助单位2，换算关系不正确！最多支持0位小数', units(['箱', 12], ['托', null])],
  ['辅助单位1，换算关系不正确！最多支持0位小数', units(['箱', 2.5])],
  ['辅助单位1，换算关系不能等于基础单位！', units(['箱', 1])],
])('units lack "%s"', (fault, model) => expect(unitFault(model, 0)).toBe(fault));

const priced = (MinQuantity: number, MaxQuantity: number | string, Price: number | string, Integral = 0) => ({
  MinQuantity,
  MaxQuantity,
  Price,
  Integral,
});
const TEA = { ...toDraft(getManageProductModel()), productName: '绿茶', categoryId: 102, units: toUnitModel('瓶', []) };

test('a ladder is sent with an open end, at its lowest price', () => {
  const priceRule = [priced(1, 4, 12), priced(5, '', 10, 3), priced(10, '', 9, 2), priced(10, '', 9, 1)];
  const images = ['/a.png', '/b.png'].map((imageUrl) => ({ imageUrl, imageUri: { uri: '' }, idKey: '', exist: true }));
  const { Goods, Pics } = toSaveRecord({ ...TEA, priceRule, images });
  expect(Goods).toMatchObject([
    {
      Id: 0,
      SalesPrice: 9,
      SalesIntegral: 1,
      PriceRule: [{ MaxQuantity: 4 }, { MaxQuantity: 9 }, { MaxQuantity: 2147483647 }, {}],
    },
  ]);
  expect(Pics).toEqual([
    { Content: '/a.png', Reorder: 0 },
    { Content: '/b.png', Reorder: 1 },
  ]);
});

const digits = { price: 2, quantity: 0 };

test.each([
  ['商品名称不能为空！', { productName: ' ', categoryId: 0 }],
  ['起订量，最小值不能大于最大值！', { buyLowerLimit: 12, buyUpperLimit: 9 }],
  ['阶梯销售价中，设置的价格格式不正确！仅支持2位小数', { priceRule: [newStep()] }],
  ['阶梯销售价中，设置的价格(1.005)格式不正确！仅支持2位小数', { priceRule: [priced(1, '', 1.005)] }],
  ['请先设置规格信息!', { multiSpec: true }],
  ['请设置阶梯价格信息！(红)', { multiSpec: true, goods: combine([COLOURS], new Set([12]), [], '') }],
  ['', { buyLowerLimit: 12, priceRule: [priced(1, '', 0.5)] }],
])('a product lacks "%s"', (fault, part) => expect(productFault({ ...TEA, ...part }, digits)).toBe(fault));
