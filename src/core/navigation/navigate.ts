import { Platform } from 'react-native';
import { ApiConfig } from '../config/apiConfig';
import { user } from '../context/account';
import { flags } from '../context/flags';
import { dns } from '../context/site';
import { pushCommander } from '../events';
import { feedback } from '../feedback';
import { HttpUtils } from '../http/http';
import { now } from '../utils/clock';
import { type ArgsOf, type PageLink, type PageName, visitOf } from './pages';

export type Params = Record<string, unknown>;

export interface RouteState {
  index?: number;
  type?: string;
  routeNames?: string[];
  routes?: { key?: string; name?: string; params?: object; state?: RouteState }[];
}

/** The root navigation container, as far as the app uses it. */
export interface TopNavigator {
  navigate(route: string, params?: Params): void;
  push(route: string, params?: Params): void;
  goBack(): void;
  popToTop(): void;
  pop(count: number): void;
}

const tabs = new Set(
  'home category brand fastorder cart storemain discover workmoment customer main office clockin algorithm statistic rule'.split(
    ' ',
  ),
);

let navigator: TopNavigator | null = null;
let routeState: RouteState = {};
const depth = () => routeState.routes?.length ?? 0;

function lead(route: PageName, params?: Params): void {
  // A home with tabs that stands open is brought back as it is.
  const isAnew = ['Home', 'SupplierHome'].includes(route) && !routeState.routes?.some(({ name }) => name === route);
  const toStart =
    route === 'SupplierMain' || isAnew || (route === 'Login' && Number(params?.canBack) !== 1 && !params?.owner);
  if (depth() > 1 && NavigateHelper.currently() !== 'Login' && toStart) navigator?.popToTop();
  if (route === 'FastOrder') pushCommander('change_fast_order', params ?? {});
  NavigateRouter.routeNotice(route);
  navigator?.navigate(route, params);
}

export const NavigateHelper = {
  setTopLevelNavigator(top: TopNavigator): void {
    navigator = top;
  },

  /** Opens a page. Without parameters, an open one is brought back, and reads itself anew. */
  navigate: <R extends PageName>(route: R, ...[params]: ArgsOf<R>): void => lead(route, params as Params),
  /** As `navigate`, for a page and its parameters as a pair. */
  follow: ([route, params]: PageLink): void => lead(route, params as Params),

  /** Opens a further screen of the route, unless the same lies directly beneath: one steps back to it. */
  pushTo: <R extends PageName>(route: R, ...[params]: ArgsOf<R>): void => navigator?.push(route, params as Params),
  goBack: (): void => navigator?.goBack(),
  popToTop: (): void => navigator?.popToTop(),

  popToN(count: number): void {
    if (count <= 0) return;
    if (count > depth() || count === depth() - 1) navigator?.popToTop();
    else navigator?.pop(count);
  },

  /** The route beneath the one on top. */
  beneath: (): string => routeState.routes?.[depth() - 2]?.name ?? '',
  currently: (): string => NavigateRouter.parseRouteName(routeState) ?? '',
  /** The screen on top, told from others of its route, and from the other tabs of a home. */
  screen(): string {
    const { key = '', state } = routeState.routes?.[routeState.index ?? 0] ?? {};
    return `${key} ${state?.index ?? 0}`;
  },
};

/** Leads a guest to the login, and back to the page where he is. */
export const askLogin = (): void => NavigateHelper.navigate('Login', { canBack: true, role: 'store' });
/** Takes a step for which one has to be logged in; a guest is asked to first. */
export const withLogin = (step: () => void): void => (flags.isLogin ? step() : askLogin());

export interface PageVisit {
  pageKey: string;
  pageTitle: string;
  detailText: string;
  callback?: (ok: boolean) => void;
}

/** Reports a page visit to the statistics endpoint; nothing of it ever disturbs the user. */
export function visit(page: PageVisit): void {
  if (!page.pageTitle || !page.pageKey) return;
  const record = {
    appid: ApiConfig.appId,
    host: ApiConfig.domain,
    user: {
      proprietor: dns.proprietor || 0,
      proprietorId: dns.proprietorId || 0,
      fkFlag: dns.proprietor || 0,
      fkId: dns.proprietorId || 0,
      fkWay: dns.fkWay || 0,
      loginFKFlag: user.fkFlag || 0,
      loginFKId: user.fkId || 0,
      loginManagerId: user.managerId || 0,
    },
    terminal: Platform.OS === 'ios' ? 'IOS' : 'Android',
    terminalId: 2,
    pageTitle: page.pageTitle,
    pageKey: page.pageKey,
    detailText: page.detailText,
    viewTime: now(),
    version: ApiConfig.appVersion,
  };
  HttpUtils.post({
    url: `${ApiConfig.apiDomain}/visit.do`,
    data: record,
    isApi: false,
    type: 'json',
    success: (text) => {
      let ok = false;
      try {
        ok = (JSON.parse(text) as { status?: string }).status === 'ok';
      } catch (error) {
        if (flags.isDeveloper) feedback.error(`协同DAS失败:${(error as Error).message}`);
      }
      page.callback?.(ok);
    },
  });
}

export const NavigateRouter = {
  /** Follows every change of the navigation state. */
  parseNavigationStateChange(state: RouteState): void {
    const previous = NavigateRouter.parseRouteName(routeState);
    const current = NavigateRouter.parseRouteName(state);
    // Going back to the start and on to another page arrives as one change, which is no way back: its screen is new.
    const { index = 0, routes = [] } = state;
    const isBack = routes.length < depth() && routeState.routes?.[index]?.key === routes[index]?.key;
    routeState = state;
    if (isBack) return;
    NavigateRouter.parseChangeTab(state);
    if (current && current !== previous && current !== 'ProductDetail') NavigateRouter.postVisit(current);
  },

  parseChangeTab(state: RouteState): void {
    const inner = state.routes?.[state.index ?? 0]?.state;
    if (NavigateRouter.parseRouteName(state) !== 'Home' || inner?.type !== 'tab') return;
    const tab = inner.routeNames?.[inner.index ?? 0];
    if (tab) NavigateRouter.routeNotice(tab);
  },

  parseRouteName(state: RouteState): string | undefined {
    const route = state.routes?.[state.index ?? 0];
    return route && (route.name ?? '');
  },

  /** Tells a tab page that it is being shown. */
  routeNotice(route: string): void {
    const identity = route.toLowerCase();
    if (tabs.has(identity)) pushCommander('navigate_refresh', { identity });
  },

  postVisit(route: string, detailText = ''): void {
    const [pageKey, pageTitle] = visitOf(route) ?? [];
    if (pageKey && pageTitle) visit({ pageKey, pageTitle, detailText });
  },
};
