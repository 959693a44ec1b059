import { type Done, IN_DOUBT_TEXT, NO_REPLY } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { feedback } from '@/core/feedback';
import { GlobalContext } from '@/core/GlobalContext';
import { callList, callOptional, callReply } from '@/core/http/http';
import { NavigateHelper, type Params, withLogin } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { ValidationRules } from '@/core/utils/validation';
import { type MiniProgram, WeChat } from '@/platform/wechat';
import { managerToken, partyFields } from '@/services/identity';

/** A value of a link's query, decoded but for signs that mean something in an address; names ignore letter case. */
export function getQueryString(name: string, query: string): string | null {
  const start = `${name.toLowerCase()}=`;
  const pair = query.split('&').find((one) => one.toLowerCase().startsWith(start));
  if (pair === undefined) return null;
  const value = pair.slice(start.length);
  try {
    return decodeURI(value);
  } catch {
    return value;
  }
}

/** Where a link of the mall's web site leads. */
interface Road {
  /** Parts of the link, in lower case. */
  has: string[];
  /** Whether visitors are sent to the login page instead. Left out: if the mall shows them nothing. */
  login?: boolean;
  go: (query: string) => void;
}

const isTab = (keyword: string) => GlobalContext.footbars.check(keyword);
const to =
  (...link: PageLink) =>
  () =>
    NavigateHelper.follow(link);
const fastOrder = (tabIndex: number) => () =>
  NavigateHelper.navigate('FastOrder', { showTitleBar: !isTab('FastOrder'), tabIndex });
const marketList = (groupType: number) => () => NavigateHelper.navigate('MarketList', { groupType, fkWay: dns.fkWay });

const DETAIL = { pid: 'productId', sid: 'sellerId', discountid: 'discountId', discounttype: 'discountType' };
const VERSIONS = ['release', 'debug', 'preview'];

/** What the query of a link names for the page that it leads to. */
export const linkParams = {
  category: (query: string): Params => ({
    categoryId: getQueryString('cid', query),
    supplierId: getQueryString('sid', query),
    brandId: getQueryString('bid', query),
  }),

  list: (query: string): Params => ({
    ...linkParams.category(query),
    keyword: getQueryString('keyword', query) || getQueryString('sm', query),
    ruleId: getQueryString('promid', query),
    tagId: getQueryString('tagid', query),
    showCategory: Number(getQueryString('cid', query)) > 0,
  }),

  detail(query: string): Params {
    const pairs = query.split('&').map((pair) => pair.split('='));
    const params = pairs.flatMap(([name, value]) => {
      const key = Object.entries(DETAIL).find(([short]) => short === name.toLowerCase())?.[1];
      return key && value !== undefined ? [[key, value]] : [];
    });
    return Object.fromEntries(params);
  },

  miniProgram: (query: string): MiniProgram => ({
    userName: getQueryString('appid', query) ?? '',
    pagePath: getQueryString('wxauri', query) ?? '',
    miniProgramType: Math.max(0, VERSIONS.indexOf(getQueryString('version', query)?.toLowerCase() ?? '')),
  }),
};

const openCategory = (query: string): void =>
  NavigateHelper.navigate(isTab('Category') ? 'Category' : 'ProductCategory', {
    ...linkParams.category(query),
    showBack: !isTab('Category'),
  });

function openPage(page: string): void {
  NavigateHelper.pushTo('CustomPage', { pageId: Number.parseInt(page, 10) || 0 });
}

function openHome(query: string): void {
  const page = getQueryString('page', query);
  if (page) openPage(page);
  else NavigateHelper.navigate('Home');
}

function openFeed(): void {
  if (isTab('Discover')) NavigateHelper.navigate('Discover', { showTitleBar: false });
  else NavigateHelper.navigate('InteractionMain', { showTitleBar: true });
}

