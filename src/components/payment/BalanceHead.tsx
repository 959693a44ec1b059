import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

interface BalanceHeadProps {
  title: string;
  /** The number as it is to be read. */
  text: string | number;
  unit?: string;
  /** Under the figure: a period, a state. */
  note?: string;
  /** At the right end: what can be done with it. */
  children?: ReactNode;
}

/** The one amount that a page is about, on the brand's colour below the title bar. `UnderHead` puts a card into it. */
export const BalanceHead = ({ title, text, unit, note, children }: BalanceHeadProps) => (
  <View style={styles.head}>
    <View style={styles.texts}>
      <Label type="white" size="sm" text={title} />
      <Figure type="white" size="hero" text={text} unit={unit} />
      {note ? <Label type="white" size="sm" number text={note} /> : null}
    </View>
    {children}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 20,
      paddingTop: 8,
      paddingBottom: 17,
      // Leaves no line between it and the strip below.
      marginBottom: -1,
      backgroundColor: theme.primaryColor,
    },
    texts: { flex: 1, gap: 4 },
  }),
);
