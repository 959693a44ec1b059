import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DateSelect } from '@/kit/fields/DateSelect';
import { type DateKind, readParts, writeParts } from '@/kit/fields/dateParts';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { Icon } from '@/kit/Icon';
import { pageStyles } from '@/kit/pageStyles';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';

export type PeriodKind = Exclude<DateKind, 'time'>;

export interface SwitchTimeChooseProps {
  type?: PeriodKind;
  /** The period shown: "2024-08-15", "2024-08", "2024-3" (quarter) or "2024". */
  beginTime?: string;
  noDay?: boolean;
  onChanged?: (kind: PeriodKind, period: string) => void;
}

const all: { kind: PeriodKind; name: string }[] = [
  { kind: 'day', name: '日' },
  { kind: 'month', name: '月' },
  { kind: 'quarter', name: '季' },
  { kind: 'year', name: '年' },
];

/** The period of a report: its kind, and which one. */
export function SwitchTimeChoose({ type = 'day', beginTime = '', noDay, onChanged }: SwitchTimeChooseProps) {
  const buttons = noDay ? all.slice(1) : all;
  const [kind, setKind] = useState(type);
  const [held, hold] = useState({ beginTime, period: beginTime });
  if (held.beginTime !== beginTime) hold({ beginTime, period: beginTime });

  const change = (nextKind: PeriodKind, period: string) => {
    setKind(nextKind);
    hold({ beginTime, period });
    onChanged?.(nextKind, period);
  };

  return (
    <View style={styles.row}>
      <SwitchBtn
        array={buttons.map((button) => button.name)}
        activeIndex={buttons.findIndex((button) => button.kind === kind)}
        onSwitch={(at) => change(buttons[at].kind, writeParts(buttons[at].kind, readParts(buttons[at].kind, '')))}
      />
      <View style={pageStyles.pair}>
        <DateSelect
          type={kind}
          currentDate={held.period}
          placeholder="请选择时间"
          onChanged={(period) => change(kind, period)}
          style={styles.period}
        />
        <Icon icon="calendar" size={18} color={theme.textHint} />
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
    // As wide as a month: a shorter year would move the kinds under the finger.
    period: { minWidth: 58 * enlarged(), textAlign: 'right' },
  }),
);
