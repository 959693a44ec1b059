import { type RefObject, useLayoutEffect } from 'react';

/** Browsers have nothing that makes a line's letters smaller until its room holds them. */
function shrink(line: HTMLElement): void {
  const { style } = line;
  if (style.zoom) Object.assign(style, { zoom: '', minWidth: '' });
  const { clientWidth: room, scrollWidth } = line;
  if (!room || scrollWidth <= room) return;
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

const watchRooms = () =>
  new ResizeObserver((changed) =>
    requestAnimationFrame(() => {
      for (const { target } of changed) shrink(target as HTMLElement);
    }),
  );

export function useFitting(ref: RefObject<unknown>): void {
  useLayoutEffect(() => shrink(ref.current as HTMLElement));
  useLayoutEffect(() => {
    const line = ref.current as HTMLElement;
    rooms ??= watchRooms();
    rooms.observe(line);
    return () => rooms?.unobserve(line);
  }, [ref]);
}
