import { Echarts } from '@/kit/Echarts';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';

interface Trend {
  name: string;
  values: readonly number[];
  /** Money is red and counted on the left, anything else blue and on the right beside money. */
  isMoney?: boolean;
  /** Over the axis: "销售额(元)". */
  unit?: string;
}

interface TrendChartProps {
  /** The days, months or other steps along the foot. */
  steps: readonly string[];
  lines: readonly Trend[];
  height?: number;
}

/** How figures went over a time: one or two lines with a scale each. */
export function TrendChart({ steps, lines, height = 220 }: TrendChartProps) {
  if (!lines.some(({ values }) => values.some(Boolean))) {
    return <Placeholder text="这段时间没有数据" style={{ minHeight: height }} />;
  }
  const isPair = lines.length > 1;
  const option = {
    grid: { left: 12, right: 12, top: isPair ? 52 : 16, bottom: 8, containLabel: true },
    legend: { show: isPair },
    tooltip: { trigger: 'axis', confine: true },
    xAxis: { type: 'category', boundaryGap: false, data: steps },
    // Both scales share the lines of the grid.
    yAxis: lines.map(({ unit }, at) => ({ type: 'value', name: unit, minInterval: 1, alignTicks: at > 0 })),
    series: lines.map(({ name, values, isMoney }, at) => {
      const color = isMoney ? theme.primaryColor : theme.linkColor;
      return {
        ...{ name, color, type: 'line', data: values, yAxisIndex: at },
        ...{ smooth: true, symbol: 'emptyCircle', symbolSize: 6, lineStyle: { width: 2 } },
        areaStyle: { opacity: isPair && !isMoney ? 0 : 0.08 },
      };
    }),
  };
  return <Echarts option={option} height={height} />;
}
