import { type ListDone, type ListState, type PageAnswer, type PagedList, pagedList } from './pagedList';

export interface TabbedListsOptions<T, Q, K> {
  tab: K;
  /** The tab to open instead if the first tab is empty. */
  elseTab?: K;
  /** The search that all tabs share. */
  query: Q;
  pageSize?: number;
  /** Loads a tab again at each visit. The old rows stay until the reply. */
  alwaysFresh?: boolean;
  load(tab: K, query: Q, pageIndex: number, pageSize: number, answer: PageAnswer<T>): void;
  changed(): void;
  /** Called when a tab has been loaded again: ticked rows may be gone. */
  renewed?(): void;
}

export interface TabbedLists<T, Q, K> {
  /** The tab that is shown. */
  readonly tab: K;
  readonly query: Q;
  /** What stands under the shown tab, as `RefreshListView` takes it. */
  readonly state: ListState<T>;
  /** The shown tab is empty because it could not be loaded. */
  readonly isMissing: boolean;
  stateOf(tab: K): ListState<T>;
  /** Shows a tab: what it holds, or its first page when it holds nothing or something has changed since. */
  show(tab: K): void;
  /** Searches in the shown tab at once, and in the others when they are opened. */
  search(query: Q): void;
  /** Shows a tab and another search with the next `refresh`, and until then nothing that stood there. */
  turnTo(tab: K, query: Q): void;
  /** Loads the shown tab anew. */
  reload(done?: (result: ListDone) => void): void;
  /** Something was written: the shown tab loads at once, the others when they are shown. */
  refresh(): void;
  /**
   * The same when the phone wakes, since others have gone on meanwhile. But whoever has scrolled so far that he would lose
   * his place keeps the rows as they are.
   */
  wake(): void;
  /** The loader that the shown tab's refresh list calls. */
  loadPage(isReload: boolean, isHeader?: boolean, done?: (result: ListDone) => void): void;
  /** Reads a row of the shown tab again: the list stays where it is, unless the row has moved. */
  renew<K extends keyof T>(row: Pick<T, K>, key: K): void;
  /** Changes rows of the shown tab in place. */
  edit(change: (rows: T[]) => T[]): void;
  close(): void;
}

/** Paged lists under tabs: each tab has its own rows, page, state and query. */
export function tabbedLists<T, Q, K>(options: TabbedListsOptions<T, Q, K>): TabbedLists<T, Q, K> {
  const { pageSize, alwaysFresh, load, changed, renewed, elseTab } = options;
  let { tab, query } = options;
  const lists = new Map<K, PagedList<T, Q>>();
  let isFirst = elseTab !== undefined;
  /** Tabs whose rows may have changed since they were loaded. */
  const stale = new Set<K>();
  /** Tabs that are read anew, until their first page has come. */
  const renewing = new Set<K>();

  const listOf = (of: K): PagedList<T, Q> => {
    const known = lists.get(of);
    if (known) return known;
    const list = pagedList<T, Q>({
      query,
      pageSize,
      load: (asked, pageIndex, size, answer) =>
        load(of, asked, pageIndex, size, (...reply) => {
          const mayLeave = isFirst && of === options.tab && tab === of;
          isFirst = false;
          answer(...reply);
          // Only after the first page: rows ticked after that are still there when the next pages come.
          if (reply[0] && renewing.delete(of)) renewed?.();
          if (mayLeave && reply[0] && !reply[1].rows.length && elseTab !== undefined) all.show(elseTab);
        }),
      changed,
    });
    lists.set(of, list);
    return list;
  };

  /** The user has pulled the list down, so he is at its top. */
  const reload = (done?: (result: ListDone) => void, isPulled = false) => {
    const asked = tab;
    const list = listOf(asked);
    const over = (result: ListDone) => {
      if (result.success) stale.delete(asked);
      done?.(result);
    };
    renewing.add(asked);
    const isNew = list.query !== query;
    if (isPulled && !isNew) list.loadPage(true, true, over);
    else list.refresh(isNew ? query : undefined, over);
  };

  const all: TabbedLists<T, Q, K> = {
    get tab() {
      return tab;
    },
    get query() {
      return query;
    },
    get state() {
      return listOf(tab).state;
    },
    get isMissing() {
      return listOf(tab).isMissing;
    },
    stateOf: (of) => listOf(of).state,
    show(next) {
      tab = next;
      if (alwaysFresh || !listOf(tab).state.rows.length || stale.has(tab)) all.reload();
      else changed();
    },
    search(next) {
      query = next;
      all.refresh();
    },
    turnTo(...next) {
      [tab, query] = next;
      // Old rows must not stay: an order that was just paid would still be shown as unpaid.
      lists.get(tab)?.close();
      lists.delete(tab);
    },
    reload: (done) => reload(done),
    refresh() {
      for (const of of lists.keys()) stale.add(of);
      all.reload();
    },
    wake() {
      if (!listOf(tab).isLong) return all.refresh();
      for (const of of lists.keys()) stale.add(of);
    },
    loadPage(isReload, _isHeader, done) {
      if (isReload) reload(done, true);
      else listOf(tab).more(done);
    },
    renew: (row, key) => listOf(tab).renew(row, key, all.refresh),
    edit: (change) => listOf(tab).edit(change),
    close() {
      isFirst = false;
      for (const list of lists.values()) list.close();
    },
  };
  return all;
}
