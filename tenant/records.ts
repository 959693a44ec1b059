import type { State } from './state.ts';

export type Row = Record<string, unknown>;

interface Kept {
  read: (of: { state: State }) => object;
  kept: WeakMap<State, object>;
}

const all: Kept[] = [];

/** Records that belong to one subject: seeded before anything happens, anew after a reset. Change them in place. */
export function records<T extends object>(seed: (state: State) => T): (of: { state: State }) => T {
  const kept = new WeakMap<State, T>();
  const read = ({ state }: { state: State }) => {
    const rows = kept.get(state) ?? seed(state);
    kept.set(state, rows);
    return rows;
  };
  all.push({ read, kept });
  return read;
}

/** Seeds are made of orders: a later one would tell of what has happened since. */
export function seedAll(state: State): void {
  for (const { read } of all) read({ state });
}

/** All records as they are now, those of single subjects too. */
export function copyOf(state: State): State {
  const [copy, ...rows] = structuredClone([state, ...all.map(({ read }) => read({ state }))]) as [State, ...object[]];
  for (const [at, { kept }] of all.entries()) kept.set(copy, rows[at] as object);
  return copy;
}

/** Removes the rows that the test picks, in place. */
export function remove<T>(rows: T[], picks: (row: T) => boolean): void {
  const left = rows.filter((row) => !picks(row));
  rows.splice(0, rows.length, ...left);
}
