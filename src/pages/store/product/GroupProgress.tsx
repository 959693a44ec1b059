import { StyleSheet, View } from 'react-native';
import { formatFloat } from '@/core/utils/numbers';
import { Label, type LabelType } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { DetailData } from './detailData';

/** How far a group buy has come on the ladder of its prices. */
export function GroupProgress({ data: { model, digits } }: { data: DetailData }) {
  const { unit, priceRules, groupPrice, groupNextQuantity, actualQuantity } = model;
  const count = (value?: number) => formatFloat(value ?? 0, digits.quantityDigits);
  const strong = (value: string | number, type?: LabelType) => <Label type={type} bold text={value} />;
  const reached = actualQuantity >= model.groupMinQuantity;
  return (
    <View style={styles.box}>
      <Label size="sm" number align="center">
        已拼{strong(count(actualQuantity))}
        {groupNextQuantity > 0 ? (
          <>
            {unit}，再拼{strong(count(groupNextQuantity))}
            {`${unit}${reached ? '，价格降至' : '，享受拼团价'}`}
            {strong(amountText(model.groupNextPrice, digits.priceDigits), 'danger')}
          </>
        ) : (
          <>
            {unit}，当前拼团价{strong(formatFloat(model.minPrice ?? 0, digits.priceDigits), 'danger')}
          </>
        )}
      </Label>
      {priceRules.length > 1 ? (
        <View style={styles.ladder}>
          <View style={styles.line} />
          {priceRules.map(({ MinQuantity, Price }) => {
            const on = Price === groupPrice;
            return (
              <View key={MinQuantity} style={styles.step}>
                <Label type="gray" size="xs" number text={`${count(MinQuantity)} ${unit}以上`} />
                <View style={[styles.dot, on && styles.dotOn]} />
                <Label
                  type={on ? 'white' : 'gray'}
                  size="xs"
                  number
                  style={[styles.price, on && styles.priceOn]}
                  text={amountText(Price, digits.priceDigits)}
                />
              </View>
            );
          })}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: 10, marginTop: 4, padding: 10, borderRadius: 8, backgroundColor: theme.fieldColor },
  ladder: { flexDirection: 'row' },
  line: { position: 'absolute', top: 27, left: 0, right: 0, height: 2, backgroundColor: theme.hairlineColor },
  step: { flex: 1, alignItems: 'center', gap: 6 },
  dot: { width: 12, height: 12, borderRadius: 6, backgroundColor: theme.textDisabled },
  dotOn: { backgroundColor: theme.priceColor },
  price: {
    paddingHorizontal: 8,
    borderRadius: 4,
    overflow: 'hidden',
    backgroundColor: theme.cardColor,

    lineHeight: 22,
  },
  priceOn: { backgroundColor: theme.priceColor },
});
