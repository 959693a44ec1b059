import { Children, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';

interface FactProps {
  name: string;
  /** A text, or an element such as a price. */
  value?: string | number | ReactElement | null;
  /** Takes the whole line: addresses, reasons. */
  wide?: boolean;
}

/** A licence's number or the like, for which half a small phone's width is too little. */
const isLong = (value: FactProps['value']) =>
  typeof value === 'string' && value.split(/[^\w.@-]/).some((word) => word.length * enlarged() >= 18);

/** A fact of a record: its name in grey above it. */
export const Fact = ({ name, value, wide = isLong(value) }: FactProps) => (
  <View style={[styles.fact, wide && styles.wide]}>
    <Label type="gray" size="sm" text={name} />
    {typeof value === 'string' || typeof value === 'number' || !value ? (
      <Label number selectable text={value || value === 0 ? value : '-'} />
    ) : (
      value
    )}
  </View>
);

/** A record to read: its facts in two columns. */
export const Facts = ({ children }: { children: ReactNode }) => (
  <View style={styles.facts}>{Children.toArray(children)}</View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    facts: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      rowGap: 8,
      paddingHorizontal: theme.cardPadding,
      paddingBottom: theme.cardPadding,
    },
    fact: { width: '50%', paddingRight: 8 },
    wide: { width: '100%', paddingRight: 0 },
  }),
);