/** The first road whose text a link contains is taken, so the order counts. */
const roads: Road[] = [
  {
    has: ['categorys.aspx', '#/supplier/product/category'],
    go: () => NavigateHelper.navigate('Brand', { showTitleBar: !isTab('Brand') }),
  },
  { has: ['category.aspx', 'quick.aspx', 'supplier/product/category'], go: openCategory },
  {
    has: ['product/list.aspx', 'supplier/product/list'],
    go: (query) => NavigateHelper.pushTo('ProductList', linkParams.list(query)),
  },
  {
    has: ['product.aspx', 'supplier/product/detail'],
    go: (query) => NavigateHelper.pushTo('ProductDetail', linkParams.detail(query)),
  },
  { has: ['default.aspx'], go: openHome },
  { has: ['register.aspx', 'register/store'], login: false, go: to('Register', { role: 'store' }) },
  { has: ['oftenbuylist.aspx', 'supplier/product/quick-order'], go: fastOrder(0) },
  { has: ['favorite.aspx'], login: true, go: fastOrder(1) },
  { has: ['oftenbuy.aspx'], login: true, go: fastOrder(2) },
  { has: ['againbuy.aspx'], login: true, go: fastOrder(3) },
  { has: ['/common/find'], go: openFeed },
  { has: ['grouplist.aspx', 'supplier/fight-groups'], login: true, go: marketList(1) },
  { has: ['presalelist.aspx', 'supplier/presale'], login: true, go: marketList(2) },
  { has: ['panicbuylist.aspx', 'supplier/sp-price'], login: true, go: to('PanicBuy') },
  {
    has: ['couponsdetails.aspx', 'coupon/detail'],
    login: true,
    go: (query) => NavigateHelper.navigate('CouponDetail', { couponId: getQueryString('couponsid', query) }),
  },
  { has: ['coupons.aspx', 'supplier/coupon'], login: true, go: to('CouponList') },
  { has: ['/package', 'packed/list'], login: true, go: to('PackageSaleList') },
  { has: ['promotions', 'common/promotion'], login: true, go: to('Promotions') },
  { has: ['recharge.aspx', 'store/deposit'], login: true, go: to('Recharge') },
  { has: ['infolist', 'common/msg'], login: true, go: to('MessageList') },
  { has: ['/cart.aspx', 'trade/cart'], go: to('Cart') },
  { has: ['/main.aspx', 'store/buyer'], go: to('StoreMain') },
  { has: ['/integral.aspx', 'store/integral'], go: to('Integral') },
  {
    has: ['game/detail.aspx', 'game/luckdraw'],
    go: (query) => NavigateHelper.navigate('LuckDraw', { id: /id\s*=\s*(\d*)/i.exec(query)?.[1] ?? 0 }),
  },
];

/** Takes a step into the mall. If it needs a login, a visitor is led to that instead. */
function enter(step: () => void, login = flags.mustLogin): false {
  if (login) withLogin(step);
  else step();
  return false;
}

/** Opens the app's own page for a link; true when there is none, and a web view may load it. */
function linkUrl(text?: string | null): boolean {
  if (!text) return true;
  const query = text.split('?')[1] ?? '';
  // The newer address of the mall's start page ends in its role.
  const lower = text.toLowerCase().replace(/(^|\/)supplier$/, '$1default.aspx');
  const road = roads.find(({ has }) => has.some((part) => lower.includes(part)));
  if (road) return enter(() => road.go(query), road.login);
  if (lower.startsWith('wxa.redirect')) {
    void launchWXMiniProgram(linkParams.miniProgram(query));
    return false;
  }
  const page = getQueryString('pageid', query);
  return page ? enter(() => openPage(page)) : true;
}

/** Follows a link: to the app's own page, or to the web view for other web addresses. */
function linkTo(link?: string | null): void {
  if (linkUrl(link) && link && ValidationRules.url.pattern.test(link)) {
    NavigateHelper.pushTo('TransferContainer', { url: link });
  }
}

const NO_WECHAT = '唤醒微信失败！疑似环境问题，请联系管理员处理！';

/** Opens a mini program; `returned` runs when WeChat reports back. */
async function launchWXMiniProgram(program: MiniProgram, returned?: () => void): Promise<void> {
  try {
    await WeChat.registerApp(ApiConfig.wxAppId, ApiConfig.universalLink);
    if (!(await WeChat.isWXAppInstalled())) return feedback.error(NO_WECHAT, 2);
    if (!(await WeChat.launchMiniProgram(program))) return;
  } catch {
    return feedback.error(NO_WECHAT, 2);
  }
  returned?.();
}

