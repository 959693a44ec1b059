import { StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/numbers';
import { Label, Run } from '@/kit/Label';

interface StockFiguresProps {
  /** Not known yet: a dash. */
  figures: readonly [name: string, quantity: number | null][];
}

/** Quantities of a goods beside one another: before, moved, after. */
export const StockFigures = ({ figures }: StockFiguresProps) => (
  <View style={styles.row}>
    {figures.map(([name, quantity]) => (
      <Label key={name} type="gray" size="sm" number>
        {name}：
        <Run type="default">{quantity === null ? '—' : formatFloat(quantity, wholesale.coreConfig.QuantityDigits)}</Run>
      </Label>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: 2, marginTop: 4 },
});
