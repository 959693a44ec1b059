import { StyleSheet, View } from 'react-native';
import { type PeriodKind, SwitchTimeChoose } from '@/components/office/SwitchTimeChoose';
import type { DaySpan } from '@/kit/fields/DayRows';
import { readParts, writeParts } from '@/kit/fields/dateParts';
import { sheetOnUse, theme } from '@/kit/theme';
import type { Period } from '@/services/figures/clerkReports';

const KINDS: PeriodKind[] = ['day', 'month', 'quarter', 'year'];

/** The running day (1), month (2), quarter (3) or year (4). */
export function thisPeriod(dateType: Period['dateType'] = 2): Period {
  const kind = KINDS[dateType - 1];
  return { dateType, dateTime: writeParts(kind, readParts(kind, '')) };
}

/** The first and the last day of a period. */
export function daysOf({ dateType, dateTime }: Period): DaySpan {
  if (dateType === 1) return { beginTime: dateTime, endTime: dateTime };
  const [year, place = 1] = readParts(KINDS[dateType - 1], dateTime);
  const months = { 2: 1, 3: 3, 4: 12 }[dateType];
  const last = place * months;
  const day = (...parts: number[]) => writeParts('day', [year, ...parts]);
  return { beginTime: day(last - months + 1, 1), endTime: day(last, new Date(year, last, 0).getDate()) };
}

interface PeriodProps {
  period: Period;
  onChange: (period: Period) => void;
}

/** Which period a report is of. */
export const PeriodSwitch = ({ period, onChange, noDay }: PeriodProps & { noDay?: boolean }) => (
  <SwitchTimeChoose
    noDay={noDay}
    type={KINDS[period.dateType - 1]}
    beginTime={period.dateTime}
    onChanged={(kind, dateTime) => onChange({ dateType: (KINDS.indexOf(kind) + 1) as Period['dateType'], dateTime })}
  />
);

/** The period of a report, above what it tells. */
export const PeriodHead = (props: PeriodProps) => (
  <View style={styles.head}>
    <PeriodSwitch {...props} />
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: { paddingHorizontal: theme.cardPadding, paddingVertical: 8, backgroundColor: theme.cardColor },
  }),
);
