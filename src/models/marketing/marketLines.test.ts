import { expect, it } from 'vitest';
import { type MarketEntry, MarketType } from '@/models/goods/itemModel';
import { marketLines } from './marketLines';

const types: Record<string, number> = { 特价: MarketType.special, 赠品: MarketType.gift, 领券: MarketType.coupon };
const market = (name: string, goodsIds = '0', offer?: object) =>
  ({ name, type: types[name] ?? MarketType.promotion, goodsIds, marketGoods: offer ? [offer] : [] }) as MarketEntry;
const goods = [{ goodsId: 1 }, { goodsId: 2 }];
const [gift, coupon, less] = [market('赠品'), market('领券'), market('满减')];

it.each([
  {
    what: 'all goods',
    goodsId: 1,
    isSingle: false,
    markets: [gift, coupon, less, market('特价', '1')],
    names: ['赠品', '满减'],
  },
  {
    what: 'all goods, each at a special price',
    goodsId: 1,
    isSingle: false,
    markets: [less, market('特价', '1,2')],
    names: [],
  },
  { what: 'no goods at all', goodsId: 0, isSingle: false, markets: [less, gift], goods: [], names: ['赠品'] },
  {
    what: 'a promotion of other goods',
    goodsId: 1,
    isSingle: true,
    markets: [market('满减', '2'), less],
    names: ['满减'],
  },
  {
    what: 'a goods at a special price',
    goodsId: 1,
    isSingle: true,
    markets: [market('打折', '1'), market('特价', '1')],
    names: ['特价'],
  },
  {
    what: 'an offer that asks for more than it gives',
    goodsId: 1,
    isSingle: true,
    isScanned: true,
    markets: [market('特价', '1', { GoodsId: 1, MinQuantity: 5, MaxQuantity: 2 })],
    names: [],
  },
])('shows $names for $what', ({ markets, names, what: _, ...choice }) => {
  expect(marketLines(markets, { goods, ...choice }).map(({ name }) => name)).toEqual(names);
});
