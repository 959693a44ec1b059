import { expect, test } from 'vitest';
import { fromBase64 } from '@/core/utils/text';
import { type BuyGoods, getGroupBuyXml, getJoinBuyXml, getOnceBuyXml } from './quickBuy';

const goods = (rest: BuyGoods): BuyGoods => ({
  fkFlag: 2,
  fkId: 8,
  productId: 11,
  goodsId: 111,
  translated: 12,
  auxUnit: '箱',
  cartCount: 1,
  ...rest,
});
const values = (xml: string, name: string) =>
  [...xml.matchAll(new RegExp(`<${name}>(.*?)</${name}>`, 'g'))].map((m) => m[1]);

test('a cart takes rounded quantities in base units, special prices numbered its own way', () => {
  const rows = [
    goods({ cartCount: 1.5, specValue: 'A]]>B' }),
    goods({ cartCount: 0, discountType: 3 }),
    goods({ cartCount: -1 }),
  ];
  const { success, message } = getJoinBuyXml(rows);
  expect(success).toBe(true);
  expect(values(message, 'AuxQty')).toEqual(['2', '0']);
  expect(values(message, 'Quantity')).toEqual(['24', '0']);
  expect(values(message, 'DiscountType')).toEqual(['0', '2']);
  expect(message).toContain('<SpecValue><![CDATA[A]]]]><![CDATA[>B]]></SpecValue>');
  expect(values(getJoinBuyXml([goods({})], { pageType: 3 }).message, 'DiscountType')).toEqual(['2']);
  // A stepper says what it says, 0 included.
  expect(values(getJoinBuyXml([goods({ cartCount: 0 })], { isStepper: true }).message, 'Quantity')).toEqual(['0']);
});

test('nothing chosen is refused', () => {
  const none = [goods({ cartCount: 0 })];
  expect(getJoinBuyXml(none).message).toBe('请确定需要购买的货品数量！');
  expect(getOnceBuyXml(1, none).message).toBe('请确定货品购买数量！');
  expect(getGroupBuyXml(1, 1, none)).toMatchObject({ success: false, totalQuantity: 0 });
  expect(getJoinBuyXml([goods({})], { goodsDisplayMode: 1 }).message).toBe('请先选择购买商品规格！');
  const two = [goods({}), goods({ goodsId: 112 })];
  expect(values(getJoinBuyXml(two, { goodsDisplayMode: 1, selectGoodsId: 112 }).message, 'GoodsId')).toEqual(['112']);
});

test('buying at once keeps the chosen quantity and names the sets of a package', () => {
  const packed = goods({ cartCount: 1.5, discountType: 5, multiple: 3 });
  const text = fromBase64(getOnceBuyXml(2, [packed, goods({ cartCount: 0 })]).message);
  expect(text).toBe(
    '<Goods><FlagId>2</FlagId><BuyType>Cart</BuyType><SupplierId>8</SupplierId><BuyTypeId>0</BuyTypeId><DiscountId>0</DiscountId><DiscountType>5</DiscountType><productid>11</productid><goodsid>111</goodsid><specvalue><![CDATA[]]></specvalue><quantity>18</quantity><AuxUnit>箱</AuxUnit><AuxRate>12</AuxRate><AuxQty>1.5</AuxQty><Multiple>3</Multiple></Goods>',
  );
  expect(fromBase64(getOnceBuyXml(1, [goods({})]).message)).toMatch(/^<Goods><depotid>0<.*<StoreId>8<(?!.*Multiple)/);
});

test('a group buy sums its goods; only single items carry their id', () => {
  const rows = [goods({ cartCount: 2, groupItemId: 5 }), goods({ goodsId: 112, groupItemId: 6 })];
  const group = getGroupBuyXml(1, 2, rows);
  expect(group).toMatchObject({ totalQuantity: 36, goodsIds: '111,112' });
  expect(values(group.message, 'GroupItemId')).toEqual(['5', '6']);
  expect(getGroupBuyXml(2, 2, rows).message).not.toContain('GroupItemId');
});
