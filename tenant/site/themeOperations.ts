import { type Call, type Operations, refuse } from '../call.ts';
import { oftenBought, productRow } from '../goods/rows.ts';
import { type Product, seedGoods } from '../goods/seed.ts';
import { flashRow, groupRow, packageRow } from '../marketing/activityOperations.ts';
import { salePhase } from '../marketing/markets.ts';
import { fillDepots } from '../stock/stock.ts';
import { SITE } from './site.ts';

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

/** Where the posts of the wholesaler and the stores stand. */
const FEED = '/common/find';

const titled = (Title: string, MoreUrl = '/product/list.aspx') => ({
  Title,
  WidgetTitle: Title,
  IsShowTitle: 1,
  IsShowMore: 1,
  MoreUrl,
});

/** Decorated pages from top to bottom: the mall's home page and the page of a campaign. */
const pages: Record<number, { Title: string; widgets: unknown[] }> = {
  0: {
    Title: SITE.name,
    widgets: [
      widget('Search', 'search', 50, { More: '搜索商品、品牌、条码' }),
      widget('Carousel', 'banners', 110, { ExtParameter: { ShowTarget: 'true' } }),
      widget('Navigation', 'categories', 170, { CssName: 'arry-vertical nav-style-4' }),
      widget('Notice', 'notices', 40),
      widget('PanicBuy', 'panic', 240, { CssName: 'style-3', ...titled('限时特价') }),
      widget('PictureSet', 'feed', 130, {
        CssName: 'images-group-style5',
        Style: 'hasborder',
        ...titled('发现好货', FEED),
      }),
      widget('ProductsCart', 'often', 600, { CssName: 'show-1', ...titled('常购推荐') }),
      widget('Picture', 'milk', 110, { CssName: 'show-1' }),
      widget('Products', 'fresh', 500, { CssName: 'show-2', ...titled('新品上架') }),
    ],
  },
  1: {
    Title: '年货节',
    widgets: [
      widget('Picture', 'festival', 110, { CssName: 'show-1' }),
      widget('Title', 'together', 50, {
        CssName: 'headtitle-style11',
        Title: '一起买更便宜',
        Subtitle: '拼团与预售',
        Color: 'color:#C2301D;',
      }),
      widget('GroupBuy', 'groups', 360, { CssName: 'style-1', ...titled('拼团') }),
      widget('PreSale', 'presales', 300, { CssName: 'style-2', ...titled('预售') }),
      widget('Line', 'line', 1, { CssName: 'ui-isline-dashed', Color: 'border-color:#EBEDF0;' }),
      widget('PackedSale', 'packages', 320, { ...titled('优惠套餐') }),
      widget('PictureSet', 'shelves', 210, { CssName: 'images-group-style1', Style: 'hasborder', ...titled('逛货架') }),
      widget('Products', 'hot', 420, { CssName: 'show-3', ...titled('大家都在买') }),
      widget('Video', 'film', 230, { ...titled('仓库探访'), IsShowMore: 0 }),
      widget('Content', 'rules', 160),
    ],
  },
};

const banner = (place: number, Link: string) => ({ Src: `/images/banner-${place}.png`, Link });
const tagged = (call: Call, name: string) =>
  call.state.products.filter((one) => one.DisplayTags.some((tag) => tag.TagName === name));
const rows = (call: Call, products: Product[]) => products.map((one) => productRow(call, one));

const groups = (flag: number) => (call: Call) =>
  call.state.groups.filter((one) => one.Flag === flag).map((one) => groupRow(call.state, one));

const shelf = (call: Call, name: string) => {
  const found = call.state.categories.find((one) => one.CateName === name);
  return { Src: found?.CateImg, Link: `/product/list.aspx?cid=${found?.Id}` };
};

