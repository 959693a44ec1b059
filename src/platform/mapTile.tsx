import { memo } from 'react';
import Svg, { Line, Polygon } from './svg';

/** Width and height of a tile. */
export const TILE = 256;
const STREETS = 110;
export const colours = {
  ground: '#F2F0EB',
  park: '#D3EBC6',
  water: '#B5D9F0',
  edge: '#DDD8CD',
  street: '#FFFFFF',
  avenue: '#FFE6A0',
};

interface Point {
  x: number;
  y: number;
}

/** The same for the same place, whichever tile asks. */
const chance = (a: number, b: number) => {
  const value = Math.sin(a * 12.9898 + b * 78.233) * 43758.5453;
  return value - Math.floor(value);
};

const LEAN = 0.12;
/** Where a street crosses the edge of the world, at zoom 16; streets run straight, a little off the grid. */
const streetAt = (number: number, family: number) => (number + chance(number, family) * 0.5) * STREETS;
const crossing = (across: number, down: number): Point => {
  const [a, b] = [streetAt(across, 1), streetAt(down, 2)];
  const x = (a + LEAN * b) / (1 + LEAN * LEAN);
  return { x, y: b - LEAN * x };
};

/** One square of made-up streets, parks and ponds. */
export const MapTile = memo(function MapTile({ column, row, zoom }: { column: number; row: number; zoom: number }) {
  const scale = 2 ** (zoom - 16);
  const step = Math.max(1, 1 / scale);
  const [left, top, size] = [(column * TILE) / scale, (row * TILE) / scale, TILE / scale];
  const numbers = (from: number, to: number) => {
    const first = Math.floor(from / STREETS / step) - 1;
    const count = Math.ceil(to / STREETS / step) - first + 1;
    return Array.from({ length: count }, (_, at) => (first + at) * step);
  };
  const across = numbers(left - LEAN * (top + size), left + size - LEAN * top);
  const down = numbers(top + LEAN * left, top + size + LEAN * (left + size));
  const place = ({ x, y }: Point) => ({ x: (x - left) * scale, y: (y - top) * scale });

  const fields = across.flatMap((a) =>
    down.flatMap((b) => {
      const luck = chance(a / step, b / step);
      if (luck > 0.12) return [];
      const corners = [crossing(a, b), crossing(a + step, b), crossing(a + step, b + step), crossing(a, b + step)];
      const points = corners.map(place).map(({ x, y }) => `${x},${y}`);
      return <Polygon key={`${a} ${b}`} points={points.join(' ')} fill={luck > 0.03 ? colours.park : colours.water} />;
    }),
  );
  const streets = [
    ...across.map((a) => {
      const x = streetAt(a, 1);
      return {
        key: `a${a}`,
        wide: (a / step) % 4 === 0,
        from: { x: x + LEAN * top, y: top },
        to: { x: x + LEAN * (top + size), y: top + size },
      };
    }),
    ...down.map((b) => {
      const y = streetAt(b, 2);
      return {
        key: `b${b}`,
        wide: (b / step) % 4 === 0,
        from: { x: left, y: y - LEAN * left },
        to: { x: left + size, y: y - LEAN * (left + size) },
      };
    }),
  ].sort((one, other) => Number(one.wide) - Number(other.wide));
  const draw = (edge: number) =>
    streets.map(({ key, wide, from, to }) => {
      const [a, b] = [place(from), place(to)];
      const colour = edge ? colours.edge : wide ? colours.avenue : colours.street;
      return (
        <Line
          key={`${key} ${edge}`}
          x1={a.x}
          y1={a.y}
          x2={b.x}
          y2={b.y}
          stroke={colour}
          strokeWidth={(wide ? 11 : 6) + edge}
        />
      );
    });
  return (
    <Svg width={TILE} height={TILE}>
      {fields}
      {draw(2)}
      {draw(0)}
    </Svg>
  );
});
