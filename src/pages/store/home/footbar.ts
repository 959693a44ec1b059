import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import { type FootbarItem, GlobalContext } from '@/core/GlobalContext';
import type { Params } from '@/core/navigation/navigate';
import type { FootbarLink } from '@/core/site/loaders';
import { linkParams } from '@/services/site/decorate';

export interface FootbarTab extends FootbarItem {
  /** The tab's route, under which other pages reach it; unique. */
  Keyword: string;
  /** Its label. */
  Name: string;
  IsSelected: true;
  /** A page of `tabs.ts`. */
  component: string;
  params?: Params;
}

interface Rule {
  keyword: string;
  /** The page, where it is not named like the tab. */
  component?: string;
  /** The whole path of a link. */
  is?: string[];
  /** A part of it. */
  has?: string[];
  params?: (query: string) => Params;
}

const noTitle = () => ({ showTitleBar: false });
const noBack = () => ({ showBack: false });
const marketOf = (groupType: number) => () => ({ showBack: false, groupType, fkWay: dns.fkWay });
const fastOrder = (tabIndex: number) => () => ({ tabIndex });

/** The first rule that fits a link is taken. */
const rules: Rule[] = [
  { keyword: 'Home', component: 'Decorate', is: ['home'], has: ['default.aspx'] },
  { keyword: 'Brand', is: ['newcategory'], has: ['/supplier/product/categorys.aspx'], params: noTitle },
  {
    keyword: 'Category',
    component: 'ProductCategory',
    is: ['category'],
    has: ['/supplier/product/category.aspx', '/supplier/product/quick.aspx'],
    params: (query) => ({ showBack: false, ...linkParams.category(query) }),
  },
  {
    keyword: 'ProductList',
    is: ['productlist'],
    has: ['/supplier/product/list.aspx'],
    params: (query) => ({ showBack: false, ...linkParams.list(query) }),
  },
  { keyword: 'FastOrder', is: ['fastorder'], has: ['/supplier/trade/oftenbuylist.aspx'], params: noTitle },
  { keyword: 'Discover', component: 'InteractionMain', is: ['discover'], has: ['/common/find'], params: noTitle },
  { keyword: 'Cart', component: 'BuyCart', is: ['cart'], has: ['/cart.aspx'] },
  { keyword: 'StoreMain', is: ['storecenter'], has: ['/webstore/main.aspx'] },
  { keyword: 'PanicBuy', has: ['/market/supplier/panicbuylist.aspx'], params: noBack },
  { keyword: 'GroupList', component: 'MarketList', has: ['/market/supplier/grouplist.aspx'], params: marketOf(1) },
  { keyword: 'PreSaleList', component: 'MarketList', has: ['/market/supplier/presalelist.aspx'], params: marketOf(2) },
  { keyword: 'CouponList', has: ['/market/supplier/coupons.aspx'], params: noBack },
  { keyword: 'Promotions', has: ['/market/supplier/promotions.aspx'], params: noBack },
  { keyword: 'PackageSaleList', has: ['/packed/list'], params: noBack },
  { keyword: 'MessageList', has: ['/info/infolist.aspx'], params: noBack },
  { keyword: 'FavoriteList', component: 'FastOrder', has: ['/supplier/product/favorite.aspx'], params: fastOrder(1) },
  { keyword: 'OftenBuyList', component: 'FastOrder', has: ['/supplier/product/oftenbuy.aspx'], params: fastOrder(2) },
  { keyword: 'AgainBuyList', component: 'FastOrder', has: ['/supplier/product/againbuy.aspx'], params: fastOrder(3) },
  {
    keyword: 'ProductDetail',
    has: ['/supplier/product/product.aspx'],
    params: (query) => ({ showBack: false, ...linkParams.detail(query) }),
  },
];

const fits = (path: string) => (rule: Rule) =>
  rule.is?.includes(path) ||
  rule.has?.some((part) => path.includes(part)) ||
  (rule.keyword === 'Home' && path.split('/').at(-1) === 'supplier');

function toTab(link: string, Name: string): FootbarTab {
  const [address, query = ''] = link.split('?');
  const path = address.toLowerCase();
  const tab = { Name, IsSelected: true } as const;
  const rule = rules.find(fits(path));
  if (rule) {
    const { keyword, component = keyword, params } = rule;
    return { ...tab, Keyword: keyword, component, params: params?.(query) };
  }
  const component = 'TransferContainer';
  return path.startsWith('wxa.redirect')
    ? { ...tab, Keyword: 'MiniProgram', component, params: { ...linkParams.miniProgram(query) } }
    : { ...tab, Keyword: 'OtherUrl', component, params: { showBack: false, url: link } };
}

/** What a site without tabs of its own shows. */
const usual = (): FootbarTab[] => [
  toTab('home', '首页'),
  toTab('newcategory', '分类'),
  toTab('fastorder', '快速下单'),
  toTab('cart', wholesale.coreConfig.CartName || '购物车'),
  toTab('storecenter', '我的'),
];

/** The tabs that the site has set up; links elsewhere in the app ask which there are. */
export function initFootbar(links: readonly FootbarLink[]): FootbarTab[] {
  const tabs: FootbarTab[] = [];
  links.forEach(({ IsSelected, Link, Alias }, place) => {
    if (Number(IsSelected) !== 1 || !Link || typeof Link !== 'string') return;
    const tab = toTab(Link, Alias ?? '');
    const isTaken = tabs.some(({ Keyword }) => Keyword === tab.Keyword);
    tabs.push(isTaken ? { ...tab, Keyword: `${tab.Keyword}${place}` } : tab);
  });
  GlobalContext.footbars.sources = tabs.length ? tabs : usual();
  return GlobalContext.footbars.sources as FootbarTab[];
}