const data: Record<string, (call: Call) => unknown[]> = {
  banners: () => [
    banner(1, '/default.aspx?page=1'),
    banner(3, '/product/list.aspx?cid=2'),
    banner(4, '/product/list.aspx?cid=8'),
    banner(5, '/game/luckdraw?id=1'),
  ],
  categories: (call) =>
    call.state.categories
      .filter((one) => !one.ParentId)
      .map((one) => ({ Src: one.CateImg, Title: one.CateName, Link: `/product/list.aspx?cid=${one.Id}` })),
  notices: () => notices.map(({ Id, Title }) => ({ Id, Title })),
  panic: (call) =>
    call.state.flashSales
      .map((one) => flashRow(call.state, one))
      .filter((one) => one.PanicStatus === 1 && one.IsStart)
      .sort((a, b) => b.BuyQuantity / b.Quantity - a.BuyQuantity / a.Quantity)
      .slice(0, 3),
  /** What the store often buys, or what sells best. */
  often: (call) => {
    const own = oftenBought(call);
    return rows(call, (own.length ? own : tagged(call, '热销')).slice(0, 6));
  },
  milk: () => [banner(2, '/product/list.aspx?cid=4')],
  fresh: (call) => rows(call, tagged(call, '新品')),
  feed: () =>
    ['shelf-drinks', 'shelf-snacks', 'shelf-dairy'].map((name) => ({ Src: `/images/${name}.png`, Link: FEED })),

  festival: () => [banner(1, '/market/promotions.aspx')],
  groups: groups(1),
  presales: groups(2),
  packages: (call) =>
    call.state.packages.filter((one) => salePhase(one) === 2).map((one) => packageRow(call.state, one)),
  shelves: (call) => ['坚果', '啤酒', '常温奶'].map((name) => shelf(call, name)),
  hot: (call) => rows(call, tagged(call, '热销').slice(0, 6)),
  film: () => [{ VideoLink: '/clip.mp4', PicLink: '/images/depot.png', Title: '每日清晨六点，良渚总仓开始装车' }],
  rules: () => [{ Content: '<h3>活动说明</h3><p>活动期间订单满300元免运费，次日送达；除夕至初三停止送货。</p>' }],
};

const notices = [
  {
    Id: 1,
    Title: '春节期间除夕至初三停止送货，请提前备货',
    Content: '<p>除夕至初三仓库盘点，停止送货；初四起按下单顺序恢复。请各门店提前备足饮料、酒水与零食。</p>',
  },
  {
    Id: 2,
    Title: '每日16:00前下单，次日送达',
    Content: '<p>余杭、西湖、拱墅、滨江每日配送，其他区域隔日配送。</p>',
  },
];

const tab = (Link: string, Alias: string) => ({ IsSelected: 1, Link, Alias });

const packages = [
  { Id: 1, Name: '便利店通用版', Rendering: '/images/shelf-drinks.png', CategoryId: 1 },
  { Id: 2, Name: '生鲜果蔬版', Rendering: '/images/mandarins.png', CategoryId: 2 },
];

/** Only staff of the wholesaler set a mall up. */
const staff = (call: Call) => {
  if (call.caller.flag === 1) refuse('您没有此操作权限');
};

export const operations: Operations = {
  'theme.data.widgetsdata': (call) => pages[call.number('Id')]?.widgets ?? [],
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
  'theme.webpage.getwebpage': (call) => {
    const { Title } = pages[call.number('PageId')] ?? refuse('页面不存在');
    return { Title, Name: Title };
  },
  'cms.notice.detail': (call) => notices.filter((one) => one.Id === call.number('Id')),

  'theme.initial.hasinitialdata': (call) => ({ pCount: call.state.products.length }),
  'theme.template.tempcategory': () => [
    { Id: 1, Name: '便利店', Icon: '/images/shop-1.png' },
    { Id: 2, Name: '生鲜果蔬', Icon: '/images/shop-6.png' },
  ],
  'theme.template.packagelist': (call) => packages.filter((one) => one.CategoryId === call.number('CategoryId')),
  'theme.initial.importmalldata': (call) => {
    staff(call);
    const { products, categories, orders } = call.state;
    if (products.length) return -1;
    const trade = seedGoods();
    products.push(...trade.products);
    categories.push(...trade.categories);
    fillDepots(products, orders);
    return 1;
  },
  'theme.template.downpackage': (call) => {
    staff(call);
    return packages.some((one) => one.Id === call.number('RemoteId')) ? call.number('RemoteId') : 0;
  },
  'theme.initial.initpackage': (call) => {
    staff(call);
    return 1;
  },
};
