import { memo } from 'react';
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';

export type ShapeName = 'rows' | 'goods' | 'cards' | 'form' | 'figures';

/** Grey bars in place of texts. */
const Bar = ({ width, height = 14 }: { width: DimensionValue; height?: number }) => (
  <View style={[styles.bar, { width, height }]} />
);

const drawings: Record<ShapeName, { count: number; draw: () => React.ReactNode; isCard?: boolean }> = {
  rows: {
    count: 8,
    draw: () => (
      <View style={styles.row}>
        <View style={styles.fill}>
          <Bar width="55%" />
          <Bar width="80%" height={10} />
        </View>
      </View>
    ),
  },
  goods: {
    count: 6,
    draw: () => (
      <View style={styles.row}>
        <View style={styles.picture} />
        <View style={styles.fill}>
          <Bar width="80%" />
          <Bar width="50%" height={10} />
          <Bar width="30%" height={18} />
        </View>
      </View>
    ),
  },
  cards: {
    count: 5,
    isCard: true,
    draw: () => (
      <View style={styles.card}>
        <Bar width="60%" height={12} />
        <Bar width="40%" height={16} />
        <Bar width="75%" height={12} />
      </View>
    ),
  },
  form: {
    count: 8,
    draw: () => (
      <View style={[styles.row, styles.beside]}>
        <Bar width="20%" />
        <Bar width="35%" />
      </View>
    ),
  },
  figures: {
    count: 3,
    isCard: true,
    draw: () => (
      <View style={styles.card}>
        <Bar width="25%" height={16} />
        <View style={styles.beside}>
          <Bar width="28%" height={36} />
          <Bar width="28%" height={36} />
          <Bar width="28%" height={36} />
        </View>
      </View>
    ),
  },
};

/** The grey shape of a content that is on its way. */
export const Shape = memo(function Shape({ name }: { name: ShapeName }) {
  const { count, draw: Draw, isCard } = drawings[name];
  return (
    <View style={[styles.shape, isCard ? styles.cards : styles.sheet]} aria-hidden>
      {Array.from({ length: count }, (_, at) => (
        <Draw key={at} />
      ))}
    </View>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    shape: { margin: theme.cardGap },
    sheet: { borderRadius: theme.cardRadius, backgroundColor: theme.cardColor, paddingHorizontal: theme.cardPadding },
    cards: { gap: theme.cardGap },
    card: { gap: 14, padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
    row: { ...lineBelow, flexDirection: 'row', gap: 10, paddingVertical: 14 },
    beside: { flexDirection: 'row', justifyContent: 'space-between' },
    fill: { flex: 1, gap: 10 },
    picture: { width: 72, height: 72, borderRadius: 8, backgroundColor: theme.groundColor },
    bar: { borderRadius: 4, backgroundColor: theme.groundColor },
  }),
);
