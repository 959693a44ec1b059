import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { ChosenDues } from '@/models/payment/dues';

export interface DueRowProps<T> {
  chosen: ChosenDues<T>;
  row: T;
  /** What screen readers call the row. */
  name?: string;
  title: string;
  note: string;
  /** A word beside the title: how it is paid. */
  mark?: string;
  /** What stands there where the row can't be chosen. */
  amount?: number;
  changed: () => void;
  /** Opens the document. */
  open?: () => void;
}

/** One of the documents that are paid together. */
export function DueRow<T>({ chosen, row, name = '', title, note, mark, amount, changed, open }: DueRowProps<T>) {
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
      <Touch disabled={!open} role={open ? 'link' : 'none'} onPress={open} style={styles.main}>
        <View style={styles.texts}>
          <View style={styles.title}>
            <Label size="sm" number text={title} />
            {mark ? <Tag tone="gray" text={mark} /> : null}
          </View>
          <Label type="gray" size="xs" number text={note} />
        </View>
        <Price price={due?.amount ?? amount} grade={due?.points} diGrade={due?.deducted} />
      </Touch>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      ...lineBelow,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 64,
      paddingHorizontal: theme.cardPadding,
      backgroundColor: theme.cardColor,
    },
    box: { width: 20 },
    main: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 64 },
    texts: { flex: 1, minWidth: 0, gap: 4, paddingVertical: 8 },
    title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  }),
);
