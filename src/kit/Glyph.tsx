import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Svg, { Path } from 'react-native-svg';

/** A drawing of the icon family, as its modules export it. */
export interface GlyphData {
  body: string;
  width?: number;
  height?: number;
}

interface Shape {
  d: string;
  opacity?: number;
}

const read = new WeakMap<GlyphData, Shape[]>();

/** The visible shapes of a drawing; each begins with an empty one that only spans its box. */
function shapesOf(data: GlyphData): Shape[] {
  const known = read.get(data);
  if (known) return known;
  const shapes: Shape[] = [];
  for (const [path] of data.body.matchAll(/<path[^>]*>/g)) {
    const d = /\sd="([^"]+)"/.exec(path)?.[1];
    const opacity = /\s(?:fill-)?opacity="([^"]+)"/.exec(path)?.[1];
    if (d && path.includes('currentColor')) shapes.push({ d, opacity: opacity ? Number(opacity) : undefined });
  }
  read.set(data, shapes);
  return shapes;
}

interface GlyphProps {
  data: GlyphData;
  size: number;
  color: string;
  style?: StyleProp<ViewStyle>;
}

/** One small drawing in one colour; it says nothing to screen readers. */
export const Glyph = memo(function Glyph({ data, size, color, style }: GlyphProps) {
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${data.width ?? 24} ${data.height ?? 24}`} style={style} aria-hidden>
      {shapesOf(data).map((shape) => (
        <Path key={shape.d} d={shape.d} fill={color} fillRule="evenodd" fillOpacity={shape.opacity} />
      ))}
    </Svg>
  );
});
