import { ListStatus } from '@/core/flow/pagedList';

/** What a page hands back when a load is over. */
export interface LoadResult {
  success?: boolean;
  refreshStatus?: number;
}
export type LoadDone = (result?: LoadResult) => void;

export interface Loaders {
  /** Pull-down asks with (true, true), the end of the list with (false, false). Each call is answered by one `done`. */
  loadPage?: (isReload: boolean, isHeader: boolean, done: LoadDone) => void;
  /** Extra loaders, called just before `loadPage`. */
  onHeaderRefresh?: (done: LoadDone) => void;
  onFooterRefresh?: (done: LoadDone) => void;
}

/** What the list shows: the state of its foot, and whether a pull-down is under way. */
export interface Shown {
  status: number;
  reloading: boolean;
}

/** The page's own element stands at the foot. */
export const CUSTOM_FOOT = 6;

const NOTHING_TO_ASK: readonly number[] = [ListStatus.loading, ListStatus.end, ListStatus.empty, CUSTOM_FOOT];

/** Decides when a list asks its page for rows: one load at a time, whatever the gestures. */
export function listLoads(loaders: () => Loaders, changed: (shown: Shown) => void) {
  let shown: Shown = { status: ListStatus.none, reloading: false };
  let round = 0;
  let running = false;
  let movedSinceFailure = false;

  const show = (next: Partial<Shown>) => {
    shown = { ...shown, ...next };
    changed(shown);
  };

  const start = (): LoadDone => {
    running = true;
    round += 1;
    const mine = round;
    return (result) => {
      if (mine !== round) return;
      running = false;
      movedSinceFailure = false;
      show({ status: result?.refreshStatus ?? shown.status, reloading: false });
    };
  };

  const more = () => {
    if (running || NOTHING_TO_ASK.includes(shown.status)) return;
    const { onFooterRefresh, loadPage } = loaders();
    if (!onFooterRefresh && !loadPage) return;
    const done = start();
    show({ status: ListStatus.loading });
    onFooterRefresh?.(done);
    loadPage?.(false, false, done);
  };

  return {
    pullDown() {
      if (running || shown.status === ListStatus.loading) return;
      const { onHeaderRefresh, loadPage } = loaders();
      if (!onHeaderRefresh && !loadPage) return;
      const done = start();
      show({ reloading: true });
      onHeaderRefresh?.(done);
      loadPage?.(true, true, done);
    },
    /** A tap on the foot. */
    more,
    /** The end came near. After a failure only a finger that moves the list asks again, not a mere redraw. */
    endReached() {
      if (shown.status !== ListStatus.failed || movedSinceFailure) more();
    },
    moved() {
      movedSinceFailure = true;
    },
    /** The page reports a new state of its own. */
    report(status?: number) {
      if (status && status > ListStatus.loading && status !== shown.status) show({ status });
    },
  };
}
