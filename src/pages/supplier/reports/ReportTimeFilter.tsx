import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { theme } from '@/kit/theme';

export interface ReportTime {
  /** A place in the list of options. */
  dateType: number;
  startTime: string;
  endTime: string;
}

export const NO_TIME: ReportTime = { dateType: 0, startTime: '', endTime: '' };

const OPTIONS = ['所有日期', '上周', '上月', '上季度', '自定义区间'];
const OWN_SPAN = 4;

interface ReportTimeFilterProps {
  before: ReportTime;
  onFilter: (time: ReportTime) => void;
}

function ReportTimeFilter({ before, onFilter }: ReportTimeFilterProps) {
  const [time, setTime] = useState(before);
  return (
    <>
      {OPTIONS.map((text, dateType) => (
        <ListRow
          key={text}
          title={text}
          accessory={time.dateType === dateType ? 'check' : 'none'}
          onPress={() => setTime({ ...time, dateType })}
        />
      ))}
      {time.dateType === OWN_SPAN ? (
        <View style={styles.span}>
          <DateSelect
            type="day"
            placeholder="请选择开始时间"
            currentDate={time.startTime}
            onChanged={(startTime) => setTime({ ...time, startTime })}
          />
          <Label type="gray" text=" - " />
          <DateSelect
            type="day"
            placeholder="请选择结束时间"
            currentDate={time.endTime}
            onChanged={(endTime) => setTime({ ...time, endTime })}
          />
        </View>
      ) : null}
      <FootBar>
        <Button size="lg" title="重置" onPress={() => setTime(NO_TIME)} />
        <Button size="lg" type="primary" title="确定" onPress={() => onFilter(time)} />
      </FootBar>
    </>
  );
}

/** Opens the choice of a span; it closes with a decision. */
export function openReportTimeFilter(before: ReportTime, taken: (time: ReportTime) => void): void {
  openSheet({
    title: '时间筛选',
    render: (close) => (
      <ReportTimeFilter
        before={before}
        onFilter={(time) => {
          close();
          taken(time);
        }}
      />
    ),
  });
}

const styles = StyleSheet.create({
  span: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    minHeight: 52,
    backgroundColor: theme.cardColor,
  },
});
