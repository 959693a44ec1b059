/** A record's own number; without one, its place. */
function ownKey(row: unknown, at: number): string | number {
  const { Id, id = Id } = Object(row);
  return id ?? at;
}

/**
 * A key for every row, each only once: a page that moved on the server repeats rows, and of two rows with one key the list
 * would draw only one.
 */
export function rowKeys<T>(rows: readonly T[], keyOf: (row: T, at: number) => string | number = ownKey): string[] {
  const seen = new Map<string, number>();
  return rows.map((row, at) => {
    const key = String(keyOf(row, at));
    const times = seen.get(key) ?? 0;
    seen.set(key, times + 1);
    return times ? `${key}+${times}` : key;
  });
}
