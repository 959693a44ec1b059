import { View } from 'react-native';
import { Echarts } from '@/kit/Echarts';
import { pageStyles } from '@/kit/pageStyles';

const LINE = '#73B8F0';
const split = { show: true, lineStyle: { color: '#EBEDF0' } };

const option = {
  grid: { left: 50, right: 20, top: 30, bottom: 60 },
  xAxis: {
    type: 'category',
    data: ['01/03', '01/04', '01/05', '01/06', '01/07', '01/08', '01/09'],
    name: '入店人数趋势图',
    nameLocation: 'middle',
    nameGap: 34,
    splitLine: split,
  },
  yAxis: { type: 'value', splitLine: split },
  series: [
    {
      type: 'line',
      data: [200, 500, 300, 400, 599, 200, 100],
      lineStyle: { color: LINE },
      itemStyle: { color: LINE },
      areaStyle: { color: LINE, opacity: 0.1 },
    },
  ],
};

/** A chart to try the chart view with. */
export default function ChartTest() {
  return (
    <View style={pageStyles.container}>
      <Echarts option={option} height={300} />
    </View>
  );
}
