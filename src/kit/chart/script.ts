/** A function for the chart page; its text travels, since phones keep no source of compiled functions. */
export interface ChartFunction {
  (): void;
  source: string;
}

/**
 * `formatter: chartFunction('function (p) { return chart.text(p.name) + "<br/>" + p.value; }')`. The text may use
 * nothing from outside but `chart.text`, which keeps names from becoming markup.
 */
export const chartFunction = (source: string): ChartFunction => Object.assign(() => {}, { source });

const oneLine = (text: string): string => text.replace(/[\r\n]+/g, '');

/** The option as script text: JSON in which functions stand as code. */
export function optionText(option: unknown): string {
  if (typeof option === 'function') {
    if (!('source' in option)) throw new Error('图表中的函数请用 chartFunction 以文本形式书写！');
    return oneLine(String(option.source));
  }
  if (typeof option === 'string') return JSON.stringify(oneLine(option));
  if (Array.isArray(option)) return `[${option.map((item) => optionText(item)).join(',')}]`;
  if (!option || typeof option !== 'object' || option instanceof Date) return JSON.stringify(option) ?? 'null';
  const members = Object.entries(option).filter(([, value]) => value !== undefined);
  return `{${members.map(([name, value]) => `${JSON.stringify(name)}:${optionText(value)}`).join(',')}}`;
}

/** Draws the chart for the first time and hears presses on it. */
export const ChartInitScript = ({ option }: { option?: object }): string => `chart.start(${optionText(option ?? {})})`;

/** The page in a phone's web view: a box for the chart and the library that ships with the app. */
export const index = (library: string): string => `<!DOCTYPE html>
<html lang="zh">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="initial-scale=1, minimum-scale=1, maximum-scale=3, user-scalable=no">
<style>html, body, #main { width: 100%; height: 100%; margin: 0; padding: 0; background: transparent; }</style>
</head>
<body>
<div id="main"></div>
<script>${library}</script>
<script>
var chart = chartPage.open(document.getElementById('main'), function (message) {
  window.ReactNativeWebView.postMessage(message);
});
</script>
</body>
</html>`;
