import { reasonOf } from '../answer';
import { mayLag } from './write';

/** What the end of a list shows; the numbers are the refresh list's own. */
export const ListStatus = { none: 0, loading: 1, more: 2, end: 3, failed: 4, empty: 5 } as const;

export interface ListPage<T> {
  rows: T[];
  /** The number of rows in all pages. Without it, a page that is not full is the last one. */
  total?: number;
}

export type PageAnswer<T> = (...answer: [ok: true, page: ListPage<T>] | [ok: false, message: string]) => void;

export interface ListState<T> {
  rows: T[];
  refreshStatus: number;
  total: number;
  /** Why the last load failed; empty if it succeeded, or if the server gave no reason. */
  message: string;
}

export interface ListDone {
  success: boolean;
  refreshStatus: number;
}

export interface PagedList<T, Q> {
  readonly state: ListState<T>;
  readonly query: Q;
  /** Nothing is here, since it could not be read. */
  readonly isMissing: boolean;
  /** All rows are here. */
  readonly isComplete: boolean;
  /** There are more rows than are read again when the phone wakes. */
  readonly isLong: boolean;
  /**
   * Loads again. With a new query the list is emptied at once and starts with page 1. Without one, the loaded pages are
   * read again and replaced one by one, so that the list does not scroll.
   */
  refresh(query?: Q, done?: (result: ListDone) => void): void;
  /** Loads again what others may have changed while the phone slept, unless the user would lose his place. */
  wake(): void;
  /** Loads the next page with the same query; after a failure, the page that failed. */
  more(done?: (result: ListDone) => void): void;
  /** The loader that a refresh list calls. */
  loadPage(isReload: boolean, isHeader?: boolean, done?: (result: ListDone) => void): void;
  /**
   * Loads the page with this row again and replaces its rows, so that the list does not scroll. `missed`: the page
   * could not be loaded, or the row is not there any more.
   */
  renew<K extends keyof T>(row: Pick<T, K>, key: K, missed?: () => void): void;
  /** Changes rows in place: a row deleted, ticked or edited. */
  edit(change: (rows: T[]) => T[]): void;
  /** Ignores the answers of running loads. */
  close(): void;
}

export interface PagedListOptions<T, Q> {
  query: Q;
  pageSize?: number;
  load(query: Q, pageIndex: number, pageSize: number, answer: PageAnswer<T>): void;
  changed(state: ListState<T>): void;
}

/** At most this many pages are read again when the phone wakes. */
const AGAIN = 10;

/**
 * Identifies a row by its id and type fields, since other fields may change. A row without an id: by all its fields.
 */
function nameOf(row: unknown): string {
  const { Id, id = Id } = (row ?? {}) as { Id?: unknown; id?: unknown };
  const isName = (field: string, value: unknown) => /(id|type)$/i.test(field) && typeof value !== 'object';
  return JSON.stringify(id ? Object.entries(row as object).filter((entry) => isName(...entry)) : row);
}

/**
 * A list that is loaded page by page. Only one load runs at a time, and loading page 1 again cancels it. After a
 * failure the same page is loaded next. Every caller is answered exactly once.
 */
