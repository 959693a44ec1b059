import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TextArea } from '@/kit/fields/TextArea';
import { theme } from '@/kit/theme';
import { openSheet, type SheetButton, type SheetOptions } from './Sheet';

interface TextSheetOptions extends Pick<SheetOptions, 'title' | 'closed'> {
  placeholder: string;
  /** What is typed for, where the placeholder doesn't say it in a word. */
  label?: string;
  /** What it is about. */
  head?: ReactNode;
  /** A button gets what stands in the field, without blanks around it. */
  buttons: (Omit<SheetButton, 'press'> & { press?: (text: string, close: () => void) => void })[];
}

function Field({
  placeholder,
  label,
  onChange,
}: {
  placeholder: string;
  label: string;
  onChange: (t: string) => void;
}) {
  const [text, setText] = useState('');
  const change = (next: string) => {
    setText(next);
    onChange(next);
  };
  return (
    <View style={styles.field}>
      <TextArea value={text} placeholder={placeholder} aria-label={label} onChangeText={change} />
    </View>
  );
}

/** Asks for a reason or a remark; it starts empty every time. */
export function openTextSheet({
  placeholder,
  label = placeholder,
  head,
  buttons,
  ...sheet
}: TextSheetOptions): () => void {
  let typed = '';
  const change = (text: string) => {
    typed = text.trim();
  };
  return openSheet({
    ...sheet,
    render: () => (
      <>
        {head}
        <Field placeholder={placeholder} label={label} onChange={change} />
      </>
    ),
    buttons: buttons.map(({ press, ...button }) => ({ ...button, press: press && ((close) => press(typed, close)) })),
  });
}

const styles = StyleSheet.create({ field: { padding: theme.cardPadding } });
