import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { theme } from './theme';

const colours = {
  default: 'labelDefaultColor',
  danger: 'labelDangerColor',
  success: 'labelSuccessColor',
  warning: 'labelWarningColor',
  gray: 'labelGrayColor',
  lightgray: 'labelLightGrayColor',
  link: 'labelLinkColor',
  white: 'labelWhiteColor',
} as const;

const sizes = {
  xl: 'labelFontSizeXL',
  lg: 'labelFontSizeLG',
  md: 'labelFontSizeMD',
  sm: 'labelFontSizeSM',
  xs: 'labelFontSizeXS',
} as const;

export type LabelType = keyof typeof colours;
export type LabelSize = keyof typeof sizes;

export interface LabelProps extends TextProps {
  type?: LabelType;
  size?: LabelSize;
  /** Takes the place of the children. */
  text?: string | number | null;
}

const looks = new Map<string, TextStyle>();

/** One style for each kind of label: there are thousands of them on the screens. */
function lookOf(type: LabelType, size: LabelSize): TextStyle {
  const key = `${type} ${size}`;
  let look = looks.get(key);
  if (!look) {
    look = StyleSheet.create({
      label: {
        overflow: 'hidden',
        backgroundColor: 'transparent',
        color: theme[colours[type] ?? colours.default],
        fontSize: theme[sizes[size] ?? sizes.md],
      },
    }).label;
    looks.set(key, look);
  }
  return look;
}

export function Label({
  type = 'default',
  size = 'md',
  text,
  numberOfLines = 1,
  style,
  children,
  ...others
}: LabelProps) {
  return (
    <Text
      role={others.onPress ? 'button' : undefined}
      {...others}
      numberOfLines={numberOfLines}
      style={[lookOf(type, size), style]}
    >
      {text ?? children}
    </Text>
  );
}
