import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { useAsked } from '@/components/figures/Block';
import { SharePie } from '@/components/figures/SharePie';
import { type Done, reading } from '@/core/answer';
import { onWake } from '@/core/life/wake';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { Card } from '@/kit/Card';
import { Label, Run } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';
import type { PunchFigures, PunchStatus } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';

/** Of the user alone, or of everybody. */
type Kind = 'ownMonth' | 'day' | 'month';

interface Outside {
  Face?: string;
  UserName?: string;
}

interface ClockInStatisticBlockProps {
  type: Kind;
  /** A day ("yyyy-MM-dd") or a month ("yyyy-MM"). */
  dateTime: string;
  /** Another one has the figures of the same time loaded again; they stay until then. */
  round?: number;
}

const FIGURES = [
  ['Late', '迟到'],
  ['LeaveEarly', '早退'],
  ['CardMissing', '缺卡'],
  ['Miner', '旷工'],
  ['Normal', '正常'],
] as const;

function askFigures(type: Kind, dateTime: string, done: Done<PunchFigures>): void {
  if (type === 'ownMonth') SupplierWorkService.getClockInPersonalStatistics(dateTime, done);
  else if (type === 'month') SupplierWorkService.getClockInTeamStatistics(dateTime, done);
  else
    SupplierWorkService.getClockInTeamPunchStatistics(
      dateTime,
      reading((Commuting) => ({ Commuting }), done),
    );
}

/** How a period went: punches, who was out of the office, and leave. */
export function ClockInStatisticBlock({ type, dateTime, round = 0 }: ClockInStatisticBlockProps) {
  const isDay = type === 'day';
  const [woken, setWoken] = useState(0);
  // The page itself reads a day anew.
  useEffect(() => (isDay ? undefined : onWake(() => setWoken((times) => times + 1))), [isDay]);
  const when = [`${type} ${dateTime}`, round + woken] as const;
  const figures = useAsked<PunchFigures>((done) => askFigures(type, dateTime, done), ...when);
  const outside = useAsked<{ data?: Outside[] }>(
    (done) => (isDay ? SupplierWorkService.getClockInTeamOutStatistics(dateTime, done) : done(true, {})),
    ...when,
  );
  const absent = useAsked<Pick<PunchFigures, 'Leave'>>(
    (done) => (isDay ? SupplierWorkService.getClockInTeamCheckStatistics(dateTime, done) : done(true, {})),
    ...when,
  );

  const isOwn = type === 'ownMonth';
  const unit = isOwn ? '天' : '人';
  const open = (exceptionType: PunchStatus) =>
    NavigateHelper.navigate('ClockInList', {
      pageTitle: exceptionType === 'Out' ? '外出明细' : '上下班明细',
      queryMonth: dateTime,
      exceptionType,
      isPersonal: isOwn,
    });

  const { content, fault, load } = figures;
  if (!content) {
    if (!fault) return <Placeholder state="loading" shape="cards" />;
    return (
      <Card>
        <Placeholder state="failed" text={fault} again={load} />
      </Card>
    );
  }
  const { Commuting: counts = {}, Leave: leave = absent.content?.Leave } = content;
  const people = outside.content?.data ?? [];
  const [normal, wrong] = [num(counts.Normal), num(counts.NotNormal)];
  return (
    <View style={styles.cards}>
      <Card
        title={`上下班统计·${unit}`}
        side={isOwn ? null : <Label type="gray" size="sm" number text={`考勤人数 ${normal + wrong}`} />}
      >
        <SharePie
          total={normal + wrong}
          caption="考勤统计"
          unit={unit}
          height={220}
          shares={[
            { name: '正常', value: normal, color: theme.successColor },
            { name: '异常', value: wrong, color: '#F2A33A' },
          ]}
        />
        <View style={styles.row}>
          {FIGURES.map(([key, name]) => (
            <Touch key={key} role="link" style={styles.figure} onPress={() => open(key)}>
              <Label size="xl" bold number text={num(counts[key])} />
              <Label type="gray" size="sm" text={name} />
            </Touch>
          ))}
        </View>
      </Card>
      {people.length ? (
        <Card title="外出统计">
          <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.people}>
            <LongRows
              horizontal
              rows={people}
              draw={(one) => (
                <Touch role="link" style={styles.person} onPress={() => open('Out')}>
                  <Face path={one.Face} size={56} />
                  <Label size="sm" text={one.UserName} />
                </Touch>
              )}
            />
          </ScrollView>
        </Card>
      ) : null}
      {leave?.length ? (
        <Card title={`假勤统计·${unit}`}>
          <View style={[styles.row, styles.leave]}>
            {leave.map(({ key, value }) => (
              <View key={key} style={styles.kind}>
                <Label size="xl" bold number>
                  {value}
                  <Run type="gray" size="sm">
                    {unit}
                  </Run>
                </Label>
                <Label type="gray" size="sm" text={key} />
              </View>
            ))}
          </View>
        </Card>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    cards: { gap: theme.cardGap },
    row: { flexDirection: 'row', paddingBottom: theme.cardPadding },
    figure: { flex: 1, alignItems: 'center', gap: 2, minHeight: theme.touchSize },
    people: { gap: 16, paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
    person: { alignItems: 'center', gap: 6, width: 64 },
    leave: { flexWrap: 'wrap', rowGap: 12 },
    kind: { width: '25%', alignItems: 'center', gap: 2 },
  }),
);
