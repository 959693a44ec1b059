import { StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/numbers';
import { Label, Run } from '@/kit/Label';

export interface StockFiguresProps {
  /** Quantities, and texts for what is none; not known yet: a dash. */
  figures: readonly [name: string, value: number | string | null][];
}

const textOf = (value: number | string | null) =>
  typeof value === 'number' ? formatFloat(value, wholesale.coreConfig.QuantityDigits) : (value ?? '—');

/** Figures of a goods beside one another: what lay there before, what moved, what it cost. */
export const StockFigures = ({ figures }: StockFiguresProps) => (
  <View style={styles.row}>
    {figures.map(([name, value]) => (
      <Label key={name} type="gray" size="sm" number>
        {name}：<Run type="default">{textOf(value)}</Run>
      </Label>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: 2, marginTop: 4 },
});
