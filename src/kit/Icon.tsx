import { memo, useEffect } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { whenLoaded } from '@/core/flow/whenLoaded';
import { useRedraw } from '@/kit/useRedraw';
import Svg, { Path } from '@/platform/svg';
import type { IconName } from './iconTable';

export interface IconProps {
  /** A name of the icon table, or any of the icon family, such as "truck-line": naming it brings it along. */
  icon?: IconName;
  /** A second picture, shown in its own colours while `checked`. */
  iconActive?: IconName;
  checked?: boolean;
  color?: string;
  size?: string | number;
  style?: StyleProp<ViewStyle>;
}

/** Browsers would let a drawing give way to a long text beside it. */
const FIRM: ViewStyle = { flexShrink: 0 };

/** What leads out of a page or a sheet is seen even where the drawings never come. */
const signs: Partial<Record<IconName, string>> = { back: '‹', icon_close: '×' };

let drawings: typeof import('./laterIcons') | undefined;

/** The drawings come after the first page, which has none; until then their place is kept free. */
function Awaited(props: IconProps) {
  const redraw = useRedraw();
  useEffect(
    () =>
      whenLoaded(
        () => import('./laterIcons'),
        (loaded) => {
          drawings = loaded;
          redraw();
        },
      ),
    [redraw],
  );
  if (drawings) return <Icon {...props} />;
  const { icon = 'pruvo', color, size = 24, style } = props;
  const side = Number(size);
  return (
    <View style={[{ width: side, height: side }, style]} aria-hidden>
      <Text style={[styles.sign, { fontSize: side, lineHeight: side, color }]}>{signs[icon]}</Text>
    </View>
  );
}

/** One small drawing in one colour; it says nothing to screen readers. */
export const Icon = memo(function Icon(props: IconProps) {
  if (!drawings) return <Awaited {...props} />;
  const { icon = 'pruvo', iconActive, checked = false, size = 24, style } = props;
  const { colourOf, drawingOf } = drawings;
  const plain = drawingOf(icon);
  if (!plain) throw new Error(`没有"${icon}"这个icon`);
  const isActive = Boolean(iconActive) && checked;
  const { shapes, box = 24 } = (isActive && iconActive ? drawingOf(iconActive) : plain) ?? { shapes: [] };
  const colour = isActive && iconActive ? colourOf(iconActive) : props.color || colourOf(icon);
  return (
    <Svg width={Number(size)} height={Number(size)} viewBox={`0 0 ${box} ${box}`} style={[FIRM, style]} aria-hidden>
      {shapes.map((shape) => (
        <Path key={shape.d} {...shape} {...(shape.strokeWidth ? { stroke: colour, fill: 'none' } : { fill: colour })} />
      ))}
    </Svg>
  );
});

const styles = StyleSheet.create({ sign: { textAlign: 'center' } });
