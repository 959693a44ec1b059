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
  const rate = 'Math.round(p.percent * 10) / 10 + "%"';
  // Up to six parts are all named below, on two lines. Of more the larger ones bear their names.
  const isNamed = parts.length > 6;
  const label = isNamed ? `chart.text(p.name) + "\\n" + ${rate}` : percent ? rate : value;
  // The names take room from below.
  const middle = parts.length > 3 && !isNamed ? height * 0.44 : height / 2;
  const option = {
    title: { ...ringTitle(String(total), caption), top: middle - 15 },
    legend: { show: !isNamed, top: 'auto', bottom: 0, itemWidth: 14 },
    tooltip: {
      trigger: 'item',
      confine: true,
      formatter: chartFunction(`function (p) { return chart.text(p.name) + " : " + ${value}; }`),
    },
    series: {
      ...ringSeries(
        isNamed ? 46 : 52,
        parts.map(({ color, ...one }) => ({ ...one, ...(color && { itemStyle: { color } }) })),
      ),
      center: ['50%', middle],
      label: { formatter: chartFunction(`function (p) { return ${label}; }`), fontSize: 11 },
      // Many small parts would write over one another; a press names each.
      minShowLabelAngle: 8,
      labelLine: { length: 8, length2: isNamed ? 2 : 8 },
    },
  };
  return <Echarts option={option} height={height} />;
}
