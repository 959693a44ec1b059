import { StyleSheet, View } from 'react-native';
import { Figure } from '@/kit/Figure';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label, type LabelSize } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface NamedFigure {
  name: string;
  text: string | number;
  unit?: string;
  icon?: IconName;
  /** Leads to what was counted. */
  onPress?: () => void;
}

interface FigureGridProps {
  figures: readonly NamedFigure[];
  /** How many stand beside one another; all of them without it. */
  columns?: number;
  size?: LabelSize;
}

/** Figures over their names. */
export const FigureGrid = ({ figures, columns = figures.length, size = 'xl' }: FigureGridProps) => (
  <View style={styles.grid}>
    {figures.map(({ name, text, unit, icon, onPress }) => (
      <Touch
        key={name}
        role={onPress ? 'link' : 'none'}
        disabled={!onPress}
        onPress={onPress}
        style={[styles.cell, { width: `${100 / columns}%` }]}
      >
        {icon ? <Icon icon={icon} size={22} color={theme.textSecond} /> : null}
        <Figure size={size} text={text} unit={unit} />
        <Label type="gray" size="sm" align="center" text={name} />
      </Touch>
    ))}
  </View>
);

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { alignItems: 'center', gap: 2, paddingHorizontal: 4, paddingVertical: 8 },
});
