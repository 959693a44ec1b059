import { type RefObject, useLayoutEffect } from 'react';

/** Lines whose letters are smaller just now. They hold their room, so they don't notice that there is more of it. */
const small = new Set<HTMLElement>();

/** Browsers have nothing that makes a line's letters smaller until its room holds them. */
function shrink(line: HTMLElement): void {
  const { style } = line;
  if (small.delete(line)) Object.assign(style, { zoom: '', minWidth: '' });
  const { clientWidth: room, scrollWidth } = line;
  if (!room || scrollWidth <= room) return;
  small.add(line);
  // Safari rounds the width of each letter: smaller ones may need more than their share.
  for (const more of [1, 1.05, 1.1]) {
    const needed = (scrollWidth + 1) * more;
    // It keeps its room, which would go to its neighbours.
    Object.assign(style, { zoom: String(room / needed), minWidth: `${needed}px` });
    if (line.scrollWidth <= line.clientWidth) return;
  }
}

/** Hears of lines that are seen later than they are drawn, or get another room. */
let rooms: ResizeObserver | undefined;

function watchRooms() {
  addEventListener('resize', fitAgain);
  return new ResizeObserver((changed) =>
    requestAnimationFrame(() => {
      for (const { target } of changed) shrink(target as HTMLElement);
    }),
  );
}

/** Call it where what stands around fitted lines may be another. */
export function fitAgain(): void {
  for (const line of [...small]) shrink(line);
}

export function useFitting(ref: RefObject<unknown>): void {
  useLayoutEffect(() => shrink(ref.current as HTMLElement));
  useLayoutEffect(() => {
    const line = ref.current as HTMLElement;
    rooms ??= watchRooms();
    rooms.observe(line);
    return () => {
      rooms?.unobserve(line);
      small.delete(line);
    };
  }, [ref]);
}
