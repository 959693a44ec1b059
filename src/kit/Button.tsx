import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Label, type LabelSize, type LabelType } from './Label';
import { Touch, type TouchProps } from './Touch';
import { theme } from './theme';

/**
 * One solid button a page says what it is for: `primary`. In rows the next step is `secondary`, the rest `default`.
 * `gray` can't be pressed any more, `link` and `quiet` are texts.
 */
export type ButtonType = 'default' | 'primary' | 'secondary' | 'danger' | 'gray' | 'defgray' | 'link' | 'quiet';
export type ButtonSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends Omit<TouchProps, 'reach'> {
  title?: ReactNode;
  type?: ButtonType;
  size?: ButtonSize;
  /** The outlined form of the light kinds; a filled button stays filled. */
  isline?: boolean;
  numberOfLines?: number;
}

export function Button({
  title,
  type = 'default',
  size = 'md',
  isline,
  numberOfLines = 1,
  style,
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
        { minHeight: measure.height, paddingHorizontal: look.ground === 'transparent' ? 4 : measure.inside },
        { backgroundColor: look.ground, borderColor: isline ? look.line : look.ground },
        disabled && styles.off,
        style,
      ]}
    >
      {isText ? (
        <Label
          type={look.text}
          size={measure.font}
          bold={type === 'primary' || type === 'danger'}
          number
          align="center"
          numberOfLines={numberOfLines}
        >
          {content}
        </Label>
      ) : (
        content
      )}
    </Touch>
  );
}

interface Look {
  ground: string;
  text: LabelType;
  line: string;
}

const looks: Record<ButtonType, Look> = {
  primary: { ground: theme.primaryColor, text: 'white', line: theme.primaryColor },
  danger: { ground: theme.priceColor, text: 'white', line: theme.priceColor },
  secondary: { ground: theme.primaryTint, text: 'accent', line: theme.primaryColor },
  default: { ground: theme.groundColor, text: 'default', line: theme.textDisabled },
  defgray: { ground: theme.groundColor, text: 'default', line: theme.textDisabled },
  gray: { ground: theme.groundColor, text: 'gray', line: theme.textDisabled },
  link: { ground: 'transparent', text: 'link', line: 'transparent' },
  quiet: { ground: 'transparent', text: 'gray', line: 'transparent' },
};

const sizes: Record<ButtonSize, { height: number; inside: number; font: LabelSize }> = {
  sm: { height: 30, inside: 14, font: 'sm' },
  md: { height: 36, inside: 16, font: 'md' },
  lg: { height: theme.buttonHeight, inside: 20, font: 'lg' },
};

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
    borderWidth: theme.hairline,
  },
  off: { opacity: 0.4 },
});
