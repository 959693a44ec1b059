import { chartFunction, Echarts } from '@/kit/Echarts';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';

export interface Trend {
  name: string;
  values: readonly number[];
  /** Money is red and counted on the left, anything else blue and on the right beside money. */
  isMoney?: boolean;
  /** Over the axis: "销售额(元)". */
  unit?: string;
  /** Behind each value that is pressed: "单". */
  suffix?: string;
}

export interface TrendChartProps {
  /** The days, months or other steps along the foot. */
  steps: readonly string[];
  lines: readonly Trend[];
  /** Draws bars, for few steps that stand each for itself. */
  bars?: boolean;
  /** Lets the user look at a part of the time. */
  zooms?: boolean;
  height?: number;
}

/** The second of two lines that count alike. */
const SECOND = { money: '#F2A33A', count: '#14A3A8' };

/** How figures went over a time: lines of money, of counts, or of both with a scale each. */
export function TrendChart({ steps, lines, bars = false, zooms, height = 220 }: TrendChartProps) {
  if (!lines.some(({ values }) => values.some(Boolean))) {
    return <Placeholder text="这段时间没有数据" style={{ minHeight: height }} />;
  }
  const isMany = lines.length > 1;
  const scales = lines.filter((one, at) => lines.findIndex((other) => !other.isMoney === !one.isMoney) === at);
  const option = {
    grid: { left: 12, right: 12, top: isMany ? 52 : 16, bottom: zooms ? 44 : 8, containLabel: true },
    dataZoom: zooms && {
      id: 'dataZoomX',
      type: 'slider',
      filterMode: 'filter',
      height: 16,
      bottom: 14,
      brushSelect: false,
      showDataShadow: false,
    },
    legend: { show: isMany },
    tooltip: { trigger: 'axis', confine: true },
    xAxis: { type: 'category', boundaryGap: bars, data: steps },
    // Both scales share the lines of the grid.
    yAxis: scales.map(({ unit, isMoney }, at) => ({
      type: 'value',
      name: unit,
      alignTicks: at > 0,
      // Long names stay inside the chart.
      nameTextStyle: { align: at ? 'right' : 'left' },
      // Nothing is counted in halves.
      ...(!isMoney && {
        minInterval: 1,
        axisLabel: { formatter: chartFunction('function (value) { return value % 1 ? "" : value; }') },
      }),
    })),
    series: lines.map((line) => {
      const { name, values, isMoney, suffix } = line;
      const scale = scales.findIndex((one) => !one.isMoney === !isMoney);
      const first = isMoney ? theme.primaryColor : theme.linkColor;
      const color = scales[scale] === line ? first : SECOND[isMoney ? 'money' : 'count'];
      const told = suffix && {
        tooltip: { valueFormatter: chartFunction(`function (value) { return value + ${JSON.stringify(suffix)}; }`) },
      };
      const base = { name, color, data: values, yAxisIndex: scale, ...told };
      if (bars) return { ...base, type: 'bar', barMaxWidth: 18, itemStyle: { borderRadius: [3, 3, 0, 0] } };
      return {
        ...base,
        type: 'line',
        smooth: true,
        symbol: 'emptyCircle',
        symbolSize: 6,
        lineStyle: { width: 2 },
        areaStyle: { opacity: isMany && !isMoney ? 0 : 0.08 },
      };
    }),
  };
  return <Echarts option={option} height={height} />;
}
