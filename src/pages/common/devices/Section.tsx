import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { sheetOnUse, theme } from '@/components/theme';

interface SectionProps {
  title: string;
  /** At the right end of the title's line. */
  side?: ReactNode;
  children: ReactNode;
}

/** A card with a heading. */
export function Section({ title, side, children }: SectionProps) {
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {side}
      </View>
      {children}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { borderRadius: theme.cardRadius, backgroundColor: theme.cardColor, overflow: 'hidden' },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
    },
    title: { color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '600' },
  }),
);
