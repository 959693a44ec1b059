/**
 * The pages of the stack with the parameters that each takes. Every page folder declares its own in its `routes.ts`:
 * whoever opens a page and whoever builds it agree here.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the page folders
export interface Pages {}

/** Tabs of the store's home that are no pages of their own; they open by name like pages. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the home's folder
export interface Tabs {}

type Places = Pages & Tabs;
export type PageName = keyof Places;

/** What follows a page's name: nothing, parameters that may be left out, or parameters. */
export type Args<P> = undefined extends P ? [] : object extends P ? [params?: P] : [params: P];

/** A page and its parameters as a pair, for tables of links. */
export type PageLink = { [R in PageName]: [route: R, ...params: Args<Places[R]>] }[PageName];

/** The same pair by name, as menu entries have it. */
export type NamedLink = {
  [R in PageName]: undefined extends Places[R]
    ? { link: R; linkParameter?: undefined }
    : object extends Places[R]
      ? { link: R; linkParameter?: Places[R] }
      : { link: R; linkParameter: Places[R] };
}[PageName];

export type ArgsOf<R extends PageName> = Args<Places[R]>;

/** How visits of a page are reported, as the statistics endpoint knows it. */
export type Visit = readonly [key: string, title: string];

/** Names that report visits though they are no pages: tabs, and pages inside pages. */
const inner: Record<string, Visit> = {
  ProductCommentList: ['ProductCommentList', '商品评论列表'],
  PanicBuyDetail: ['PanicBuyDeail', '限时特价详情'],
  GroupList: ['GroupList', '拼团列表'],
  GroupDetail: ['GroupDetail', '拼团详情'],
  PresellList: ['PresellList', '预售列表'],
  PresellDeail: ['PresellDeail', '预售详情'],
  PackageSaleDeail: ['PackageSaleDeail', '套餐详情'],
  Collection: ['Collection', '收藏'],
  Commodity: ['Commodity', '常购'],
  LongOrder: ['LongOrder', '复购'],
  CameraOrder: ['TakeOrder', '拍照'],
  Cart: ['Cart', '购物车'],
  GroupConfirm: ['GroupConfirm', '拼团确认'],
  PresellConfirm: ['PresellConfirm', '预售确认'],
  StoreMain: ['Mine', '我的'],
  GroupOrderDetail: ['GroupOrderDetail', '我的拼团详情'],
  PresaleDetail: ['BookOrderDetail', '我的预售详情'],
};

let names = new Set<string>();
let visits: Record<string, Visit | undefined> = inner;

/** The pages stand above this layer and are made known when the stack is built. */
export function knowPages(pages: Record<string, { visit?: Visit }>): void {
  names = new Set([...Object.keys(pages), 'Cart', 'StoreMain', 'Category', 'Discover']);
  visits = { ...inner, ...Object.fromEntries(Object.entries(pages).map(([name, page]) => [name, page.visit])) };
}

export const visitOf = (name: string): Visit | undefined => visits[name];

/**
 * Reads where something outside the app (its host, a notification, a scanned code) wants to go; an unknown page leads
 * nowhere. Parameters from there are no more than named: their page reads each with care.
 */
export function readLink(route: unknown, params: unknown): PageLink | null {
  if (typeof route !== 'string' || !names.has(route)) return null;
  const given = params ?? {};
  if (typeof given !== 'object' || Array.isArray(given)) return null;
  return [route, { ...given }] as unknown as PageLink;
}
