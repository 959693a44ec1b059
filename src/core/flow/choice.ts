/**
 * The ticked rows of a chooser. Ticks stay when the user searches, changes the category or loads more. Rows that were
 * ticked before are returned by their id, even if they have not been loaded.
 */
export interface Choice<T> {
  readonly ids: number[];
  /** The rows behind the ids, as far as they have been seen. */
  readonly rows: T[];
  /** Other rows are ticked than at first. */
  readonly isChanged: boolean;
  has(row: T): boolean;
  toggle(row: T): void;
  /** Rows have been loaded: those ticked before are among what comes back. */
  see(rows: readonly T[]): void;
}

export function choice<T>(before: readonly number[], idOf: (row: T) => number): Choice<T> {
  const ticked = new Map<number, T | undefined>(before.map((id) => [Number(id), undefined]));
  const first = [...ticked.keys()];
  return {
    get ids() {
      return [...ticked.keys()];
    },
    get rows() {
      return [...ticked.values()].filter((row): row is T & NonNullable<unknown> => !!row);
    },
    get isChanged() {
      return ticked.size !== first.length || first.some((id) => !ticked.has(id));
    },
    has: (row) => ticked.has(idOf(row)),
    toggle(row) {
      if (!ticked.delete(idOf(row))) ticked.set(idOf(row), row);
    },
    see(rows) {
      for (const row of rows) if (ticked.has(idOf(row))) ticked.set(idOf(row), row);
    },
  };
}
