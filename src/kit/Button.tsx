import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { FitLabel } from './FitLabel';
import type { LabelSize, LabelType } from './Label';
import { still } from './still';
import { Touch, type TouchProps } from './Touch';
import { theme } from './theme';

/**
 * One solid button a page says what it is for: `primary`. In rows the next step is `secondary`, the rest `default`.
 * `gray` can't be pressed any more, `link` and `quiet` are texts.
 */
export type ButtonType = 'default' | 'primary' | 'secondary' | 'danger' | 'gray' | 'defgray' | 'link' | 'quiet';
export type ButtonSize = 'sm' | 'md' | 'lg';

export interface ButtonProps extends Omit<TouchProps, 'reach' | 'once'> {
  title?: ReactNode;
  type?: ButtonType;
  size?: ButtonSize;
}

export const Button = still(function Button({
  title,
  type = 'default',
  size = 'md',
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
      once
      {...others}
      disabled={disabled}
      reach={(theme.touchSize - measure.height) / 2 + 1}
      style={[
        styles.button,
        { minHeight: measure.height, paddingHorizontal: look.ground === 'transparent' ? 4 : measure.inside },
        { backgroundColor: look.ground },
        disabled && type !== 'gray' && styles.off,
        style,
      ]}
    >
      {isText ? (
        <FitLabel
          type={look.text}
          size={measure.font}
          bold={type === 'primary' || type === 'danger'}
          number
          align="center"
        >
          {content}
        </FitLabel>
      ) : (
        content
      )}
    </Touch>
  );
});

interface Look {
  ground: string;
  text: LabelType;
}

const looks: Record<ButtonType, Look> = {
  primary: { ground: theme.primaryColor, text: 'white' },
  danger: { ground: theme.priceColor, text: 'white' },
  secondary: { ground: theme.primaryTint, text: 'accent' },
  default: { ground: theme.groundColor, text: 'default' },
  defgray: { ground: theme.groundColor, text: 'default' },
  gray: { ground: theme.groundColor, text: 'gray' },
  link: { ground: 'transparent', text: 'link' },
  quiet: { ground: 'transparent', text: 'gray' },
};

const sizes: Record<ButtonSize, { height: number; inside: number; font: LabelSize }> = {
  sm: { height: 30, inside: 14, font: 'sm' },
  md: { height: 36, inside: 16, font: 'md' },
  lg: { height: theme.buttonHeight, inside: 16, font: 'lg' },
};

const styles = StyleSheet.create({
  button: {
    // Pressed twice in a browser, its text would be marked.
    userSelect: 'none',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
  },
  off: { opacity: 0.4 },
});
