import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { beside } from '@/kit/Figure';
import { Label, type LabelSize, type LabelType, Run } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { type PriceFigures, priceFigures } from '@/models/goods/priceText';

export interface PriceProps extends PriceFigures {
  /** Side by side, or one under the other. */
  type?: 'horizontal' | 'vertical';
  /** A former price: struck through. */
  disabled?: boolean;
  /** How large the money stands; what is beside it follows. */
  size?: LabelSize;
  /** Red is for prices and the amount of one order; other sums are dark. */
  tone?: LabelType;
  /** What the price is for; it stays on the price's line. */
  unit?: string;
  style?: StyleProp<ViewStyle>;
}

/** One price, in money, points or both. */
export const Price = memo(function Price({
  type = 'horizontal',
  disabled,
  size = disabled ? 'xs' : 'lg',
  tone = disabled ? 'lightgray' : 'danger',
  unit,
  style,
  ...figures
}: PriceProps) {
  return (
    <View style={[type === 'vertical' ? styles.column : styles.row, style]}>
      {priceFigures(figures).map(({ isMoney, badge, runs }) => {
        const own = runs[0].small && !isMoney ? beside[size] : size;
        const text = (
          <Label
            key={runs.map((run) => run.text).join('')}
            type={tone}
            size={own}
            bold={!disabled}
            number
            struck={disabled}
          >
            {runs.map((run) =>
              // A struck price steps back as a whole.
              run.small && !disabled ? (
                <Run key={run.text} size={beside[own]}>
                  {run.text}
                </Run>
              ) : (
                run.text
              ),
            )}
          </Label>
        );
        if (!badge) return text;
        return (
          <View key={badge} style={[styles.badged, type === 'horizontal' && styles.beside]}>
            <Label type="accent" size="xxs" style={styles.badge} text={badge} />
            {text}
          </View>
        );
      })}
      {unit ? (
        <Label
          type={tone === 'danger' ? 'gray' : tone}
          size={disabled ? size : 'sm'}
          struck={disabled}
          text={`/${unit}`}
        />
      ) : null}
    </View>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline' },
    column: { alignItems: 'center' },
    badged: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    beside: { marginLeft: 3 },
    badge: { paddingHorizontal: 2, borderRadius: 3, overflow: 'hidden', backgroundColor: theme.primaryTint },
  }),
);
