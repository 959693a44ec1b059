import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { StorageUtils } from '@/core/storage/storage';
import type { Link, Widget } from './widget';

const WEEK = 7 * 86_400_000;

export type WidgetData = Record<string, Link[]>;

/** A page as it was last shown: its parts, and the data of those on the first screens. */
export interface LastPage {
  widgets: Widget[];
  datas: WidgetData;
}

const keyOf = (pageId: number) => `decorate_last_page_${pageId}`;

/** Prices and offers are those of one buyer. */
const owner = () => `${dns.getKey()}_${user.fkFlag}_${user.fkId}`;

/** The parts of that page, as `decorate` makes them of what is kept; none where another release has kept it. */
export function readLastPage(pageId: number, decorate: (page: LastPage) => Widget[]): Widget[] {
  const kept = StorageUtils.getItem(keyOf(pageId)) as (LastPage & { owner: string }) | null;
  try {
    return kept?.owner === owner() ? decorate(kept) : [];
  } catch {
    StorageUtils.remove(keyOf(pageId));
    return [];
  }
}

export const keepLastPage = (pageId: number, page: LastPage): void =>
  StorageUtils.setItem(keyOf(pageId), { ...page, owner: owner() }, WEEK);
