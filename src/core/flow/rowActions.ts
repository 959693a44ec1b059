export interface RowActions<A extends string, R extends object> {
  run(action: A, row: R): void;
  /** The row's buttons rest: an action is under way, or has changed the row, which is being loaded anew. */
  isBusy(row: object): boolean;
}

interface Options<A extends string, R extends object> {
  /** What each action does; it ends once, and tells whether the row was changed. */
  flows: Record<A, (row: R, end: (isChanged: boolean) => void) => void>;
  /** An action has begun or ended: the page draws its buttons anew. */
  changed: () => void;
  /** A row was changed: the page loads anew. */
  refresh: (action: A) => void;
}

/** A row takes one action at a time, and none after a change until a reload has brought it as a new record. */
export function rowActions<A extends string, R extends object>(options: Options<A, R>): RowActions<A, R> {
  const { flows, changed, refresh } = options;
  const busy = new WeakSet<object>();
  return {
    isBusy: (row) => busy.has(row),
    run(action, row) {
      if (busy.has(row)) return;
      busy.add(row);
      changed();
      flows[action](row, (isChanged) => {
        if (!isChanged) busy.delete(row);
        changed();
        if (isChanged) refresh(action);
      });
    },
  };
}
