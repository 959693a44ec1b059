import type { State } from './state.ts';

export type Row = Record<string, unknown>;

/** Records that belong to one subject: seeded on first use, anew after a reset. Change them in place. */
export function records<T extends object>(seed: (state: State) => T): (of: { state: State }) => T {
  const kept = new WeakMap<State, T>();
  return ({ state }) => {
    const rows = kept.get(state) ?? seed(state);
    kept.set(state, rows);
    return rows;
  };
}

/** Removes the rows that the test picks, in place. */
export function remove<T>(rows: T[], picks: (row: T) => boolean): void {
  const left = rows.filter((row) => !picks(row));
  rows.splice(0, rows.length, ...left);
}