export interface Notice {
  Title?: string;
  /** Rich text. */
  Content?: string;
}

/** A notice of the mall; nothing when it is gone. */
const getNotice = (id: number, done: Done<Notice | null>): void => callOptional('cms.notice.detail', { Id: id }, done);

/** What a new mall is built from. */
export interface Template {
  /** The trade. */
  categoryId: number;
  /** The chosen package and its name. */
  remoteId?: number;
  name?: string;
}

export interface TemplateCategory {
  Id: number;
  Name: string;
  Icon?: string;
}

export interface TemplatePackage {
  Id: number;
  Name: string;
  Rendering?: string;
}

/** State 1: a step runs or has ended, 200: all is done, -1: it failed and stops. */
export type Progress = (report: { state: 1 | 200 | -1; msg: string }) => void;

const ownFields = () => ({ ...partyFields(), Token: managerToken() });
const themeFields = () => ({ ...ownFields(), FKWay: dns.fkWay });
const KIND = { TemplateType: 2, SiteType: 1 };

/**
 * Each step answers with a number: above 0 is success. A step without an answer may still be running. It can be started
 * again: the server skips what is there already.
 */
const step = (api: string, fields: object, progress: Progress, done: (result: number, ok: boolean) => void) =>
  callReply(api, { ...themeFields(), ...fields }, ({ Success, Content, Code }) =>
    Code === NO_REPLY ? progress({ state: -1, msg: IN_DOUBT_TEXT }) : done(Number(Content) || 0, Success),
  );

function initThemePackage(templateId: number, progress: Progress): void {
  progress({ state: 1, msg: '模板包导入执行中，请耐心等待 ...' });
  step('theme.initial.initpackage', { TemplateId: templateId }, progress, (result, ok) =>
    progress(ok && result > 0 ? { state: 200, msg: '模板包初始化完成' } : { state: -1, msg: '模板包初始化失败' }),
  );
}

function downloadThemePackage(template: Template, progress: Progress): void {
  progress({ state: 1, msg: '正在下载模板包，请稍候 ...' });
  const { remoteId: RemoteId = 0, categoryId: CategoryId, name: Name = '' } = template;
  step('theme.template.downpackage', { RemoteId, CategoryId, Name, ...KIND, IsInit: 1 }, progress, (templateId, ok) => {
    if (!ok || templateId <= 0) return progress({ state: -1, msg: '模板包下载失败，请联系管理员！' });
    progress({ state: 1, msg: '模板包下载完成，准备执行数据导入...' });
    initThemePackage(templateId, progress);
  });
}

/** Fills a new mall: goods first, then the look of its pages. */
function initProductsData(template: Template, progress: Progress): void {
  progress({ state: 1, msg: '初始商品数据导入执行中，请耐心等待 ...' });
  // A mall that has goods already may be told as a refusal; the number decides.
  step('theme.initial.importmalldata', { CategoryId: template.categoryId }, progress, (result) => {
    if (result <= 0 && result !== -1) return progress({ state: -1, msg: '商品数据初始化失败，请联系管理员！' });
    progress({ state: 1, msg: result > 0 ? '商品初始化已完成' : '商品已存在数据，无需初始化！' });
    downloadThemePackage(template, progress);
  });
}

/** The links of decorated pages, adverts and web pages, the mall's notices, and the first set-up of a mall. */
export const DecorateService = {
  linkUrl,
  linkTo,
  launchWXMiniProgram,
  getNotice,

  /** Whether the mall has goods already. */
  hasInitialData: (done: Done<boolean>): void =>
    callOptional<{ pCount?: number }>('theme.initial.hasinitialdata', ownFields(), (ok, answer) =>
      ok ? done(true, Number(answer?.pCount) > 0) : done(false, answer),
    ),

  loadTempCategory: (done: Done<TemplateCategory[]>): void =>
    callList('theme.template.tempcategory', themeFields(), done),

  loadTempList: (categoryId: number, done: Done<TemplatePackage[]>): void =>
    callList('theme.template.packagelist', { ...themeFields(), IsInit: true, CategoryId: categoryId, ...KIND }, done),

  initProductsData,
};
