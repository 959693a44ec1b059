import { useMemo } from 'react';
import { type TextStyle, View } from 'react-native';
import { Label, Run } from '@/kit/Label';
import { readHtml } from './htmlText';

type Stylesheet = Record<string, TextStyle | undefined>;

export interface HtmlTextViewProps {
  value?: string | null;
  /** Styles by element name, as `{ p: { fontSize: 14 } }`. */
  stylesheet?: Stylesheet;
}

const bold: TextStyle = { fontWeight: '600' };
const under: TextStyle = { textDecorationLine: 'underline' };
const struck: TextStyle = { textDecorationLine: 'line-through' };
const own: Stylesheet = {
  b: bold,
  strong: bold,
  h1: bold,
  h2: bold,
  h3: bold,
  h4: bold,
  h5: bold,
  h6: bold,
  i: { fontStyle: 'italic' },
  em: { fontStyle: 'italic' },
  u: under,
  s: struck,
  del: struck,
};

/** A short piece of the server's rich text, drawn as text; whole articles are for `Html`. */
export function HtmlTextView({ value, stylesheet = {} }: HtmlTextViewProps) {
  const blocks = useMemo(() => readHtml(value ?? ''), [value]);
  return (
    <View>
      {blocks.map((runs, at) => (
        <Label key={at}>
          {runs.map(({ text, tags }, place) => (
            <Run key={place} style={tags.map((tag) => [own[tag], stylesheet[tag]])}>
              {text}
            </Run>
          ))}
        </Label>
      ))}
    </View>
  );
}
