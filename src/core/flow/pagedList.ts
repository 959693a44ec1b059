import { reasonOf } from '../answer';

/** What the end of a list shows; the numbers are the refresh list's own. */
export const ListStatus = { none: 0, loading: 1, more: 2, end: 3, failed: 4, empty: 5 } as const;

export interface ListPage<T> {
  rows: T[];
  /** The count over all pages; where the server tells none, a page that is not full is the last. */
  total?: number;
}

export type PageAnswer<T> = (...answer: [ok: true, page: ListPage<T>] | [ok: false, message: string]) => void;

export interface ListState<T> {
  rows: T[];
  refreshStatus: number;
  total: number;
  /** Why the last load failed; empty when it did not, or nobody says why. */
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
  /**
   * Loads anew. A new query empties the list at once and begins with its first page; without one what is here is read
   * again page by page, each in its place: whoever has scrolled stays where he is.
   */
  refresh(query?: Q, done?: (result: ListDone) => void): void;
  /** Loads the page after the last one merged, with the query of the first; after a failure what has failed. */
  more(done?: (result: ListDone) => void): void;
  /** The loader that a refresh list calls. */
  loadPage(isReload: boolean, isHeader?: boolean, done?: (result: ListDone) => void): void;
  /**
   * Reads the page again on which a row stands, and changes its rows in place: the list stays where it is. `missed`: the
   * page could not be read, or the row is no longer there.
   */
  renew<K extends keyof T>(row: Pick<T, K>, key: K, missed?: () => void): void;
  /** Changes rows in place: a row deleted, ticked or edited. */
  edit(change: (rows: T[]) => T[]): void;
  /** Drops what is still on its way. */
  close(): void;
}

export interface PagedListOptions<T, Q> {
  query: Q;
  pageSize?: number;
  load(query: Q, pageIndex: number, pageSize: number, answer: PageAnswer<T>): void;
  changed(state: ListState<T>): void;
}

/** As many pages are read again in their place; what lies further down is when somebody comes there. */
const AGAIN = 10;

/** A row is known by its ids and types, whatever is written on it meanwhile; without an id of its own by all it says. */
function nameOf(row: unknown): string {
  const { Id, id = Id } = (row ?? {}) as { Id?: unknown; id?: unknown };
  const isName = (field: string, value: unknown) => /(id|type)$/i.test(field) && typeof value !== 'object';
  return JSON.stringify(id ? Object.entries(row as object).filter((entry) => isName(...entry)) : row);
}

/**
 * Pages a list: one load at a time, a later first page supersedes what is under way, a failed load skips nothing, and
 * everybody who asked is answered exactly once.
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
  /** Rows deleted since that page came: the server's later ones have moved up by as many. */
  let gone = 0;
  /** The rows that are here. Those that new ones have moved down to the next page come again. */
  let names = new Set<string>();
  let repeated = 0;
  let running = 0;
  let round = 0;
  /** Changes with the query. */
  let era = 0;
  /** What is here could not be read again. */
  let isOld = false;
  let waiting: ((result: ListDone) => void)[] = [];

  const set = (next: Partial<ListState<T>>) => {
    state = { ...state, ...next };
    changed(state);
  };
  const answer = (success: boolean) => {
    const asked = waiting;
    waiting = [];
    for (const done of asked) done({ success, refreshStatus: state.refreshStatus });
  };

  /** What was being read again has been left half-way: all rows stay, and the next page is the one after them. */
  const keep = () => {
    for (const row of state.rows) names.add(nameOf(row));
    merged = Math.max(merged, Math.ceil(state.rows.length / pageSize));
  };

  /** `known`: so many rows at the page's top are here already. `upTo`: the pages until there take the place of theirs. */
  const start = (page: number, known = 0, upTo = 0) => {
    round += 1;
    const mine = round;
    running = page;
    isOld = false;
    load(query, page, pageSize, (ok, result) => {
      if (mine !== round || !running) return;
      running = 0;
      if (!ok) {
        keep();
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
      // Without a total, a server that repeats its last page has no more either.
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
      answer(true);
    });
  };

  const reload = (upTo: number, done?: (result: ListDone) => void) => {
    if (done) waiting.push(done);
    if (!merged) set({ refreshStatus: ListStatus.loading });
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
    refresh(next, done) {
      if (next !== undefined) {
        query = next;
        era += 1;
        merged = 0;
        gone = 0;
        set({ rows: [], total: 0, message: '' });
      }
      reload(Math.min(Math.ceil(state.rows.length / pageSize), AGAIN), done);
    },
    more(done) {
      if (done) waiting.push(done);
      // During a load its result answers; there is nothing to load behind the last page.
      if (running) return;
      if (isOld) {
        set({ refreshStatus: ListStatus.loading });
        return list.refresh();
      }
      if (merged > 0 && (state.refreshStatus === ListStatus.end || state.refreshStatus === ListStatus.empty)) {
        return answer(true);
      }
      set({ refreshStatus: ListStatus.loading });
      const held = merged * pageSize - gone;
      start(Math.floor(held / pageSize) + 1, held % pageSize);
    },
    loadPage(isReload, _isHeader, done) {
      // Whoever pulls the list down stands at its top.
      if (isReload) reload(0, done);
      else list.more(done);
    },
    renew(row, key, missed) {
      const at = state.rows.findIndex((one) => one[key] === row[key]);
      if (at < 0) return;
      const asked = era;
      load(query, Math.floor((at + repeated) / pageSize) + 1, pageSize, (ok, result) => {
        if (asked !== era) return;
        if (!ok) return missed?.();
        const now = new Map((result as ListPage<T>).rows.map((one) => [one[key], one]));
        if (missed && !now.has(row[key])) return missed();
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
        keep();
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
