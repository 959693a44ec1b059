import { GlobalContext } from '@/core/GlobalContext';
import type { Params, RouteState } from '@/core/navigation/navigate';

/** Names under which pages ask for a tab of the store's home; three of them are pages of their own too. */
const tabs = new Set(['Home', 'Brand', 'Category', 'FastOrder', 'Cart', 'StoreMain', 'Discover']);
const onlyTabs = new Set(['Category', 'Cart', 'StoreMain', 'Discover']);

/** The page of the stack, and the tab in it, that a route's name leads to. */
export function destination({ routes = [], index = 0 }: RouteState, name: string, params?: Params) {
  const isOpen = routes.some((route) => route.name === 'Home');
  // Who has logged in goes on where the login page came up.
  const isBack = name === 'Home' && routes[index]?.name === 'Login';
  const isTab = tabs.has(name) && GlobalContext.footbars.check(name) && (isOpen || onlyTabs.has(name));
  return isTab && !isBack ? { name: 'Home', params: { screen: name, params } } : { name, params };
}
