import { type Done, reading } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';
import { forThisLogin } from '@/core/flow/thisLogin';

export interface Paging {
  pageIndex?: number;
  pageSize?: number;
}

/** The page that is asked for: the first one of twenty rows unless the query says otherwise. */
export const whichPage = ({ pageIndex, pageSize }: Paging) => ({
  PageIndex: pageIndex || 1,
  PageSize: pageSize || 20,
});

/**
 * All rows, page by page: some servers give twenty at most, however many are asked for. What is written by them would be
 * written in the name of whoever has logged in meanwhile: he gets none.
 */
export function everyRow<T>(
  load: (paging: Required<Paging>, done: Done<ListPage<T>>) => void,
  done: Done<ListPage<T>>,
): void {
  const rows: T[] = [];
  const end = forThisLogin(done);
  const ask = (pageIndex: number, pageSize: number): void =>
    load({ pageIndex, pageSize }, (ok, page) => {
      if (!ok) return end(false, page);
      rows.push(...page.rows);
      const { length } = page.rows;
      if (!length || rows.length >= (page.total ?? 0)) return end(true, { rows, total: rows.length });
      ask(pageIndex + 1, pageIndex === 1 ? length : pageSize);
    });
  ask(1, 1000);
}

/** As `reading`, for each row of a page. */
export const readingRows = <A, B>(read: (row: A) => B, done: Done<ListPage<B>>): Done<ListPage<A>> =>
  reading((page) => ({ ...page, rows: page.rows.map((row) => read(row)) }), done);

/** The first row, where an operation answers with a list of one. */
export const firstRow = <T>(done: Done<T | undefined>): Done<T[]> => reading((rows) => rows[0], done);

/** Figures: an operation that has nothing to count may answer with nothing. */
export const figuresOf = <T extends object>(done: Done<Partial<T>>): Done<T | null> =>
  reading((figures) => figures ?? {}, done);

/** The fields that say something: without a text, and as 0 or below, a filter stays away from the request. */
export const filled = <T extends object>(fields: T): Partial<T> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value && !(value < 0))) as Partial<T>;
