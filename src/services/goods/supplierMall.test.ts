import { expect, test } from 'vitest';
import { ProductService } from '@/services/goods/product';
import { ask, login, loginManager, withTenant } from '@/services/testTenant';
import { SupplierMallService } from './supplierMall';

withTenant();

const step = (MinQuantity: number, Price: number) => ({ MinQuantity, MaxQuantity: '', Price, Integral: '' });
const TEA = {
  Id: 0,
  ProductName: '茉莉绿茶',
  PackageSpec: '',
  BarCode: '',
  CategoryId: 102,
  BrandId: 1,
  Unit: '瓶',
  DefaultPic: '/images/oolong-tea.png',
  Pics: [{ Content: '/images/oolong-tea.png', Reorder: 0 }],
  BuyLowerLimit: '',
  BuyUpperLimit: '',
  MultipleBuy: 0,
  Guarantee: '',
  Intro: '',
  Price: 6,
  Shelved: false,
  AuxiliaryUnit: [{ Id: 0, Name: '箱', Translated: '12' }],
  MinSaleUnit: { Id: 0, Name: '瓶' },
  DefaultSaleUnit: { Id: 0, Name: '箱' },
  Goods: [{ Id: 0, BarCode: '', Price: '', SpecValue: [], PriceRule: [step(1, 4), step(24, 3.5)] }],
};
const search = () => ask(ProductService.getProductPage, true, { keywords: '茉莉绿茶', showNoStock: 1 });

test('a product that staff write is sold once it is on the shelf, by the case at the ladder of its pieces', async () => {
  await loginManager();
  await ask(SupplierMallService.saveProduct, TEA);
  const listed = await ask(SupplierMallService.getMallList, { listType: 'noshelved', keyword: '茉莉' });
  const [{ productId }] = listed.rows;
  expect(await search()).toMatchObject({ TotalCount: 0 });
  await ask(SupplierMallService.setShelved, productId, true);
  expect(await ask(SupplierMallService.getManageCount, { keyword: '茉莉绿茶' })).toEqual({
    onSaleCount: 1,
    unShelveCount: 0,
  });
  const model = await ask(SupplierMallService.getManageProductInfo, productId);
  expect(model).toMatchObject({ limitText: '≥0瓶', auxiliaryUnits: [{ Name: '箱', Translated: 12 }] });
  await login();
  const { Data: [found] = [] } = await search();
  expect(found.UnitPrices).toMatchObject({ 12: [{ MinQuantity: 1 }, { MinQuantity: 2 }] });
});

test.each([
  ['商品名称不能为空！', { ProductName: '', CategoryId: 0 }],
  ['请设置商品目录信息！', { CategoryId: 0, Unit: '' }],
  ['请设置商品基础单位！', { Unit: '' }],
])('a product is not sent: %s', async (text, missing) => {
  await expect(ask(SupplierMallService.saveProduct, { ...TEA, ...missing })).rejects.toThrow(text);
});

test('a product that is saved as it was costs what it did, in every unit', async () => {
  await loginManager();
  const info = () => ask(SupplierMallService.getManageProductInfo, 1001);
  const before = await info();
  const Goods = before.goods.map((one) => ({
    Id: one.Id,
    BarCode: one.barCode,
    Price: one.price,
    SpecValue: one.specArray.map(({ Id, SpecName, SpecValue_Text }) => ({ Id, Name: SpecName, Value: SpecValue_Text })),
    PriceRule: one.translatedPrices[1],
  }));
  const AuxiliaryUnit = before.auxiliaryUnits;
  const DefaultSaleUnit = { Id: before.defaultUnitId, Name: '箱' };
  await ask(SupplierMallService.saveProduct, { ...TEA, Id: 1001, AuxiliaryUnit, DefaultSaleUnit, Goods });
  const after = await info();
  expect(after.goods.map((one) => [one.goodsKey, one.stock, one.translatedPrices])).toEqual(
    before.goods.map((one) => [one.goodsKey, one.stock, one.translatedPrices]),
  );
});

test('the gifts of a product are those that were chosen last', async () => {
  await loginManager();
  const { rows } = await ask(SupplierMallService.getGiftPages, { status: 1 });
  const [first, second] = rows;
  const bound = async () => (await ask(SupplierMallService.getProductGiftPages, { productId: 1002 })).rows;
  await ask(SupplierMallService.setProductGift, 1002, [first.id, second.id]);
  expect(await bound()).toHaveLength(2);
  await ask(SupplierMallService.setProductGift, 1002, [second.id]);
  const [only, ...others] = await bound();
  expect([only.goodsId, others]).toEqual([second.goodsId, []]);
  await ask(SupplierMallService.deleteProductGift, only.id);
  expect(await bound()).toEqual([]);
});
