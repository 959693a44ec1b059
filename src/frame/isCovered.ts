import type { NavigationState } from '@react-navigation/native';

/** Whether another page of the same stack or home page stands on top. */
export function isCovered({ key }: { key: string }, navigation: { getState: () => NavigationState }): boolean {
  const { routes, index } = navigation.getState();
  return routes[index]?.key !== key;
}
