import add from '@iconify-icons/mingcute/add-line';
import close from '@iconify-icons/mingcute/close-line';
import pause from '@iconify-icons/mingcute/pause-fill';
import play from '@iconify-icons/mingcute/play-fill';
import { Glyph, type GlyphData } from './Glyph';

const families: Record<string, Record<string, GlyphData>> = {
  fontAwesome: { play, pause },
  oneIcon: { add, close },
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
  return glyphs[glyph] ? <Glyph data={glyphs[glyph]} size={size} color={color} /> : null;
}
