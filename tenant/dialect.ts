import { copyOf } from './records.ts';
import { settings } from './settings.ts';
import type { State } from './state.ts';

/*
 * The servers of tenants are of several ages, and the oldest write what they mean in another way. With `TENANT_DIALECT=1`
 * this one does so too: numbers are texts with four decimals, what is empty is null, times have no seconds in lists and a
 * "T" elsewhere, lists are a second behind what has been written, and their pages have twenty rows at most.
 */

interface Reply {
  Content: unknown;
}

/** So many rows a page has at most, however many are asked for. */
export const MOST_ROWS = settings.dialect ? 20 : Number.POSITIVE_INFINITY;
/** A list is between one and two of these behind. */
const TURN = 500;
const TIME = /^(\d{4}-\d\d-\d\d) (\d\d:\d\d)(:\d\d)$/;

/** The pages of a list come with the count of all its rows. */
const isList = (content: unknown): boolean =>
  !!content &&
  typeof content === 'object' &&
  /^(count,data|data,totalcount)$/i.test(Object.keys(content).sort().join());

function say(value: unknown, time: string, name = ''): unknown {
  if (typeof value === 'number') return /id$/i.test(name) ? String(value) : value.toFixed(4);
  if (typeof value === 'string') return value ? value.replace(TIME, time) : null;
  if (Array.isArray(value)) return value.length ? value.map((one) => say(one, time, name)) : null;
  if (!value || typeof value !== 'object') return value;
  return Object.fromEntries(Object.entries(value).map(([key, one]) => [key, say(one, time, key)]));
}

/** What lists are read from, and what they will be read from next. */
let copies: { of: State; old: State; next: State } | undefined;

function older(state: State): State {
  if (copies?.of !== state) {
    const copy = copyOf(state);
    copies = { of: state, old: copy, next: copy };
  }
  return copies.old;
}

if (settings.dialect) {
  const turn = () => {
    if (copies) copies = { of: copies.of, old: copies.next, next: copyOf(copies.of) };
  };
  setInterval(turn, TURN).unref();
}

/** Answers from the tenant's records, in the dialect that it speaks. */
export async function inDialect<R extends Reply>(state: State, answer: (from: State) => Promise<R>): Promise<R> {
  if (!settings.dialect) return answer(state);
  const before = older(state);
  const now = await answer(state);
  const inList = isList(now.Content);
  const { Content, ...rest } = inList ? await answer(before) : now;
  return { ...rest, Content: say(Content, inList ? '$1 $2' : '$1T$2$3') } as R;
}
