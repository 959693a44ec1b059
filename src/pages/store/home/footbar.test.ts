import { expect, it } from 'vitest';
import { dns } from '@/core/context/site';
import { GlobalContext } from '@/core/GlobalContext';
import { initFootbar } from './footbar';

const tabOf = (Link: string) => initFootbar([{ IsSelected: 1, Link, Alias: '标签' }])[0];
const noBack = { showBack: false };

it.each([
  ['https://m.a.cn/Supplier', 'Home', 'Decorate', undefined],
  ['/supplier/product/categorys.aspx', 'Brand', 'Brand', { showTitleBar: false }],
  [
    '/supplier/product/category.aspx?CID=7',
    'Category',
    'ProductCategory',
    { ...noBack, categoryId: '7', supplierId: null, brandId: null },
  ],
  [
    'productlist?sm=%E8%8C%B6&cid=3',
    'ProductList',
    'ProductList',
    expect.objectContaining({ ...noBack, keyword: '茶', categoryId: '3', showCategory: true }),
  ],
  ['/market/supplier/presalelist.aspx', 'PreSaleList', 'MarketList', { ...noBack, groupType: 2, fkWay: 5 }],
  ['/supplier/product/product.aspx?pid=9&x=1', 'ProductDetail', 'ProductDetail', { ...noBack, productId: '9' }],
  [
    'wxa.redirect?appid=gh_1&wxauri=a/B&version=Preview',
    'MiniProgram',
    'TransferContainer',
    { userName: 'gh_1', pagePath: 'a/B', miniProgramType: 2 },
  ],
  ['https://a.cn/Page?Id=A', 'OtherUrl', 'TransferContainer', { ...noBack, url: 'https://a.cn/Page?Id=A' }],
])('the link %s makes the tab %s', (link, Keyword, component, params) => {
  dns.fkWay = 5;
  expect(tabOf(link)).toEqual({ Keyword, component, params, Name: '标签', IsSelected: true });
});

it('keeps tabs apart, skips what is switched off, and falls back to the usual ones', () => {
  const names = (links: Parameters<typeof initFootbar>[0]) => initFootbar(links).map(({ Keyword }) => Keyword);
  const on = (Link?: string) => ({ IsSelected: 1, Link });
  expect(names([on('home'), { IsSelected: 0, Link: 'cart' }, on(''), on('home')])).toEqual(['Home', 'Home3']);
  expect(GlobalContext.footbars.check('Cart')).toBe(false);
  expect(names([on()])).toEqual(['Home', 'Brand', 'FastOrder', 'Cart', 'StoreMain']);
  expect(GlobalContext.footbars.check('Cart')).toBe(true);
});
