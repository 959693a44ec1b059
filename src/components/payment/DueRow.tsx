import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import type { ChosenDues } from '@/models/payment/dues';

interface DueRowProps<T> {
  chosen: ChosenDues<T>;
  row: T;
  /** What screen readers call the row. */
  name?: string;
  title: string;
  note: string;
  /** What stands there where the row can't be chosen. */
  amount?: number;
  changed: () => void;
}

/** One of the documents that are paid together. */
export function DueRow<T>({ chosen, row, name = '', title, note, amount, changed }: DueRowProps<T>) {
  const [, due] = chosen.dueOf(row);
  return (
    <View style={styles.row}>
      {due ? (
        <CheckBox
          aria-label={`选择${name}`}
          checked={chosen.has(row)}
          onChange={() => {
            chosen.toggle(row);
            changed();
          }}
        />
      ) : (
        <View style={styles.box} />
      )}
      <View style={styles.texts}>
        <Label size="sm" number text={title} />
        <Label type="gray" size="xs" number text={note} />
      </View>
      <Price price={due?.amount ?? amount} grade={due?.points} />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 64,
      paddingHorizontal: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
    box: { width: 20 },
    texts: { flex: 1, gap: 4 },
  }),
);
