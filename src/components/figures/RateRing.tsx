import { formatFloat } from '@/core/utils/numbers';
import { Echarts } from '@/kit/Echarts';
import { theme } from '@/kit/theme';
import { ringSeries, ringTitle } from './ring';

interface RateRingProps {
  /** In percent; above 100 the ring is full. */
  rate: number;
  /** What is reached: "销售完成率". */
  caption: string;
  height?: number;
}

/** How much of a goal is reached. */
export function RateRing({ rate, caption, height = 170 }: RateRingProps) {
  const part = Math.min(100, Math.max(0, rate || 0));
  const option = {
    title: ringTitle(`${formatFloat(rate || 0, 2)}%`, caption),
    series: {
      ...ringSeries(
        72,
        [
          { value: part, name: caption, itemStyle: { color: theme.linkColor } },
          { value: 100 - part, name: '', itemStyle: { color: theme.hairlineColor } },
        ].filter((one) => one.value > 0),
      ),
      name: caption,
      label: { show: false },
      silent: true,
    },
  };
  return <Echarts option={option} height={height} />;
}
