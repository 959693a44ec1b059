import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

interface CardProps {
  title?: string;
  /** Lets the samples flow side by side. */
  row?: boolean;
  /** Without inner space, for rows that bring their own. */
  flush?: boolean;
  children: ReactNode;
}

/** One group of samples. */
export function Card({ title, row, flush, children }: CardProps) {
  return (
    <View style={[styles.card, flush && styles.flush]}>
      {title ? <Label type="lightgray" size="sm" style={flush ? styles.flushTitle : null} text={title} /> : null}
      <View style={row ? styles.row : flush ? null : styles.column}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  flush: { padding: 0, gap: 0, overflow: 'hidden' },
  flushTitle: { padding: theme.cardPadding, paddingBottom: 4 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  column: { gap: 10 },
});
