import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { beside } from '@/kit/Figure';
import { Label, type LabelSize, type LabelType, Run } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { sheetOnUse } from '@/kit/theme';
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
  /** More of it may cost another price: "起". */
  isFrom?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** One price, in money, points or both. */
export const Price = memo(function Price({
  type = 'horizontal',
  disabled,
  size = disabled ? 'xs' : 'lg',
  tone = disabled ? 'lightgray' : 'danger',
  unit,
  isFrom,
  style,
  ...figures
}: PriceProps) {
  const shown = priceFigures(figures);
  // What points take off the price stands behind its unit.
  const last = shown.filter(({ badge }) => !badge).length - 1;
  const behind = (isFrom ? '起' : '') + (unit ? `/${unit}` : '');
  const per = behind ? (
    <Label
      key="per"
      type={tone === 'danger' ? 'gray' : tone}
      size={disabled ? size : 'sm'}
      struck={disabled}
      style={shown.length > 1 && last >= 0 && styles.near}
      text={behind}
    />
  ) : null;
  return (
    <View style={[type === 'vertical' ? styles.column : styles.row, shown.length > 1 && styles.apart, style]}>
      {shown.map(({ isMoney, badge, runs }, at) => {
        const own = runs[0].small && !isMoney ? beside[size] : size;
        const text = (
          <Label key={at} type={tone} size={own} bold={!disabled} number struck={disabled}>
            {runs.map((run, place) =>
              // A struck price steps back as a whole.
              run.small && !disabled ? (
                <Run key={place} size={beside[own]}>
                  {run.text}
                </Run>
              ) : (
                run.text
              ),
            )}
          </Label>
        );
        if (!badge) return at === last ? [text, per] : text;
        return <Tag key={at} head={badge} text={runs.map((run) => run.text).join('')} />;
      })}
      {last < 0 ? per : null}
    </View>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    // With large letters the unit may stand below; the amount stays whole.
    row: { flexDirection: 'row', flexWrap: 'wrap', flexShrink: 1, alignItems: 'baseline' },
    apart: { columnGap: 4 },
    near: { marginLeft: -4 },
    column: { alignItems: 'center' },
  }),
);
