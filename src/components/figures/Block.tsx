import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { type Done, reasonOf } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { Placeholder } from '@/kit/lists/Placeholder';
import type { ShapeName } from '@/kit/lists/Shape';
import { Toast } from '@/kit/overlays/Toast';
import { useRedraw } from '@/kit/useRedraw';

/** A block of a page that loads by itself: neither of the two while it is on its way. */
export interface Loaded<T> {
  content?: T;
  /** Why it could not be read. */
  fault?: string;
}

/** Answers a request for a block. */
export const toBlock =
  <T,>(set: (block: Loaded<T>) => void): Done<T> =>
  (ok, answer) =>
    set(ok ? { content: answer } : { fault: reasonOf(answer) || '加载失败' });

export interface AskedBlock<T> extends Loaded<T> {
  /** Asks for it, anew as well; only the last answer counts. */
  load: () => void;
  /** The same, but what stands there stays until the answer. */
  renew: () => void;
  /** It is about to be asked for: what stands there is something else. */
  clear: () => void;
  /** Takes a step with it. Where it has not come, whoever has pressed waits for it, or reads why it can't be read. */
  whenThere: (step: (content: T) => void) => void;
  /** Whoever shows it has gone: no answer counts any more. */
  close: () => void;
}

/** What is asked for by itself. Pages have `askedFigures` and `askedChoices` for it, which end with them. */
export function askedBlock<T>(ask: (done: Done<T>) => void, changed: () => void): AskedBlock<T> {
  const only = latest();
  const set = ({ content, fault }: Loaded<T>) => {
    Object.assign(block, { content, fault });
    changed();
  };
  const clear = () => {
    if (block.content !== undefined || block.fault !== undefined) set({});
  };
  const renew = () => {
    if (block.fault !== undefined) set({});
    const taken: Done<T> = (...answer) => {
      if (!answer[0] && block.content !== undefined) Toast.outdated(answer[1]);
      else toBlock(set)(...answer);
    };
    ask(only(taken));
  };
  const load = () => {
    clear();
    renew();
  };
  const whenThere = (step: (content: T) => void) => {
    if (block.content !== undefined) return step(block.content);
    const taken: Done<T> = (ok, answer) => {
      if (!ok) return void Toast.message(reasonOf(answer) || '加载失败');
      set({ content: answer });
      step(answer);
    };
    ask(only(taken));
  };
  const block: AskedBlock<T> = { load, renew, clear, whenThere, close: only.cancel };
  return block;
}

/**
 * The same for a function component, which asks for it as soon as it is there, and again with every other `stamp`. What
 * answers another `question`, such as the last month, goes at once.
 */
export function useAsked<T>(ask: (done: Done<T>) => void, question?: unknown, stamp?: unknown): AskedBlock<T> {
  const redraw = useRedraw();
  const asked = useRef(ask);
  asked.current = ask;
  const [block] = useState(() => askedBlock<T>((done) => asked.current(done), redraw));
  // biome-ignore lint/correctness/useExhaustiveDependencies: before the new question is drawn
  useLayoutEffect(block.clear, [question]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: both say when
  useEffect(() => {
    block.renew();
    return block.close;
  }, [question, stamp]);
  return block;
}

interface BlockProps<T> {
  of: Loaded<T> | AskedBlock<T>;
  /** What an `AskedBlock` brings along. */
  again?: () => void;
  height?: number;
  shape?: ShapeName;
  children: (content: T) => ReactNode;
}

/** Shows a block, or that it loads, or why it can't be read and the way to ask again: never figures that nobody told. */
export function Block<T>({
  of,
  again = 'load' in of ? of.load : undefined,
  height = 220,
  shape = 'figures',
  children,
}: BlockProps<T>) {
  if (of.content !== undefined) return children(of.content);
  const box = { minHeight: height };
  if (of.fault) return <Placeholder state="failed" text={of.fault} again={again} style={box} />;
  return <Placeholder state="loading" shape={shape} style={[box, { maxHeight: height }]} />;
}
