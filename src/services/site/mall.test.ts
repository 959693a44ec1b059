import { expect, test } from 'vitest';
import type { Data } from '@/core/answer';
import { user } from '@/core/context/account';
import { loadPageWidgets, loadWidgets, type PageWidget } from '@/core/site/loaders';
import { cart } from '@/models/cart';
import { toItemModels } from '@/models/goods/item';
import { bindMarkets, computeMarkets, toMarketModels } from '@/models/marketing/markets';
import { CartService } from '@/services/cart/cart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { CommentService } from '@/services/feed/comment';
import { type ProductQuery, ProductService } from '@/services/goods/product';
import { MarketActivityService } from '@/services/marketing/market';
import { ask, login, withTenant } from '@/services/testTenant';

const { control } = withTenant();

const page = async (query: ProductQuery) => {
  const { Data = [], TotalCount } = await ask(ProductService.getProductPage, true, query);
  return { items: toItemModels('product', Data), total: TotalCount };
};
const names = async (query: ProductQuery) => (await page(query)).items.map((one) => one.productName);
const prices = async (query: ProductQuery) => (await page(query)).items.map((one) => one.salesPrice);

test('the catalogue is searched, filtered, sorted and paged', async () => {
  expect(await names({ keywords: '乌龙' })).toEqual(['无糖乌龙茶 500ml×15瓶']);
  expect(await names({ cid: 103 })).not.toContain('冰糖雪梨 250ml×24盒');
  expect(await names({ cid: 103, showNoStock: 1 })).toContain('冰糖雪梨 250ml×24盒');
  const cheap = await prices({ cid: 1, priceRange: '20,50', sortField: 'minprice', sortDirect: 'asc' });
  expect(cheap).toEqual(cheap.toSorted((a, b) => a - b));
  expect([cheap.length > 3, cheap.every((price) => price >= 20 && price <= 50)]).toEqual([true, true]);
  const dairy = await page({ brandIds: [6], extAttrs: ['1|冷藏|储存方式'], pageSize: 2 });
  expect([dairy.items.length, dairy.total]).toEqual([2, 3]);
  expect((await page({ brandIds: [6], extAttrs: ['1|冷藏|储存方式'], pageSize: 2, pageIndex: 2 })).items).toHaveLength(
    1,
  );
});

test('joined goods count on the list at the price of their ladder, which higher levels get cheaper', async () => {
  const read = async () => (await page({ keywords: '天然饮用水' })).items[0];
  const water = await read();
  expect(water).toMatchObject({ cartCount: 0, auxUnit: '箱' });
  const join = (cartCount: number) =>
    ask(ProductService.joinBuy, [{ ...water, cartCount }], { isStepper: true, userId: user.fkId });
  await join(2);
  expect(await read()).toMatchObject({ salesPrice: 24, cartCount: 2 });
  expect((await join(20))?.Products).toContainEqual({ ProductId: water.productId, Quantity: 20 });
  expect(await read()).toMatchObject({ salesPrice: 22.8, cartCount: 20 });
  expect((await join(0))?.Products).toContainEqual({ ProductId: water.productId, Quantity: 0 });
  await expect(join(99999)).rejects.toThrow('库存不足');
  await login('13800002103', 'laojie888');
  await join(2);
  expect((await read()).salesPrice).toBe(24.24);
});

test('activities mark their products and set their prices', async () => {
  const { items } = await page({ cid: 305 });
  const productIds = items.map((one) => one.productId).join(',');
  const found = await ask(ProductService.getMarketExtends, { userId: user.fkId, fkIds: '8', productIds });
  const map = computeMarkets({ panics: found?.PanicBuy, promotions: found?.Promotions }, { isList: true });
  const melon = items.map((one) => bindMarkets(one, map)).find((one) => one.productId === 1061);
  expect(melon).toMatchObject({ discountType: 3, salesPrice: 18.8, sourcePrice: 24, showStepper: true });

  const [first] = (await ask(PackedSaleService.getPackageSaleList, { status: 1000, storeId: user.fkId })).rows;
  const detail = await ask(PackedSaleService.getPackageDetail, { packageId: first.Id });
  const goodsIds = detail?.ProductList?.flatMap((one) => one.GoodsList?.map((goods) => goods.GoodsId) ?? []).join(',');
  await ask(PackedSaleService.addPackageToCart, { packageId: first.Id, packageNum: 2, buyerId: user.fkId, goodsIds });
  const { sources } = cart.parseList((await ask(CartService.load, user.fkId)).Sellers);
  const held = sources[0].data.find((rule) => rule.discountType === 5);
  expect(held).toMatchObject({ text: first.Name, multiple: 2, packagePrice: first.PackedSalePrice });
});

test('a group buy lets in who may take part, and says why others may not', async () => {
  const running = await ask(MarketActivityService.getMarketListPage, 1, 20, { flag: 1, groupStatus: 1 });
  const [group] = toMarketModels(1, running?.Data);
  const activity = { groupId: group.id, flag: 1, buyerId: user.fkId };
  const rows = (await ask(MarketActivityService.getGroupGoodsById, activity)) ?? [];
  const goods = { goodsId: Number(rows[0].Id), productId: group.productId, fkId: 8, translated: 1, salesPrice: 28 };
  const buy = (cartCount: number) => {
    const goodModels = [{ ...goods, cartCount }];
    return ask(ProductService.groupBuy, { fkId: 8, marketType: 1, groupId: group.id, userId: user.fkId, goodModels });
  };
  expect(await buy(2)).toMatchObject({ groupFlag: 1 });
  await expect(buy(999)).rejects.toThrow();
});

test('a finished order is commented once, and its product tells', async () => {
  const buyer = { buyerId: user.fkId };
  const { data: orders, count } = await ask(CommentService.getCommentOrderPage, 1, 20, buyer);
  const form = await ask(CommentService.getOrderComments, orders[0].OddNumber);
  const [item] = form.items;
  const items = form.items.map((one) => ({ ...one, commentContent: '日期新鲜 <好>', score: 1 }));
  const order = { ...form, orderId: form.id, isAnonymous: 0, items };
  await ask(CommentService.saveComment, order);
  await expect(ask(CommentService.saveComment, order)).rejects.toThrow('该订单已评价');
  expect((await ask(CommentService.getCommentOrderPage, 1, 20, buyer)).count).toBe(count - 1);
  const poor = { productId: item.productId, listType: 'Poor' as const };
  const { data } = await ask(CommentService.getCommentsFrontPage, 1, 1, poor);
  expect(data[0]).toMatchObject({ commentContent: '日期新鲜 <好>', author: '林溪便利店', commentScore: 1 });
});

test('every block of the decorated pages has something to show', async () => {
  for (const pageId of [0, 1]) {
    const widgets = await new Promise<PageWidget[]>((done) => loadWidgets(true, { pageId, userId: user.fkId }, done));
    const filled = widgets.filter((one) => !['Search', 'Title', 'Line'].includes(one.WidgetName ?? ''));
    const names = filled.map((one) => `${one.Keyword}|${one.WidgetName}`);
    const data: Record<string, Data[]> = (await ask(loadPageWidgets, names, { userId: user.fkId })) ?? {};
    expect(filled.filter((one) => !data[one.Keyword ?? '']?.length)).toEqual([]);
  }
  expect(await control('unknown')).toEqual([]);
});
