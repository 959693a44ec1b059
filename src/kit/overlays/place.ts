export type Direction = 'up' | 'down' | 'left' | 'right';
export type Align = 'start' | 'center' | 'end';

interface Size {
  width: number;
  height: number;
}
interface Bounds extends Size {
  x: number;
  y: number;
}

export const ARROW = 6;
const EDGE = 8;
const opposite = { up: 'down', down: 'up', left: 'right', right: 'left' } as const;

/**
 * Where a popover of `size` (arrow included) stands beside a control. `arrow` is the distance of the arrow's middle
 * from the popover's left or upper end.
 */
export function placePopover(
  from: Bounds,
  size: Size,
  window: Size,
  wanted: Direction,
  align: Align,
  gap: number,
  turns: boolean,
) {
  const room = {
    up: from.y - gap,
    down: window.height - from.y - from.height - gap,
    left: from.x - gap,
    right: window.width - from.x - from.width - gap,
  };
  const upright = wanted === 'up' || wanted === 'down';
  const need = (upright ? size.height : size.width) + EDGE;
  const other = opposite[wanted];
  const direction = turns && room[wanted] < need && room[other] > room[wanted] ? other : wanted;

  const along = (start: number, length: number, own: number, limit: number) => {
    const free = length - own;
    const at = start + (align === 'start' ? 0 : align === 'end' ? free : free / 2);
    return Math.max(EDGE, Math.min(at, limit - own - EDGE));
  };
  const x = upright
    ? along(from.x, from.width, size.width, window.width)
    : direction === 'right'
      ? from.x + from.width + gap
      : from.x - gap - size.width;
  const y = !upright
    ? along(from.y, from.height, size.height, window.height)
    : direction === 'down'
      ? from.y + from.height + gap
      : from.y - gap - size.height;
  const middle = upright ? from.x + from.width / 2 - x : from.y + from.height / 2 - y;
  const length = upright ? size.width : size.height;
  return { x, y, direction, arrow: Math.max(EDGE + ARROW, Math.min(middle, length - EDGE - ARROW)) };
}
