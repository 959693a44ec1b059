import type { State } from './state.ts';

export type Row = Record<string, unknown>;

const all: ((of: { state: State }) => object)[] = [];

/** Records that belong to one subject: seeded before anything happens, anew after a reset. Change them in place. */
export function records<T extends object>(seed: (state: State) => T): (of: { state: State }) => T {
  const kept = new WeakMap<State, T>();
  const read = ({ state }: { state: State }) => {
    const rows = kept.get(state) ?? seed(state);
    kept.set(state, rows);
    return rows;
  };
  all.push(read);
  return read;
}

/** Seeds are made of orders: a later one would tell of what has happened since. */
export function seedAll(state: State): void {
  for (const read of all) read({ state });
}

/** Removes the rows that the test picks, in place. */
export function remove<T>(rows: T[], picks: (row: T) => boolean): void {
  const left = rows.filter((row) => !picks(row));
  rows.splice(0, rows.length, ...left);
}
