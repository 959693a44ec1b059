import { expect, it } from 'vitest';
import { nextStage } from './stages';
import { classNumber, colourOf, dataKeys, drawable, isReady, type Link, windowEnd, withData } from './widget';

const tools = { webDomain: 'https://m.x.cn', toItems: () => [] };

it('keeps what a phone draws', () => {
  const widget = (WidgetName: string | undefined, WidgetHeight: number) => ({ WidgetName, WidgetHeight });
  const kept = widget('Notice', 40);
  const others = [widget('Notice', 0), widget('FootBar', 50), widget('Live', 50), widget('undefined', 9)];
  expect(drawable([...others, widget(undefined, 9), kept])).toEqual([kept]);
});

it('loads data for two screens at a time, and only for parts that have some', () => {
  const widgets = [300, 500, 400, 600, 200].map((WidgetHeight, at) => ({ WidgetHeight, Keyword: `k${at}` }));
  expect([0, 4, 5].map((start) => windowEnd(widgets, start, 700))).toEqual([3, 4, 4]);
  const kinds = ['Search', 'Carousel', 'Title', 'Line', 'Video'].map((WidgetName) => ({ WidgetName, Keyword: 'a' }));
  expect(dataKeys(kinds)).toEqual(['a|Carousel', 'a|Video']);
});

it.each([
  ['show-2 wide', 2],
  ['show-0', 0],
  ['show-', 0],
  [undefined, 0],
])('reads the number of the class %s as %d', (classes, number) => {
  expect(classNumber(classes, 'show-')).toBe(number);
});

it.each([
  ['color: #C2301D; font-weight: bold', '#C2301D'],
  ['#666', '#666'],
  [undefined, ''],
])('reads the colour of %s', (style, colour) => expect(colourOf(style)).toBe(colour));

it('waits for data and a class', () => {
  const Datas: Link[] = [{}];
  const shown = [
    { WidgetName: 'Title', CssName: 'any' },
    { WidgetName: 'Picture', CssName: 'show-1', Datas },
    { WidgetName: 'Notice', Datas },
  ];
  const hidden = [{ WidgetName: 'Title' }, { WidgetName: 'Picture', Datas }, { WidgetName: 'Notice', Datas: [] }];
  expect([...shown, ...hidden].map(isReady)).toEqual([true, true, true, false, false, false]);
});

it.each([
  [`<img src="/a.png"><img src = 'b.png'>`, `<img src="https://m.x.cn/a.png"><img src = 'https://m.x.cn/b.png'>`],
  ['<img src="http://c.cn/d.png"><img src="data:image/png;base64,x">', ''],
])('finds the pictures of %s', (Content, found) => {
  const { Datas = [] } = withData({ WidgetName: 'Content' }, [{ Content }], tools);
  expect(Datas[0].Content).toBe(found || Content);
});

it('moves an activity on when its time has come', () => {
  const item = { showType: 0, downTime: 'start', endTime: 'end' } as Parameters<typeof nextStage>[0];
  const running = nextStage(item);
  expect(running).toMatchObject({ showType: 1, downTime: 'end' });
  expect([running, { ...running, showType: 2 }].map((one) => nextStage(one).showType)).toEqual([3, 3]);
});
