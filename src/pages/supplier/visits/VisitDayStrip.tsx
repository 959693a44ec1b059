import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { present } from '@/core/utils/clock';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';

export interface DayStripProps {
  year: number;
  month: number;
  /** 0: the whole month. */
  day: number;
  /** How many customers were visited, by day as "yyyyMMdd". */
  monthCounts: readonly { SignDate: string | number; ClientCount: number }[];
  dateChange: (year: number, month: number, day: number) => void;
}

const WEEK = ['日', '一', '二', '三', '四', '五', '六'];
const SHOWN = 7;
const two = (value: number) => String(value).padStart(2, '0');

/** The days of a month in a row, with what was done on each. */
export function VisitDayStrip({ year, month, day, monthCounts, dateChange }: DayStripProps) {
  const cell = useWindowDimensions().width / SHOWN;
  const strip = useRef<ScrollView>(null);
  const days = new Date(year, month, 0).getDate();
  const focus = day || present().getDate();

  useEffect(() => {
    // The chosen day stands fourth, with those before it in sight.
    const at = focus > days ? 0 : Math.max(0, focus - 4);
    const timer = setTimeout(() => strip.current?.scrollTo({ x: at * cell, animated: true }), 100);
    return () => clearTimeout(timer);
  }, [focus, days, cell]);

  const turn = (by: number) => {
    const to = new Date(year, month - 1 + by, 1);
    dateChange(to.getFullYear(), to.getMonth() + 1, 0);
  };
  const count = (of: number) =>
    monthCounts.find((one) => String(one.SignDate) === `${year}${two(month)}${two(of)}`)?.ClientCount ?? 0;

  return (
    <View>
      <View style={styles.head}>
        <Touch reach={12} aria-label="上个月" onPress={() => turn(-1)}>
          <Icon icon="left-line" size={22} color={theme.textInverse} />
        </Touch>
        <DateSelect
          type="month"
          currentDate={`${year}-${two(month)}`}
          show={(value) => `${Number(value.slice(0, 4))}年${Number(value.slice(5))}月`}
          onChanged={(value) => dateChange(Number(value.slice(0, 4)), Number(value.slice(5)), 0)}
          style={styles.month}
        />
        <Touch reach={12} aria-label="下个月" onPress={() => turn(1)}>
          <Icon icon="right-line" size={22} color={theme.textInverse} />
        </Touch>
      </View>
      <ScrollView ref={strip} horizontal showsHorizontalScrollIndicator={false} style={styles.strip}>
        <View style={styles.band} />
        {Array.from({ length: days }, (_, at) => at + 1).map((one) => {
          const visited = count(one);
          const isChosen = one === day;
          return (
            <Touch
              key={one}
              role="radio"
              aria-checked={isChosen}
              style={{ width: cell }}
              onPress={() => one !== day && dateChange(year, month, one)}
            >
              <View style={styles.week}>
                <Label type="white" size="sm" text={WEEK[new Date(year, month - 1, one).getDay()]} />
              </View>
              <View style={styles.day}>
                <View style={[styles.circle, isChosen && styles.chosen]}>
                  <Label type={isChosen ? 'white' : 'gray'} number text={one} />
                </View>
                <Label type="gray" size="xs" number text={visited || ' '} />
              </View>
            </Touch>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: 50,
      paddingHorizontal: 20,
      backgroundColor: theme.primaryColor,
    },
    month: { color: theme.textInverse },
    strip: { ...pageStyles.bgWhite, flexGrow: 0 },
    band: {
      position: 'absolute',
      top: 0,
      left: 0,
      right: 0,
      height: 26 * enlarged(),
      backgroundColor: theme.primaryColor,
    },
    week: { alignItems: 'center', height: 26 * enlarged() },
    day: { alignItems: 'center', paddingTop: 8, paddingBottom: 4 },
    circle: { width: 30, height: 30, borderRadius: 15, alignItems: 'center', justifyContent: 'center' },
    chosen: { backgroundColor: theme.primaryColor },
  }),
);
