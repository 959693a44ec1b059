import { type StyleProp, View, type ViewStyle } from 'react-native';
import { type JsxAST, parse, SvgAst } from 'react-native-svg';
import { type IconName, iconMarkup } from './iconTable';

export interface IconProps {
  icon?: IconName | (string & {});
  /** A second picture, shown in its own colours while `checked`. */
  iconActive?: IconName | (string & {});
  checked?: boolean;
  color?: string;
  size?: string | number;
  style?: StyleProp<ViewStyle>;
}

// Long lists draw the same few pictures again and again: each is read once.
const drawings = new Map<string, JsxAST | null>();

function drawing(name: string, colour?: string): JsxAST | null {
  const key = `${name} ${colour ?? ''}`;
  let found = drawings.get(key);
  if (found === undefined) {
    const markup = iconMarkup(name, colour);
    found = markup ? parse(markup) : null;
    drawings.set(key, found);
  }
  return found;
}

export function Icon({ icon = 'pruvo', iconActive, checked = false, color, size = 24, style }: IconProps) {
  const plain = drawing(icon, color);
  if (!plain) throw new Error(`没有"${icon}"这个icon`);
  const side = Number(size);
  if (!iconActive) return <SvgAst ast={plain} override={{ width: side, height: side, style }} />;
  return (
    <View style={style}>
      <SvgAst ast={checked ? drawing(iconActive) : plain} override={{ width: side, height: side }} />
    </View>
  );
}
