import type { Data } from '../answer';

const isRecord = (value: unknown): value is Data => !!value && typeof value === 'object' && !Array.isArray(value);
const isNothing = (value: unknown) => value === null || value === undefined || value === '';

/** A page of rows: the server counts them under "count" or "TotalCount". */
function toPage(content: unknown): unknown {
  if (isNothing(content)) return { rows: [], total: 0 };
  if (!isRecord(content)) return undefined;
  const rows = content.data ?? content.Data ?? [];
  return Array.isArray(rows) ? { rows, total: Number(content.count ?? content.TotalCount) || 0 } : undefined;
}

/** What an operation's content can be, and how it is read; undefined: it is something else. */
const shapes = {
  anything: (content: unknown) => content ?? null,
  record: (content: unknown) => (isRecord(content) ? content : undefined),
  // The server may send the one record as a list.
  optional: (content: unknown) => {
    const [only = null] = Array.isArray(content) ? content : [content];
    return isNothing(only) ? null : isRecord(only) ? only : undefined;
  },
  list: (content: unknown) => (isNothing(content) ? [] : Array.isArray(content) ? content : undefined),
  page: toPage,
  text: (content: unknown) => (isNothing(content) ? '' : typeof content === 'object' ? undefined : String(content)),
  number: (content: unknown) => {
    const number = isNothing(content) ? 0 : typeof content === 'object' ? Number.NaN : Number(content);
    return Number.isFinite(number) ? number : undefined;
  },
};

export type Shape = keyof typeof shapes;

export const readShape = (shape: Shape, content: unknown): unknown => shapes[shape](content);
