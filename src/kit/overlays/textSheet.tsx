import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { TextArea, type TextAreaProps } from '@/kit/fields/TextArea';
import { theme } from '@/kit/theme';
import { openSheet, type SheetButton, type SheetOptions } from './Sheet';

interface TextSheetOptions extends Pick<SheetOptions, 'title' | 'closed'> {
  placeholder: string;
  /** What is typed for, where the placeholder doesn't say it in a word. */
  label?: string;
  /** What it is about. */
  head?: ReactNode;
  /** What stands in the field already, how much may, and how high it is. */
  field?: Pick<TextAreaProps, 'defaultValue' | 'maxLength' | 'showCount' | 'autoFocus' | 'style'>;
  /** A button gets what stands in the field, without blanks around it. */
  buttons: (Omit<SheetButton, 'press'> & { press?: (text: string, close: () => void) => void })[];
}

/** Asks for a reason or a remark. */
export function openTextSheet({
  placeholder,
  label = placeholder,
  head,
  field = {},
  buttons,
  ...sheet
}: TextSheetOptions): () => void {
  const { defaultValue = '' } = field;
  let typed = defaultValue;
  const change = (text: string) => {
    typed = text.trim();
  };
  return openSheet({
    ...sheet,
    isUnsent: () => typed !== defaultValue,
    render: () => (
      <>
        {head}
        <View style={styles.field}>
          <TextArea {...field} placeholder={placeholder} aria-label={label} onChangeText={change} />
        </View>
      </>
    ),
    buttons: buttons.map(({ press, ...button }) => ({ ...button, press: press && ((close) => press(typed, close)) })),
  });
}

const styles = StyleSheet.create({ field: { padding: theme.cardPadding } });
