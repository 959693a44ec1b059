import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { format } from '@/core/utils/text';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import type { CartTotals } from '@/models/cart';

interface CartFooterProps {
  totals: Pick<CartTotals, 'money' | 'integral' | 'discount' | 'prices' | 'quantity'>;
  quantityDigits: number;
  allCheck: boolean;
  onCheckAll: (checked: boolean) => void;
  /** The buttons that work on many rows, in place of the sum. */
  manage?: { text: string; press: () => void; main?: boolean }[];
  isReady: boolean;
  submitStatus: boolean;
  onSubmit: () => void;
}

export function CartFooter(props: CartFooterProps) {
  const { totals, quantityDigits, allCheck, manage, isReady, submitStatus } = props;
  const { money, integral, discount, prices, quantity } = totals;
  // The sum and what it is short of `prices` are read together: half a cent rounds only one of them up.
  const off = toFloat(prices) - toFloat(money);
  return (
    <View style={[pageStyles.footerCart, styles.footer]}>
      <CheckBox checked={allCheck} title="全选" onChange={props.onCheckAll} />
      {manage ? (
        <View style={styles.manage}>
          {manage.map(({ text, press, main }) => (
            <Button
              key={text}
              title={text}
              type={main ? 'primary' : 'default'}
              onPress={press}
              style={styles.action}
              size="sm"
            />
          ))}
        </View>
      ) : (
        <>
          <View style={styles.sum} role="status">
            <Price price={money} grade={toFloat(integral, 0)} size="xl" style={styles.right} />
            {discount > 0 ? (
              <Label
                type="gray"
                size="xxs"
                number
                align="right"
                text={format('总额:{0} 已减{1}元', formatFloat(prices), formatFloat(off))}
              />
            ) : null}
          </View>
          <Button
            type="primary"
            title={submitStatus ? '提交中...' : `结算(${formatFloat(quantity, quantityDigits)})`}
            disabled={!isReady || submitStatus}
            onPress={props.onSubmit}
            style={styles.submit}
          />
        </>
      )}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    footer: { gap: 10, paddingHorizontal: theme.cardPadding },
    manage: { flex: 1, flexDirection: 'row', justifyContent: 'flex-end', gap: 6 },
    action: { flexShrink: 1, minHeight: 34, paddingHorizontal: 10 },
    sum: { flex: 1, minWidth: 0 },
    right: { justifyContent: 'flex-end' },
    submit: { minWidth: 110 },
  }),
);
