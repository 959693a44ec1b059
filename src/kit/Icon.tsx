import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Glyph } from './Glyph';
import { colourOf, drawingOf, type IconName } from './iconTable';

/** A name of the icon table; names that are worked out while the app runs pass too. */
type Name = IconName | (string & {});

export interface IconProps {
  icon?: Name;
  /** A second picture, shown in its own colours while `checked`. */
  iconActive?: Name;
  checked?: boolean;
  color?: string;
  size?: string | number;
  style?: StyleProp<ViewStyle>;
}

export function Icon({ icon = 'pruvo', iconActive, checked = false, color, size = 24, style }: IconProps) {
  const plain = drawingOf(icon);
  if (!plain) throw new Error(`没有"${icon}"这个icon`);
  const side = Number(size);
  const plainColour = color || colourOf(icon);
  if (!iconActive) return <Glyph data={plain} size={side} color={plainColour} style={style} />;
  const active = drawingOf(iconActive);
  return (
    <View style={style}>
      {!checked ? <Glyph data={plain} size={side} color={plainColour} /> : null}
      {checked && active ? <Glyph data={active} size={side} color={colourOf(iconActive)} /> : null}
    </View>
  );
}
