import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Price, type PriceProps } from '@/components/goods/Price';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

/** One of the white cards that the page consists of. */
export function Section({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      {title ? (
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

interface EntryProps {
  title?: ReactNode;
  /** Right of the title, before the arrow. */
  note?: ReactNode;
  onPress?: () => void;
  children?: ReactNode;
}

/** A row that leads on. */
export function Entry({ title, note, onPress, children }: EntryProps) {
  return (
    <Touch role={onPress ? 'link' : 'none'} disabled={!onPress} onPress={onPress} style={styles.entry}>
      {title ? <Text style={styles.entryTitle}>{title}</Text> : null}
      <View style={styles.entryBody}>{children}</View>
      {note ? <Text style={styles.note}>{note}</Text> : null}
      {onPress ? <Icon icon="arrow_right" size={16} color={theme.textHint} /> : null}
    </Touch>
  );
}

interface UnitPriceProps extends PriceProps {
  unit?: string;
  colour?: string;
  size?: number;
}

/** A price and what it is for. */
export function UnitPrice({ unit, colour, size = 16, disabled, ...figures }: UnitPriceProps) {
  const tone = colour ? { color: colour } : null;
  // Points beside money stand back.
  const plus = { fontSize: Number(figures.price) > 0 ? Math.max(12, size * 0.6) : size };
  const struck = disabled && styles.struck;
  return (
    <View style={styles.price}>
      <Price
        enableZero={false}
        {...figures}
        disabled={disabled}
        priceStyle={[{ fontSize: size }, tone]}
        plusStyle={[plus, tone]}
      />
      {unit ? <Text style={[styles.unit, tone, struck]}>/{unit}</Text> : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    section: {
      marginTop: theme.cardGap,
      marginHorizontal: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    title: {
      paddingTop: theme.cardPadding,
      paddingHorizontal: theme.cardPadding,
      color: theme.textColor,
      fontSize: theme.labelFontSizeMD,
      fontWeight: '600',
    },
    entry: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
      paddingVertical: 8,
    },
    entryTitle: { color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '600' },
    entryBody: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
    note: { color: theme.textSecond, fontSize: theme.labelFontSizeSM },
    price: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline' },
    unit: { color: theme.textSecond, fontSize: theme.labelFontSizeSM },
    struck: { textDecorationLine: 'line-through' },
  }),
);
