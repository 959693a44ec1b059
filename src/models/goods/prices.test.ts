import { expect, test } from 'vitest';
import {
  auxiliaryUnitsReader,
  getAuxiliaryUnitText,
  getPrice,
  getRulePrices,
  type LadderRule,
  loadPriceRules,
  lowestPrice,
  parseAuxiliaryUnits,
  parseLimitText,
  parsePriceRulesByQuantity,
} from './prices';

const tier = (MinQuantity: number, MaxQuantity: number, Price: number, Integral = 0): LadderRule => ({
  MinQuantity,
  MaxQuantity,
  Price,
  Integral,
});
const goods = (rules: LadderRule[], fields = {}) => ({
  salesPrice: 10,
  salesIntegral: -1,
  deductPrice: -1,
  isDeduction: 0,
  deductRate: 0,
  discountType: 0,
  priceType: 0,
  saleMode: 0,
  translated: 1,
  translatedPrices: { 1: rules },
  auxUnit: '件',
  defaultUnit: '瓶',
  ...fields,
});
const ladder = [tier(1, 9, 10), tier(10, 0, 9)];

test.each([
  ['first tier', goods(ladder), 5, 10],
  ['bound of the open tier', goods(ladder), 10, 9],
  ['between two tiers', goods(ladder), 9.5, 9],
  ['open end as the largest number', goods([tier(1, 9, 10), tier(10, 2147483647, 9)]), 3e9, 9],
  ['nothing ordered yet: lowest price', goods(ladder), 0, 9],
  ['single tier whatever its limits', goods([tier(5, 9, 7)]), 100, 7],
  [
    'presale in boxes, ladder in pieces',
    goods([], { discountType: 2, translated: 12, rulePrices: [tier(1, 35, 5), tier(36, 0, 4)] }),
    3,
    4,
  ],
])('ladder price: %s', (_, item, quantity, price) => {
  expect(parsePriceRulesByQuantity(item, quantity)).toMatchObject({ success: true, price });
});

test('goods sold in boxes are priced by the number of boxes', () => {
  const box = [tier(1, 9, 10), tier(10, 49, 9), tier(50, 0, 8)];
  const item = goods([tier(1, 0, 1)], { translated: 12, translatedPrices: { 1: [tier(1, 0, 1)], 12: box } });
  const total = (boxes: number) => parsePriceRulesByQuantity(item, boxes).price * boxes;
  expect([5, 10, 49, 50].map(total)).toEqual([50, 90, 441, 400]);
});

test('a unit that holds less than the base unit has its own price, name and ladder', () => {
  const translatedPrices = { 1: [tier(1, 0, 6.5)], 0.5: [tier(1, 4, 3.3), tier(5, 0, 3.2)] };
  const item = goods([], { translated: 0.5, translatedPrices });
  expect([2, 5].map((count) => parsePriceRulesByQuantity(item, count).price)).toEqual([3.3, 3.2]);
  const units = [
    { Name: '公斤', Translated: 1 },
    { Name: '斤', Translated: 0.5 },
  ];
  expect(getAuxiliaryUnitText(units, 0.5)).toBe('斤');
});

test('points of a deduction goods become money off; without a ladder the own price stays', () => {
  const item = goods([tier(1, 0, 10, 500)], { isDeduction: 1, deductRate: 0.01 });
  expect(parsePriceRulesByQuantity(item, 1)).toMatchObject({ integral: 0, deductPrice: 5, isDeduction: 1 });
  expect(parsePriceRulesByQuantity(goods([]), 1)).toMatchObject({ success: false, price: 10, integral: -1 });
});

test.each([
  ['two tiers', goods(ladder), {}, '购>0件  ¥10.00  购>9件  ¥9.00  '],
  ['one tier says nothing new', goods([tier(1, 0, 10)]), {}, ''],
  ['ranges', goods(ladder), { ladderSetting: true }, '购1-9件 ¥10.00  购≥10件  ¥9.00  '],
  ['points', goods([tier(1, 0, 0, 5)], { saleMode: 1 }), { mustShow: 1 }, '购>0件  5积分  '],
  ['money and points', goods([tier(1, 0, 3, 5)], { saleMode: 2 }), { mustShow: 1 }, '购>0件  ¥3.00+5积分  '],
  [
    'deduction',
    goods([tier(1, 0, 9, 100)], { isDeduction: 1, deductRate: 0.01 }),
    { mustShow: 1 },
    '购>0件  ¥9.00 可抵¥1.00  ',
  ],
  ['presale', goods([], { discountType: 2, rulePrices: [tier(1, 0, 8)] }), {}, '购>0瓶  ¥8.00   '],
  ['fixed price', goods(ladder, { priceType: -1 }), {}, ''],
])('ladder text: %s', (_, item, options, text) => {
  expect(loadPriceRules(item, options)).toBe(text);
});

test('an open last tier leaves the range of a ladder open', () => {
  expect(getRulePrices(ladder, 20)).toEqual({ min: 1, max: 0, qty: 20, price: 9 });
  expect(getRulePrices([tier(5, 9, 10), tier(10, 50, 9)], 3)).toEqual({ min: 5, max: 50, qty: 3, price: 10 });
});

test('limit texts and units', () => {
  expect(parseLimitText(2, 10, '件')).toBe('≥2件，≤10件');
  expect(parseLimitText(2, 10, '件', true)).toBe('最少2件，最多10件');
  expect(parseLimitText(0, 0, '件')).toBe('');
  const units = [
    { Id: 1, Name: '箱', Translated: 12, IsDefaultUnit: 1 },
    { Id: 0, Name: '瓶', Translated: 1, IsMinSaleUnit: 1 },
  ];
  expect(parseAuxiliaryUnits(units, '瓶')).toBe(' 1箱=12瓶');
  expect(getAuxiliaryUnitText(units, 0)).toBe('瓶');
  expect(auxiliaryUnitsReader(units)).toEqual({ isSaleUnit: false, translated: 12, unit: '箱' });
  expect(auxiliaryUnitsReader(units, true).unit).toBe('瓶');
});

const none = { SalesPrice: 0, DeductPrice: -1, SalesIntegral: -1, DeductIntegral: -1 };
test.each([
  [{ PriceType: -1, Price: 9.999 }, { SalesPrice: 10 }],
  [
    { IsDeduction: 1, SalesPrice: 5, SalesIntegral: 100, DeductRate: 0.01 },
    { SalesPrice: 5, DeductPrice: 1, DeductIntegral: 100 },
  ],
  [{ SalesPrice: '5.555' }, { SalesPrice: 5.56 }],
  [{ SaleMode: 1, SalesPrice: 5, SalesIntegral: 20.6 }, { SalesIntegral: 21 }],
  [{ SaleMode: 2, SalesPrice: 5, SalesIntegral: 0 }, { SalesPrice: 5 }],
  [{}, {}],
])('the price of %j', (goods, price) => expect(getPrice(goods)).toEqual({ ...none, ...price }));

test('several goods cost from the lowest price of any quantity on, in the unit that is shown', () => {
  const ladders = [{ 1: [tier(1, 9, 10), tier(10, 0, 8)], 12: [tier(1, 0, 90)] }, { 1: [tier(1, 0, 9)] }];
  expect([1, 12].map((rate) => lowestPrice(100, ladders, rate))).toEqual([8, 90]);
});