export function pagedList<T, Q>({
  query: first,
  pageSize = 20,
  load,
  changed,
}: PagedListOptions<T, Q>): PagedList<T, Q> {
  let query = first;
  let state: ListState<T> = { rows: [], refreshStatus: ListStatus.none, total: 0, message: '' };
  let merged = 0;
  /** Rows deleted since the last page was loaded: on the server the following rows have moved up by this number. */
  let gone = 0;
  /** The loaded rows. If new rows were added on the server, the next page repeats some of them. */
  let names = new Set<string>();
  let repeated = 0;
  let running = 0;
  let round = 0;
  /** Changes with the query. */
  let era = 0;
  /** The rows on the screen could not be loaded again. */
  let isOld = false;
  let waiting: ((result: ListDone) => void)[] = [];
  /** The first page as it stood before it was read again after a write. */
  let before = '';
  /** The second look after a write is still to come. */
  let isDue = false;

  const set = (next: Partial<ListState<T>>) => {
    state = { ...state, ...next };
    changed(state);
  };
  const answer = (success: boolean) => {
    const asked = waiting;
    waiting = [];
    for (const done of asked) done({ success, refreshStatus: state.refreshStatus });
  };

  const textOf = (rows: T[]) => JSON.stringify(rows.slice(0, pageSize));
  /** If a write seems to have changed nothing, the server's lists may only be late: it looks once more, unseen. */
  const lookAgain = () => {
    const now = textOf(state.rows);
    isDue ||= before === now;
    before = '';
    if (!isDue) return;
    const mine = round;
    setTimeout(() => {
      if (mine !== round) return;
      load(query, 1, pageSize, (ok, page) => {
        if (mine !== round) return;
        isDue = false;
        if (ok && textOf((page as ListPage<T>).rows) !== now) list.wake();
      });
    }, mayLag());
  };

  /** Reading the pages again was interrupted: all rows stay, and the next page is the one after them. */
  const keepRows = () => {
    for (const row of state.rows) names.add(nameOf(row));
    merged = Math.max(merged, Math.ceil(state.rows.length / pageSize));
  };

  /**
   * `known`: the number of rows on this page that are loaded already. `upTo`: replace the loaded pages up to this one.
   */
  const start = (page: number, known = 0, upTo = 0) => {
    round += 1;
    const mine = round;
    running = page;
    isOld = false;
    load(query, page, pageSize, (ok, result) => {
      if (mine !== round || !running) return;
      running = 0;
      if (!ok) {
        keepRows();
        isOld = page === 1 || upTo > 0;
        set({ refreshStatus: ListStatus.failed, message: reasonOf(result as string) });
        return answer(false);
      }
      const got = result as ListPage<T>;
      const isFirst = page === 1 && !known;
      if (isFirst) {
        names = new Set();
        repeated = 0;
      }
      const isRead = (row: T) => names.has(nameOf(row));
      const above = isFirst ? [] : upTo ? state.rows.filter(isRead) : state.rows;
      const below = upTo ? state.rows.filter((row) => !isRead(row)).slice(pageSize) : [];
      const later = got.rows.slice(known);
      const fresh = later.filter((row) => !isRead(row));
      for (const row of fresh) names.add(nameOf(row));
      repeated += later.length - fresh.length;
      const rows = [...above, ...fresh];
      // Some servers send no total and repeat the last page: a page without a new row is the end.
      const isLast =
        got.total === undefined ? got.rows.length < pageSize || !(known || fresh.length) : page * pageSize >= got.total;
      merged = page;
      gone = 0;
      if (later.length && !fresh.length && !isLast) return start(page + 1, 0, upTo);
      if (page < upTo && !isLast) {
        set({ rows: [...rows, ...below.filter((row) => !isRead(row))] });
        return start(page + 1, 0, upTo);
      }
      set({
        rows,
        total: got.total ?? rows.length,
        message: '',
        refreshStatus: rows.length === 0 && isLast ? ListStatus.empty : isLast ? ListStatus.end : ListStatus.more,
      });
      lookAgain();
      answer(true);
    });
  };

  const reload = (upTo: number, done?: (result: ListDone) => void) => {
    if (done) waiting.push(done);
    if (!merged) set({ refreshStatus: ListStatus.loading });
    else if (mayLag() > 0) before ||= textOf(state.rows);
    start(1, 0, upTo);
  };

  const list: PagedList<T, Q> = {
    get state() {
      return state;
    },
    get query() {
      return query;
    },
    get isMissing() {
      return state.refreshStatus === ListStatus.failed && !state.rows.length;
    },
    get isComplete() {
      return state.refreshStatus === ListStatus.end || state.refreshStatus === ListStatus.empty;
    },
    get isLong() {
      return state.rows.length > AGAIN * pageSize;
    },
    refresh(next, done) {
      if (next !== undefined) {
        query = next;
        era += 1;
        merged = 0;
        gone = 0;
        set({ rows: [], total: 0, message: '' });
      }
      reload(Math.ceil(state.rows.length / pageSize), done);
    },
    wake() {
      if (merged && !list.isLong) list.refresh();
    },
    more(done) {
      if (done) waiting.push(done);
      // During a load its result answers; there is nothing to load behind the last page.
      if (running) return;
      if (isOld) {
        set({ refreshStatus: ListStatus.loading });
        return list.refresh();
      }
      if (merged > 0 && list.isComplete) return answer(true);
      set({ refreshStatus: ListStatus.loading });
      const held = merged * pageSize - gone;
      start(Math.floor(held / pageSize) + 1, held % pageSize);
    },
    loadPage(isReload, _isHeader, done) {
      // The user has pulled the list down, so he is at its top.
      if (isReload) reload(0, done);
      else list.more(done);
    },
    renew(row, key, missed) {
      const at = state.rows.findIndex((one) => one[key] === row[key]);
      if (at < 0) return;
      // The list would go on saying that it could not be read.
      if (isOld) return list.refresh();
      const asked = era;
      load(query, Math.floor((at + repeated) / pageSize) + 1, pageSize, (ok, result) => {
        if (asked !== era) return;
        if (!ok) return missed?.();
        const now = new Map((result as ListPage<T>).rows.map((one) => [one[key], one]));
        if (missed && !now.has(row[key])) return missed();
        // A row that reads as it did before its write may only be late, too.
        if (mayLag() > 0 && JSON.stringify(now.get(row[key])) === JSON.stringify(row))
          setTimeout(() => asked === era && list.renew(row, key, missed), mayLag());
        set({ rows: state.rows.map((one) => now.get(one[key]) ?? one) });
      });
    },
    edit(change) {
      const rows = change(state.rows);
      const deleted = state.rows.length - rows.length;
      const emptied = rows.length === 0 && state.refreshStatus === ListStatus.end;
      gone += deleted;
      set({ rows, total: Math.max(0, state.total - deleted), ...(emptied && { refreshStatus: ListStatus.empty }) });
    },
    close() {
      if (running) {
        keepRows();
        state = { ...state, refreshStatus: ListStatus.none };
      }
      round += 1;
      era += 1;
      running = 0;
      answer(false);
    },
  };
  return list;
}
