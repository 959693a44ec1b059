import { theme } from '@/kit/theme';

/** What stands in the middle of a ring: a figure over its name. */
export const ringTitle = (text: string, subtext: string) => ({
  text,
  subtext,
  left: 'center',
  top: 'middle',
  itemGap: 4,
  // A long sum would run over the ring.
  textStyle: { color: theme.textColor, fontSize: Math.min(20, 200 / text.length), fontWeight: 'bold' },
  subtextStyle: { color: theme.textSecond, fontSize: 12 },
});

export const ringSeries = (inner: number, data: readonly object[]) => ({
  type: 'pie',
  radius: [`${inner}%`, `${inner + 14}%`],
  center: ['50%', '50%'],
  avoidLabelOverlap: true,
  itemStyle: { borderColor: theme.cardColor, borderWidth: 2 },
  data,
});
