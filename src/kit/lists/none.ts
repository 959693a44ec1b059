/** What an empty list says. A search without a hit doesn't mean that there is nothing. */
export function none(what: string, search: string | object): string {
  const isNarrowed = typeof search === 'string' ? search : Object.values(search).some(Boolean);
  return `${isNarrowed ? '没有符合条件的' : '暂无'}${what}`;
}
