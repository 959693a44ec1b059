import { memo, type Ref } from 'react';
import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { MOST_ENLARGED, theme } from './theme';

const colours = {
  default: 'labelDefaultColor',
  /** Second rank: labels, details. */
  gray: 'labelGrayColor',
  /** Hints, on white only. */
  lightgray: 'labelLightGrayColor',
  /** Prices, the amount of one order, warnings. */
  danger: 'labelDangerColor',
  /** The chosen, and texts on the brand's tint. */
  accent: 'labelAccentColor',
  link: 'labelLinkColor',
  success: 'labelSuccessColor',
  warning: 'labelWarningColor',
  white: 'labelWhiteColor',
  /** Switched off. */
  off: 'labelOffColor',
} as const;

/** Font size (11, 12, 13, 15, 16, 18, 22, 30, 44), and how much higher a line is. */
const sizes = {
  /** Tags, axes. */
  xxs: ['labelFontSizeXXS', 1.45],
  /** Details of goods. */
  xs: ['labelFontSizeXS', 1.42],
  /** Grey labels, menus, small buttons. */
  sm: ['labelFontSizeSM', 1.46],
  /** Names, form rows, running text. */
  md: ['labelFontSizeMD', 1.47],
  /** Headings of cards (bold), prices. */
  lg: ['labelFontSizeLG', 1.44],
  /** Titles of pages, statistics. */
  xl: ['labelFontSizeXL', 1.44],
  xxl: ['labelFontSizeXXL', 1.36],
  /** The one amount that a page is about. */
  hero: ['labelFontSizeHero', 1.33],
  clock: ['labelFontSizeClock', 1.27],
} as const;

export type LabelType = keyof typeof colours;
export type LabelSize = keyof typeof sizes;

interface Look {
  type?: LabelType;
  size?: LabelSize;
  bold?: boolean;
  /** Figures of one width: they line up under one another and don't jump. What doesn't fit goes on below: none gets lost. */
  number?: boolean;
  /** Crossed out: a former price. */
  struck?: boolean;
  align?: 'left' | 'center' | 'right';
}

/** What a `ref` of a label holds. */
export type LabelRef = Text;

export interface LabelProps extends Look, TextProps {
  /** Takes the place of the children. */
  text?: string | number | null;
  ref?: Ref<Text>;
}

const looks = new Map<string, TextStyle>();

/** One style for each kind of label: there are thousands of them on the screens. */
function lookOf({ type, size, bold, number, struck, align }: Look): TextStyle {
  const key = `${type} ${size} ${bold} ${number} ${struck} ${align}`;
  let look = looks.get(key);
  if (!look) {
    const [font, height = 0] = size ? (sizes[size] ?? sizes.md) : [];
    look = StyleSheet.create({
      label: {
        ...(type && { color: theme[colours[type] ?? colours.default] }),
        ...(font && {
          fontFamily: theme.fontFamily,
          fontSize: theme[font],
          lineHeight: Math.round(theme[font] * height),
        }),
        ...(bold !== undefined && { fontWeight: bold ? '600' : '400' }),
        ...(number && { fontVariant: ['tabular-nums'] }),
        ...(struck !== undefined && { textDecorationLine: struck ? 'line-through' : 'none' }),
        ...(align && { textAlign: align }),
      },
    }).label;
    looks.set(key, look);
  }
  return look;
}

/** A figure that lost its end would be another one. */
type Whole = { number?: false } | { numberOfLines?: never };

/** Every text of the app. Its look has names; `style` is for its place on the page. */
export const Label = memo(function Label({
  type = 'default',
  size = 'md',
  bold,
  number,
  struck,
  align,
  text,
  adjustsFontSizeToFit: isFit,
  numberOfLines = isFit ? 1 : 0,
  style,
  children,
  ...others
}: LabelProps & Whole) {
  return (
    <Text
      role={others.onPress ? 'button' : undefined}
      // Browsers have `text-wrap` for it.
      lineBreakStrategyIOS="push-out"
      maxFontSizeMultiplier={MOST_ENLARGED}
      {...others}
      adjustsFontSizeToFit={isFit}
      numberOfLines={numberOfLines}
      style={[lookOf({ type, size, bold, number, struck, align }), style]}
    >
      {text ?? children}
    </Text>
  );
});

/** A piece of a `Label` that differs from it; what it doesn't name is the label's own. */
export function Run({ type, size, bold, number, struck, style, ...others }: Look & Omit<TextProps, 'numberOfLines'>) {
  return <Text {...others} style={[lookOf({ type, size, bold, number, struck }), style]} />;
}
