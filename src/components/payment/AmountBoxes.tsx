import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';

/** Without an amount it is not known yet. */
export type NamedAmount = readonly [name: string, amount: number | undefined];

export const knownAmount = (amount: number | undefined): string => (amount === undefined ? '-' : amountText(amount));

/** Sums side by side; a pressed one takes more room, for long amounts. */
export function AmountBoxes({ amounts }: { amounts: readonly NamedAmount[] }) {
  const [wide, setWide] = useState<string | null>(null);
  return (
    <View style={styles.boxes}>
      {amounts.map(([name, amount]) => (
        <Touch
          key={name}
          aria-expanded={wide === name}
          onPress={() => setWide(wide === name ? null : name)}
          style={[styles.box, wide === name && styles.wide]}
        >
          <Figure text={knownAmount(amount)} size="lg" />
          <Label type="gray" size="sm" align="center" text={name} />
        </Touch>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    boxes: { ...lineBelow, flexDirection: 'row', paddingVertical: theme.cardPadding },
    box: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2, paddingHorizontal: 4 },
    wide: { flex: 3 },
  }),
);
