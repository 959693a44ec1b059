import { Icon } from './Icon';
import type { IconName } from './iconTable';

const families: Record<string, Record<string, IconName>> = {
  fontAwesome: { play: 'play-fill', pause: 'pause-fill' },
  oneIcon: { add: 'add-line', close: 'close-line' },
};

export interface FontIconProps {
  /** Family and glyph, as in "fontAwesome|play". */
  name: string;
  size: number;
  color: string;
}

/** One glyph of an icon family. */
export function FontIcon({ name, size, color }: FontIconProps) {
  const [family, glyph] = name.split('|');
  if (glyph === undefined) throw new Error('name 解析错误！');
  const glyphs = families[family];
  if (!glyphs) throw new Error('没有找到匹配的font库，请review代码！');
  return glyphs[glyph] ? <Icon icon={glyphs[glyph]} size={size} color={color} /> : null;
}
