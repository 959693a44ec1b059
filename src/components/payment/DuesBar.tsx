import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import type { PagedList } from '@/core/flow/pagedList';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import type { ChosenDues } from '@/models/payment/dues';

interface DuesBarProps<T> {
  chosen: ChosenDues<T>;
  list: PagedList<T, string | null>;
  /** What the total is called. */
  name: string;
  /** How the chosen are counted: "单". */
  unit: string;
  button: string;
  isBusy: boolean;
  /** The choice has changed. */
  changed: () => void;
  pay: () => void;
}

/** The foot of a list whose rows are paid together: all or none, the total, the way to pay it. */
export function DuesBar<T>({ chosen, list, name, unit, button, isBusy, changed, pay }: DuesBarProps<T>) {
  const { amount, points, deducted } = chosen.total;
  return (
    <View style={[pageStyles.footer, styles.bar]}>
      {chosen.isSingle ? null : (
        <CheckBox title="全选" checked={chosen.hasList(list)} onChange={() => chosen.toggleList(list, changed)} />
      )}
      <View style={styles.total}>
        <Label type="gray" size="xs" number text={`${name}（${chosen.ids.length}${unit}）`} />
        <Price price={amount} grade={points} diGrade={deducted} />
      </View>
      <Button type="primary" size="lg" title={button} disabled={isBusy || chosen.isLoading} onPress={pay} />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: { gap: 12, paddingHorizontal: theme.cardPadding },
    total: { flex: 1, alignItems: 'flex-end' },
  }),
);
