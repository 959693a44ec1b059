import { memo } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { type PriceFigures, priceFigures } from '@/models/goods/priceText';

export interface PriceProps extends PriceFigures {
  /** Side by side, or one under the other. */
  type?: 'horizontal' | 'vertical';
  /** A former price: struck through. */
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  /** The money's size and colour. */
  priceStyle?: StyleProp<TextStyle>;
  plusStyle?: StyleProp<TextStyle>;
}

const LARGE = 16;
const SMALL = 12;

/** How large the sign and the decimals stand beside an amount. */
const beside = (size: number) => Math.max(11, Math.round(size * 0.72));

/** One price, in money, points or both. */
export const Price = memo(function Price({
  type = 'horizontal',
  disabled,
  style,
  priceStyle,
  plusStyle,
  ...figures
}: PriceProps) {
  return (
    <View style={[type === 'vertical' ? styles.column : styles.row, style]}>
      {priceFigures(figures).map(({ isMoney, badge, runs }) => {
        const own = isMoney ? priceStyle : plusStyle;
        const size = StyleSheet.flatten(own)?.fontSize ?? (runs[0].small && !isMoney ? SMALL : LARGE);
        // A struck price steps back as a whole.
        const small = disabled || size <= SMALL ? undefined : { fontSize: beside(size) };
        const text = (
          <Text
            key={runs.map((run) => run.text).join('')}
            style={[styles.figure, { fontSize: size }, disabled && styles.struck, own]}
          >
            {runs.map((run) =>
              run.small && small ? (
                <Text key={run.text} style={small}>
                  {run.text}
                </Text>
              ) : (
                run.text
              ),
            )}
          </Text>
        );
        if (!badge) return text;
        return (
          <View key={badge} style={[styles.badged, type === 'horizontal' && styles.beside]}>
            <Text style={styles.badge}>{badge}</Text>
            {text}
          </View>
        );
      })}
    </View>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline' },
    column: { alignItems: 'center' },
    figure: { color: theme.priceColor, fontWeight: '600', ...tabular },
    struck: { fontWeight: '400', textDecorationLine: 'line-through' },
    badged: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    beside: { marginLeft: 3 },
    badge: {
      paddingHorizontal: 2,
      borderRadius: 3,
      overflow: 'hidden',
      backgroundColor: theme.primaryTint,
      color: theme.primaryOnTint,
      fontSize: 10,
      lineHeight: 14,
    },
  }),
);
