import { type Done, reading } from '@/core/answer';

export interface Paging {
  pageIndex?: number;
  pageSize?: number;
}

/** The page that is asked for: the first one of twenty rows unless the query says otherwise. */
export const whichPage = ({ pageIndex, pageSize }: Paging) => ({
  PageIndex: pageIndex || 1,
  PageSize: pageSize || 20,
});

/** The first row, where an operation answers with a list of one. */
export const firstRow = <T>(done: Done<T | undefined>): Done<T[]> => reading((rows) => rows[0], done);

/** The fields that say something: without a text, and as 0 or below, a filter stays away from the request. */
export const filled = <T extends object>(fields: T): Partial<T> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value && !(value < 0))) as Partial<T>;
