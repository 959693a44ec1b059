import { type RefObject, useLayoutEffect } from 'react';

/** Lines whose letters are smaller just now, and their width since. They hold it, so they notice no further room. */
const small = new Map<HTMLElement, number>();

/** Browsers have nothing that makes a line's letters smaller until its room holds them. */
function shrink(line: HTMLElement): void {
  const { style } = line;
  if (small.delete(line)) Object.assign(style, { zoom: '', minWidth: '' });
  const { clientWidth: room, scrollWidth } = line;
  if (!room || scrollWidth <= room) return;
  // Safari rounds the width of each letter: smaller ones may need more than their share.
  for (const more of [1, 1.05, 1.1]) {
    const needed = (scrollWidth + 1) * more;
    // It keeps its room, which would go to its neighbours.
    Object.assign(style, { zoom: String(room / needed), minWidth: `${needed}px` });
    if (line.scrollWidth <= line.clientWidth) break;
  }
  small.set(line, line.clientWidth);
}

/** Fits small lines anew: what stands around them has changed. */
export function fitAgain(): void {
  for (const line of [...small.keys()]) shrink(line);
}

/**
 * Hears of lines that are new, are seen later than they are drawn, or get another room. By then the page is laid out: who
 * measures them earlier has that done twice.
 */
let rooms: ResizeObserver | undefined;

function watchRooms(): ResizeObserver {
  addEventListener('resize', fitAgain);
  const watch = new ResizeObserver((changed) => {
    for (const { target } of changed) {
      const line = target as HTMLElement;
      const { clientWidth, scrollWidth } = line;
      if (small.has(line) ? small.get(line) === clientWidth : scrollWidth <= clientWidth) continue;
      // What it changes itself is no news.
      watch.unobserve(line);
      shrink(line);
      requestAnimationFrame(() => line.isConnected && watch.observe(line));
    }
  });
  return watch;
}

export function useFitting(ref: RefObject<unknown>): void {
  useLayoutEffect(() => {
    const line = ref.current as HTMLElement;
    rooms ??= watchRooms();
    if (small.has(line)) shrink(line);
    // Begun anew, it tells of a line also where its text alone has changed.
    rooms.unobserve(line);
    rooms.observe(line);
  });
  useLayoutEffect(() => {
    const line = ref.current as HTMLElement;
    return () => {
      small.delete(line);
      rooms?.unobserve(line);
    };
  }, [ref]);
}
