import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { thisPeriod } from '@/components/figures/PeriodHead';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { pickDate } from '@/kit/fields/DateSelect';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import type { Period } from '@/services/figures/clerkReports';

interface SignBookFilterProps {
  period: Period;
  onFilter: (period: Period) => void;
}

const ways = [
  { name: '按日', kind: 'day' },
  { name: '按月', kind: 'month' },
  { name: '按季', kind: 'quarter' },
  { name: '按年', kind: 'year' },
] as const;

/** The period that visits are counted in. */
export function SignBookFilter({ period, onFilter }: SignBookFilterProps) {
  const [chosen, choose] = useState(period);
  return (
    <FilterFrame onReset={() => choose(thisPeriod())} onConfirm={() => onFilter(chosen)}>
      <Label bold style={styles.title} text="统计方式" />
      <View style={styles.ways}>
        {ways.map(({ name }, at) => {
          const dateType = (at + 1) as Period['dateType'];
          const isOn = dateType === chosen.dateType;
          return (
            <ChoseItem key={name} text={name} checked={isOn} onPress={() => isOn || choose(thisPeriod(dateType))} />
          );
        })}
      </View>
      <ListRow
        title="统计时间"
        detail={chosen.dateTime}
        placeholder="请选择时间"
        onPress={() =>
          pickDate(ways[chosen.dateType - 1].kind, chosen.dateTime, (dateTime) => choose({ ...chosen, dateTime }))
        }
      />
    </FilterFrame>
  );
}

const styles = StyleSheet.create({
  title: { padding: theme.cardPadding, paddingBottom: 4 },
  ways: { flexDirection: 'row', flexWrap: 'wrap', padding: 8 },
});
