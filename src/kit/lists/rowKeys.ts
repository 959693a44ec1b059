/**
 * A key for every row, each only once: a page that moved on the server repeats rows, and of two rows with one key the list
 * would draw only one.
 */
export function rowKeys<T>(rows: readonly T[], keyExtractor?: (item: T, index: number) => string): string[] {
  const seen = new Map<string, number>();
  return rows.map((item, index) => {
    const key = String(keyExtractor ? keyExtractor(item, index) : index);
    const times = seen.get(key) ?? 0;
    seen.set(key, times + 1);
    return times ? `${key}+${times}` : key;
  });
}
