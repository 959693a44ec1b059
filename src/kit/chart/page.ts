import * as echarts from 'echarts/dist/echarts.common.min';

// Everything that runs beside the chart. The browser loads this module when the first chart shows; phones get it as
// text for their web view (scripts/chartLibrary.mjs writes it to src/assets). The library's finished build is taken,
// as Metro does not join its parts rightly.

const TEXT = '#646A73';
const LINE = '#EBEDF0';
const label = { color: TEXT, fontSize: 11 };
const axis = { axisLabel: label, axisTick: { show: false }, nameTextStyle: label };

const look = {
  color: ['#2B6BD8', '#2F9E6E', '#F2A33A', '#8B5CF6', '#14A3A8', '#E879A6', '#94A3B8'],
  textStyle: {
    fontFamily: '-apple-system, "Segoe UI", Roboto, "Noto Sans CJK SC", "Microsoft YaHei", sans-serif',
  },
  legend: { top: 0, bottom: 'auto', textStyle: { color: TEXT, fontSize: 12 } },
  categoryAxis: { ...axis, axisLine: { lineStyle: { color: LINE } }, splitLine: { show: false } },
  valueAxis: { ...axis, axisLine: { show: false }, splitLine: { lineStyle: { color: LINE } } },
};

/** JSON text of a press: an object that appears again is left out, so records may refer back to themselves. */
function pressText(params: object): string {
  const seen = new WeakSet();
  return JSON.stringify({ ...params, event: undefined }, (_name, value) => {
    if (!value || typeof value !== 'object') return value;
    if (seen.has(value)) return undefined;
    seen.add(value);
    return value;
  });
}

/** The chart of one box, as the app's scripts see it. */
export function open(box: HTMLElement, post: (message: string) => void) {
  const chart = () => echarts.getInstanceByDom(box) ?? echarts.init(box, look, { locale: 'ZH' });
  const send = (types: string, payload: string) => post(JSON.stringify({ types, payload }));
  const watcher = new ResizeObserver(() => echarts.getInstanceByDom(box)?.resize());
  return {
    start(option: echarts.EChartsCoreOption) {
      chart().setOption({ aria: { enabled: true }, ...option });
      chart().on('click', (params) => send('ON_PRESS', pressText(params)));
      watcher.observe(box);
    },
    setOption(option: echarts.EChartsCoreOption, notMerge: boolean, lazyUpdate: boolean) {
      chart().setOption(option, notMerge, lazyUpdate);
    },
    /** For functions that answer with markup: a text from outside as plain text. */
    text: (value: unknown) => echarts.format.encodeHTML(String(value ?? '')),
    clear: () => chart().clear(),
    getImage: () => send('GET_IMAGE', chart().getDataURL()),
    close() {
      watcher.disconnect();
      echarts.getInstanceByDom(box)?.dispose();
    },
  };
}
