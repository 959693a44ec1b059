import { chartFunction, Echarts } from '@/kit/Echarts';
import { Placeholder } from '@/kit/lists/Placeholder';
import { ringSeries, ringTitle } from './ring';

export interface Share {
  name: string;
  value: number;
  /** Where it has a meaning; otherwise the chart's own colours follow each other. */
  color?: string;
}

interface SharePieProps {
  shares: readonly Share[];
  /** The sum, as it stands in the middle, and its name. */
  total: string | number;
  caption: string;
  /** Behind each value: "人". */
  unit?: string;
  /** Shows each part in percent. */
  percent?: boolean;
  height?: number;
}

/** What a sum consists of. */
export function SharePie({ shares, total, caption, unit = '', percent, height = 260 }: SharePieProps) {
  // A part of nothing would only add a label to the crowd.
  const parts = shares.filter((one) => one.value > 0);
  if (!parts.length) return <Placeholder text="暂无统计数据" style={{ minHeight: height }} />;
  const value = `p.value + ${JSON.stringify(unit)}`;
  const label = percent ? 'Math.round(p.percent * 10) / 10 + "%"' : value;
  // Up to six parts are all named, on two lines.
  const isScrolled = parts.length > 6;
  // The names take room from below.
  const middle = parts.length > 3 ? height * 0.44 : height / 2;
  const option = {
    title: { ...ringTitle(String(total), caption), top: middle - 15 },
    legend: { type: isScrolled ? 'scroll' : 'plain', top: 'auto', bottom: 0, itemWidth: 14 },
    tooltip: {
      ...{ trigger: 'item', confine: true },
      formatter: chartFunction(`function (p) { return chart.text(p.name) + " : " + ${value}; }`),
    },
    series: {
      ...ringSeries(
        52,
        parts.map(({ color, ...one }) => ({ ...one, ...(color && { itemStyle: { color } }) })),
      ),
      center: ['50%', middle],
      label: { formatter: chartFunction(`function (p) { return ${label}; }`), fontSize: 11 },
      // Many small parts would write over one another; a press names each.
      minShowLabelAngle: 8,
      labelLine: { length: 8, length2: 8 },
    },
  };
  return <Echarts option={option} height={height} />;
}
