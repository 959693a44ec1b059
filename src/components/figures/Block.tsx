import type { ReactNode } from 'react';
import type { Done } from '@/core/answer';
import { Placeholder } from '@/kit/lists/Placeholder';
import type { ShapeName } from '@/kit/lists/Shape';

/** A block of a page that loads by itself: neither of the two while it is on its way. */
export interface Loaded<T> {
  content?: T;
  /** Why it could not be read. */
  fault?: string;
}

/** Answers a request for a block: `this.latest('report', toBlock((report) => this.setState({ report })))`. */
export const toBlock =
  <T,>(set: (block: Loaded<T>) => void): Done<T> =>
  (ok, answer) =>
    set(ok ? { content: answer } : { fault: answer || '加载失败' });

interface BlockProps<T> {
  of: Loaded<T>;
  again: () => void;
  height?: number;
  shape?: ShapeName;
  children: (content: T) => ReactNode;
}

/** Shows a block, or that it loads, or why it can't be read and the way to ask again: never figures that nobody told. */
export function Block<T>({ of, again, height = 220, shape = 'figures', children }: BlockProps<T>) {
  if (of.content !== undefined) return children(of.content);
  const box = { minHeight: height };
  if (of.fault) return <Placeholder state="failed" text={of.fault} again={again} style={box} />;
  return <Placeholder state="loading" shape={shape} style={[box, { maxHeight: height }]} />;
}
