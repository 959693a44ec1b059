import { StyleSheet, View } from 'react-native';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { monthGrid, nextMonth } from '@/models/office/calendar';
import type { PunchDay } from '@/services/office/punching';

interface ClockInCalendarProps {
  /** The chosen day ("yyyy-MM-dd"), or a month ("yyyy-MM"): then no days are shown. */
  date: string;
  /** What was wrong on the days of the month; they get a dot. */
  dayCounts?: readonly PunchDay[];
  /** Hands on another day; a step or choice of a month gives its first one. */
  dateChange: (date: string) => void;
  /** Leads to the report of the month. */
  clickReport?: () => void;
}

const TITLES = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'];

const two = (value: unknown) => String(Number(value)).padStart(2, '0');

const isAbnormal = ({ Absences, Arrival, Departures, Miss }: PunchDay) =>
  [Absences, Arrival, Departures, Miss].some((count) => Number(count) > 0);

const monthText = (month: string) => `${Number(month.slice(0, 4))}年${Number(month.slice(5, 7))}月`;

/** The month in which attendance is looked at, and its days. */
export function ClockInCalendar({ date, dayCounts = [], dateChange, clickReport }: ClockInCalendarProps) {
  const month = date.slice(0, 7);
  const isDay = date.length > 7;
  const choose = (to: string) => dateChange(isDay ? `${to}-01` : to);
  const dots = new Set(dayCounts.filter(isAbnormal).map((one) => `${one.Year}-${two(one.Month)}-${two(one.Day)}`));
  const step = (by: number) => (
    <Touch aria-label={by < 0 ? '上个月' : '下个月'} style={styles.step} onPress={() => choose(nextMonth(month, by))}>
      <Icon icon={by < 0 ? 'left-line' : 'right-line'} size={20} color={theme.textSecond} />
    </Touch>
  );
  return (
    <Card>
      <View style={styles.head}>
        {step(-1)}
        <DateSelect type="month" currentDate={month} show={monthText} onChanged={choose} style={styles.month} />
        {step(1)}
        {clickReport ? <Button size="sm" title="月报" style={styles.report} onPress={clickReport} /> : null}
      </View>
      {isDay ? (
        <View style={styles.days}>
          {TITLES.map((title) => (
            <View key={title} style={styles.title}>
              <Label type="gray" size="sm" text={title} />
            </View>
          ))}
          {monthGrid(month).map((one) => {
            const isChosen = one.date === date;
            const hasDot = one.isThisMonth && dots.has(one.date);
            return (
              <Touch
                key={one.date}
                aria-label={hasDot ? `${one.date}，有异常` : one.date}
                aria-selected={isChosen}
                style={styles.day}
                onPress={() => dateChange(one.date)}
              >
                <View style={[styles.round, isChosen && styles.chosen]}>
                  <Label
                    number
                    type={isChosen ? 'white' : one.isThisMonth ? 'default' : 'off'}
                    bold={isChosen}
                    text={one.day}
                  />
                </View>
                {hasDot ? <Badge type="dot" style={styles.dot} /> : null}
              </Touch>
            );
          })}
        </View>
      ) : null}
    </Card>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', height: theme.headingHeight },
    // With large letters on a narrow phone the report's button reaches as far as the arrow.
    step: {
      width: theme.touchSize,
      height: theme.touchSize,
      alignItems: 'center',
      justifyContent: 'center',
      zIndex: 1,
    },
    month: { fontWeight: '600', minWidth: 90, textAlign: 'center' },
    report: { position: 'absolute', right: theme.cardPadding },
    days: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 6, paddingBottom: 6 },
    title: { width: `${100 / 7}%`, height: 30, alignItems: 'center', justifyContent: 'center' },
    day: { width: `${100 / 7}%`, height: theme.touchSize, alignItems: 'center', paddingTop: 3 },
    round: { width: 30, height: 30, borderRadius: 15, alignItems: 'center', justifyContent: 'center' },
    chosen: { backgroundColor: theme.primaryColor },
    dot: { width: 5, height: 5, marginTop: 1, backgroundColor: theme.warningColor },
  }),
);
