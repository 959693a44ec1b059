import type { Ref } from 'react';
import {
  type NativeSyntheticEvent,
  StyleSheet,
  TextInput,
  type TextInputChangeEventData,
  type TextInputProps,
} from 'react-native';
import { tidied } from '@/core/utils/text';
import { MOST_ENLARGED, tabular, theme } from '@/kit/theme';

/** What a changed field reports: its text under its own name, beside the platform's event. */
export interface InputChange {
  name?: string;
  text: string;
  nativeEvent: TextInputChangeEventData;
}

export interface InputProps extends Omit<TextInputProps, 'onChange'> {
  name?: string;
  size?: 'sm' | 'md' | 'lg';
  /** The text is an amount: red and strong as a price. */
  isPrice?: boolean;
  /** In a row of a form: no box of its own, the text at the right end. */
  bare?: boolean;
  onChange?: (event: InputChange) => void;
  ref?: Ref<TextInput>;
}

export function Input({
  name,
  size = 'md',
  bare,
  isPrice,
  style,
  onChange,
  onChangeText,
  editable,
  placeholder,
  ...others
}: InputProps) {
  // Keyboards put blanks around the name or phone number that they suggest.
  const isName = others.keyboardType === 'phone-pad' || others.autoComplete === 'username';
  const typed = (text: string) => (isName ? tidied(text) : text);
  return (
    <TextInput
      placeholderTextColor={theme.textHint}
      underlineColorAndroid="transparent"
      maxFontSizeMultiplier={MOST_ENLARGED}
      accessibilityLabel={placeholder}
      {...others}
      placeholder={placeholder}
      editable={editable}
      onChange={
        onChange &&
        (({ nativeEvent }: NativeSyntheticEvent<TextInputChangeEventData>) =>
          onChange({ name, text: typed(nativeEvent.text), nativeEvent }))
      }
      onChangeText={onChangeText && ((text) => onChangeText(typed(text)))}
      style={[
        styles.input,
        sizes[size] ?? sizes.md,
        editable === false && styles.off,
        bare && styles.bare,
        isPrice && styles.price,
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  input: {
    minWidth: 0,
    paddingVertical: 0,
    color: theme.textColor,
    fontFamily: theme.fontFamily,
    backgroundColor: theme.inputColor,
    borderWidth: theme.hairline,
    borderColor: theme.inputBorderColor,
    borderRadius: 6,
    // of the ring that a browser draws around the field in use
    outlineColor: theme.textHint,
  },
  off: { color: theme.textSecond },
  price: { color: theme.priceColor, fontSize: theme.labelFontSizeLG, fontWeight: '600', ...tabular },
  bare: {
    flex: 1,
    paddingHorizontal: 0,
    borderWidth: 0,
    backgroundColor: 'transparent',
    textAlign: 'right',
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
});

const sizes = StyleSheet.create({
  sm: { minHeight: 32, paddingHorizontal: 8, fontSize: theme.labelFontSizeSM },
  md: { minHeight: theme.buttonHeight, paddingHorizontal: 12, fontSize: theme.labelFontSizeMD },
  lg: { minHeight: theme.rowHeight, paddingHorizontal: 12, fontSize: 16 },
});
