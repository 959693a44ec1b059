import type { Done } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';

interface ServerPage<T> {
  count?: number;
  data?: T[] | null;
}

/** Hands a page of server records on in the form that paged lists take. */
export const paged =
  <T>(done: Done<ListPage<T>>): Done<ServerPage<T> | null> =>
  (ok, page) =>
    ok ? done(true, { rows: page?.data ?? [], total: Number(page?.count) || 0 }) : done(false, page);

/** The page that is asked for: the first one of twenty rows unless the query says otherwise. */
export const whichPage = ({ pageIndex, pageSize }: { pageIndex?: number; pageSize?: number }) => ({
  PageIndex: pageIndex || 1,
  PageSize: pageSize || 20,
});
