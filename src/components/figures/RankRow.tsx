import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { Label } from '@/kit/Label';
import { lineBelow, theme } from '@/kit/theme';

interface RankRowProps {
  /** Counted from 0. */
  at: number;
  /** How many are shown. */
  of: number;
  /** The stored picture, where the ranking is one of people. */
  face?: string;
  name?: string;
  /** The figures by which it was ranked. */
  children: ReactNode;
}

const BEST = 3;

/** A row of a ranking. */
export const RankRow = ({ at, of, face, name, children }: RankRowProps) => (
  <View style={[styles.row, at === 0 && styles.first, at === of - 1 && styles.last]}>
    <Label
      type={at < BEST ? 'danger' : 'gray'}
      size="lg"
      bold={at < BEST}
      number
      align="center"
      style={styles.rank}
      text={at + 1}
    />
    {face === undefined ? null : <Face path={face} />}
    <View style={[styles.body, at < of - 1 && lineBelow]}>
      <Label style={styles.name} text={name} />
      {children}
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 60,
    marginHorizontal: theme.cardGap,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  // Together they are one card.
  first: { borderTopLeftRadius: theme.cardRadius, borderTopRightRadius: theme.cardRadius },
  last: { borderBottomLeftRadius: theme.cardRadius, borderBottomRightRadius: theme.cardRadius },
  rank: { width: 28 },
  body: { flex: 1, flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch', gap: 16, paddingVertical: 8 },
  name: { flex: 1 },
});
