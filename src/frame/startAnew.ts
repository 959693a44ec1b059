import { user } from '@/core/context/account';
import { type PageLink, readLink } from '@/core/navigation/pages';
import { placeBefore, restartApp } from '@/platform/updates';
import type { PageProps } from './BasePage';

/** Restarts the app with its new version and opens the wanted page there, such as the cashier after an order. */
export function startAnewAt({ name, params }: NonNullable<PageProps['route']>): void {
  const { refresh: _, ...given } = { refresh: null, ...params };
  // A page that returns its result to another one is useless without that one.
  const isAlone = Object.values(given).every((value) => typeof value !== 'function');
  const { proprietorId, fkFlag, fkId, userName } = user;
  const owner = { proprietorId, fkFlag, fkId, userName };
  // Only parameters that can be written as JSON can be passed on.
  void restartApp(isAlone ? { name, owner, params: JSON.stringify(given) } : undefined);
}

/** The page that was wanted before the restart, if the same user is still logged in. */
export function wantedPage(): PageLink | null {
  const { name, owner, params } = (placeBefore() ?? {}) as { name?: string; owner?: object; params?: string };
  return owner && user.isSame(owner) ? readLink(name, JSON.parse(params ?? '{}')) : null;
}
