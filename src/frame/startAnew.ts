import { user } from '@/core/context/account';
import { type PageLink, readLink } from '@/core/navigation/pages';
import { placeBefore, restartApp } from '@/platform/updates';
import type { PageProps } from './BasePage';

/** Starts the newer release, which leads to the page that was wanted: the cashier after an order. */
export function startAnewAt({ name, params }: NonNullable<PageProps['route']>): void {
  const { refresh: _, ...given } = { refresh: null, ...params };
  // A chooser is nothing without the page that it answers to.
  const isAlone = Object.values(given).every((value) => typeof value !== 'function');
  const { proprietorId, fkFlag, fkId, userName } = user;
  const owner = { proprietorId, fkFlag, fkId, userName };
  // What has no JSON text can't be handed on.
  void restartApp(isAlone ? { name, owner, params: JSON.stringify(given) } : undefined);
}

/** The page that was wanted at the start before, if the same person is here. */
export function wantedPage(): PageLink | null {
  const { name, owner, params } = (placeBefore() ?? {}) as { name?: string; owner?: object; params?: string };
  return owner && user.isSame(owner) ? readLink(name, JSON.parse(params ?? '{}')) : null;
}
