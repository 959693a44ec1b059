import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { Touch, type TouchProps } from './Touch';
import { theme } from './theme';

export type ButtonType = 'default' | 'primary' | 'secondary' | 'danger' | 'gray' | 'defgray' | 'link';
export type ButtonSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends Omit<TouchProps, 'reach'> {
  title?: ReactNode;
  type?: ButtonType;
  size?: ButtonSize;
  /** The outlined form of the light kinds; a filled button stays filled. */
  isline?: boolean;
  numberOfLines?: number;
  titleStyle?: StyleProp<TextStyle>;
}

export function Button({
  title,
  type = 'default',
  size = 'md',
  isline,
  numberOfLines = 1,
  style,
  titleStyle,
  children,
  disabled,
  ...others
}: ButtonProps) {
  const look = looks[type] ?? looks.default;
  const measure = sizes[size] ?? sizes.md;
  const content = title ?? children;
  const isText = typeof content === 'string' || typeof content === 'number' || Array.isArray(content);
  return (
    <Touch
      {...others}
      disabled={disabled}
      reach={(theme.touchSize - measure.height) / 2 + 1}
      style={[
        styles.button,
        { minHeight: measure.height, paddingHorizontal: type === 'link' ? 4 : measure.inside },
        { backgroundColor: look.ground, borderColor: look.border ?? (isline ? look.line : look.ground) },
        disabled && styles.off,
        style,
      ]}
    >
      {isText ? (
        <Text
          numberOfLines={numberOfLines}
          style={[
            styles.title,
            { color: look.text, fontSize: measure.font },
            type === 'primary' && styles.strong,
            titleStyle,
          ]}
        >
          {content}
        </Text>
      ) : (
        content
      )}
    </Touch>
  );
}

interface Look {
  ground: string;
  text: string;
  line: string;
  border?: string;
}

const looks: Record<ButtonType, Look> = {
  primary: { ground: theme.primaryColor, text: theme.textInverse, line: theme.primaryColor },
  danger: { ground: theme.priceColor, text: theme.textInverse, line: theme.priceColor },
  secondary: { ground: theme.primaryTint, text: theme.primaryOnTint, line: theme.primaryColor },
  default: { ground: theme.cardColor, text: theme.textColor, line: theme.textDisabled, border: theme.textDisabled },
  defgray: { ground: theme.groundColor, text: theme.textColor, line: theme.textDisabled },
  gray: { ground: theme.hairlineColor, text: theme.textSecond, line: theme.textDisabled },
  link: { ground: 'transparent', text: theme.linkColor, line: 'transparent' },
};

const sizes: Record<ButtonSize, { height: number; inside: number; font: number }> = {
  sm: { height: 28, inside: 12, font: theme.labelFontSizeSM },
  md: { height: 36, inside: 16, font: theme.labelFontSizeMD },
  lg: { height: theme.buttonHeight, inside: 20, font: 16 },
};

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
    borderWidth: theme.hairline,
  },
  title: { textAlign: 'center' },
  strong: { fontWeight: '600' },
  off: { opacity: 0.4 },
});
