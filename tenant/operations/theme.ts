import type { Call, Operations } from '../call.ts';
import { day } from '../dates.ts';
import { productRow } from '../rows.ts';
import { SITE } from '../state.ts';

const widget = (WidgetName: string, Keyword: string, WidgetHeight: number, rest: object = {}) => ({
  WidgetName,
  Keyword,
  WidgetHeight,
  CssName: '',
  Style: '',
  Title: '',
  WidgetTitle: '',
  Subtitle: '',
  IsShowTitle: 0,
  IsShowMore: 0,
  MoreUrl: '',
  More: '',
  Color: '',
  BGColor: '',
  Height: 0,
  ...rest,
});

const titled = (Title: string, MoreUrl = '/supplier/product/list.aspx') => ({
  Title,
  WidgetTitle: Title,
  IsShowTitle: 1,
  IsShowMore: 1,
  MoreUrl,
});

/** The mall's home page, from top to bottom. */
const home = [
  widget('Search', 'search', 50, { More: '搜索商品、品牌、条码' }),
  widget('Carousel', 'banners', 110, { ExtParameter: { ShowTarget: 'true' } }),
  widget('Navigation', 'categories', 170, { CssName: 'arry-vertical nav-style-4' }),
  widget('Notice', 'notices', 40),
  widget('PanicBuy', 'panic', 240, { CssName: 'style-3', ...titled('限时特价') }),
  widget('ProductsCart', 'often', 600, { CssName: 'show-1', ...titled('常购推荐') }),
  widget('Picture', 'milk', 110, { CssName: 'show-1' }),
  widget('Products', 'fresh', 500, { CssName: 'show-2', ...titled('新品上架') }),
];

const banner = (place: number, Link: string) => ({ Src: `/images/banner-${place}.png`, Link });
const tagged = (call: Call, name: string) =>
  call.state.products.filter((one) => one.DisplayTags.some((tag) => tag.TagName === name));

const data: Record<string, (call: Call) => unknown[]> = {
  banners: () => [
    banner(1, '/market/supplier/promotions.aspx'),
    banner(3, '/supplier/product/list.aspx?cid=2'),
    banner(4, '/supplier/product/list.aspx?cid=8'),
  ],
  categories: (call) =>
    call.state.categories
      .filter((one) => !one.ParentId)
      .map((one) => ({ Src: one.CateImg, Title: one.CateName, Link: `/supplier/product/list.aspx?cid=${one.Id}` })),
  notices: () => [
    { Id: 1, Title: '春节期间除夕至初三停止送货，请提前备货' },
    { Id: 2, Title: '每日16:00前下单，次日送达' },
  ],
  panic: (call) =>
    tagged(call, '特价')
      .slice(0, 6)
      .map((product, at) => ({
        Id: at + 1,
        FKId: SITE.ProprietorId,
        ProductId: product.ProductId,
        ProductName: product.ProductName,
        ImgSrc: product.DefaultPic,
        Price: product.SalesPrice,
        CostPrice: product.Price,
        StartTime: day(-1, '00:00:00'),
        EndTime: day(1, '23:59:59'),
        IsStart: 1,
        PanicStatus: 1,
        Quantity: 100,
        BuyQuantity: [62, 35, 88, 12, 47, 5][at] ?? 0,
        Unit: product.AuxUnit,
      })),
  often: (call) => tagged(call, '满减').map((product) => productRow(call, product)),
  milk: () => [banner(2, '/supplier/product/list.aspx?cid=4')],
  fresh: (call) => tagged(call, '新品').map((product) => productRow(call, product)),
};

const tab = (Link: string, Alias: string) => ({ IsSelected: 1, Link, Alias });

export const operations: Operations = {
  'theme.data.widgetsdata': () => home,
  'theme.data.getpagewidgetdbdata': (call) => {
    const wanted = call.list('Widgets').map((entry) => entry.split('|')[0] ?? '');
    return Object.fromEntries(wanted.map((keyword) => [keyword, data[keyword]?.(call) ?? []]));
  },
  'theme.data.gettabbarwidgetdata': () => [
    tab('home', '首页'),
    tab('newcategory', '分类'),
    tab('fastorder', '快速下单'),
    tab('cart', '购物车'),
    tab('storecenter', '我的'),
  ],
  'theme.webpage.getwebpage': () => ({ Title: '年货节', Name: '年货节' }),
};
