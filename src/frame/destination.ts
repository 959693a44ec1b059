import { GlobalContext } from '@/core/GlobalContext';
import type { Params, RouteState } from '@/core/navigation/navigate';
import { compare } from '@/core/utils/records';

/** Names that open a tab of the store's home page. Three of them are also pages of their own. */
const tabs = new Set(['Home', 'Brand', 'Category', 'FastOrder', 'Cart', 'StoreMain', 'Discover']);
const onlyTabs = new Set(['Category', 'Cart', 'StoreMain', 'Discover']);

/** The page of the stack, and the tab in it, that a route's name leads to. */
export function destination({ routes = [], index = 0 }: RouteState, name: string, params?: Params) {
  const isOpen = routes.some((route) => route.name === 'Home');
  // After a login the user goes back to the page where he was asked to log in.
  const isBack = name === 'Home' && routes[index]?.name === 'Login';
  const { sources, check } = GlobalContext.footbars;
  // The home page has not been loaded yet, so its tabs are not known. Staff have another one.
  const isUnknown = !sources.length && (isOpen || !GlobalContext.user.isStaff());
  const isTab = isUnknown ? onlyTabs.has(name) : tabs.has(name) && check(name) && (isOpen || onlyTabs.has(name));
  return isTab && !isBack ? { name: 'Home', params: { screen: name, params } } : { name, params };
}

/** Whether a page was opened with these parameters. Functions among them are not compared. */
const answers = (name: string, open: Params, asked: Params): boolean =>
  name === 'Login' ||
  Object.entries(asked).every(([name, value]) => typeof value === 'function' || compare(open[name], value));

/**
 * The step that leads to a page. Pages read their parameters once: with parameters a page opens on a screen of its own,
 * unless the same is in front already. Without any, as at the end of a task, an open one is brought back. There is one
 * home, and never a login above another.
 */
export function wayTo(state: RouteState, route: string, given?: Params) {
  const { name, params } = destination(state, route, given);
  const top = state.routes?.[state.index ?? 0];
  const isNew = params && Object.keys(params).length > 0 && name !== 'Home';
  return isNew && !(top?.name === name && answers(name, { ...top.params }, params))
    ? { type: 'PUSH', payload: { name, params } }
    : { type: 'NAVIGATE', payload: { name, params, pop: true, merge: true } };
}

/**
 * The step to a further screen of a route. Where the same lies directly beneath, as the list from which a product was
 * opened, it leads back to that one, as it was left.
 */
export function wayOn({ routes = [], index = 0 }: RouteState, name: string, params?: Params) {
  const below = routes[index - 1];
  return below?.name === name && compare({ ...below.params }, { ...params })
    ? { type: 'POP', payload: { count: 1 } }
    : { type: 'PUSH', payload: { name, params } };
}
