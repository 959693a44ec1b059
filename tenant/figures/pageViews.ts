import { ago, stamp } from '../dates.ts';
import { groupBy } from '../ledger.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

/** A look at a page of the mall, as the app reports it. */
export interface PageView {
  StoreId: number;
  pageKey: string;
  pageTitle: string;
  /** The product, on the page of one. */
  detailText: string;
  terminalId: number;
  viewTime: string;
}

export const PRODUCT = 'ProductDetail';

const PAGES = [
  ['Home', '首页'],
  ['ProductList', '商品列表'],
  [PRODUCT, '商品详情'],
  ['Cart', '购物车'],
  ['BuyOrders', '采购订单列表'],
  [PRODUCT, '商品详情'],
  ['OrderConfirm', '订单确认'],
] as const;

const TERMINALS = [2, 2, 3, 2, 1];

/** Newest first. Whoever orders has looked around before; between orders most stores come by every few days. */
export const pageViews = records(({ stores, orders, products }): PageView[] => {
  const shopped = orders.filter((one) => one.SourceName === '手机端' && one.Status !== -2);
  const placed = groupBy(shopped, (one) => one.StoreId);
  const openings = stores
    .filter((store) => store.Passed === 1 && store.Status === 1)
    .flatMap(({ Id }) => {
      const since = Id % 5 ? Id % 4 : 8 + (Id % 17);
      const times = Array.from({ length: 8 }, (_, at) => ago(since + at * (2 + (Id % 4)), `${10 + (Id % 9)}:12:08`));
      const ordered = placed.get(Id)?.slice(0, 12) ?? [];
      return [...new Set([...times, ...ordered.map((one) => one.AddTime)])].map((time) => ({ Id, time }));
    });
  return openings
    .flatMap(({ Id, time }, at) => {
      const end = Date.parse(time.replace(' ', 'T'));
      return PAGES.slice(0, 2 + ((Id + at) % (PAGES.length - 1))).map(([pageKey, pageTitle], i, all) => ({
        StoreId: Id,
        pageKey,
        pageTitle,
        terminalId: TERMINALS[Id % TERMINALS.length] ?? 2,
        detailText: pageKey === PRODUCT ? (products[(Id * 3 + at + i) % products.length]?.ProductName ?? '') : '',
        viewTime: stamp(new Date(end - (all.length - i) * 40_000)),
      }));
    })
    .sort((a, b) => b.viewTime.localeCompare(a.viewTime));
});

/** When each store last opened the mall: its last login. */
export function lastOpenings(of: { state: State }): Map<number, string> {
  const last = new Map<number, string>();
  for (const { StoreId, viewTime } of pageViews(of)) if (!last.has(StoreId)) last.set(StoreId, viewTime);
  return last;
}

/** Notes what the app reports of a visit; only those of stores are counted. */
export function noteView(state: State, fields: Record<string, string>): void {
  const who = JSON.parse(fields.user ?? '{}') as { loginFKFlag?: number; loginFKId?: number };
  if (who.loginFKFlag !== 1 || !who.loginFKId) return;
  const { pageKey = '', pageTitle = '', detailText = '', terminalId } = fields;
  const view = { StoreId: who.loginFKId, pageKey, pageTitle, detailText, terminalId: Number(terminalId) || 2 };
  pageViews({ state }).unshift({ ...view, viewTime: stamp(new Date()) });
}
