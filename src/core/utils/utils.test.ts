import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { ApiConfig } from '../config/apiConfig';
import { on } from '../events';
import { addCartCount, getCartCount, setCartCount } from '../site/cartCount';
import { calcDistDays, formatDateTime, getNextDate, getTimeDiff, stampDate, stampToTime, timeToStamp } from './dates';
import { getImageUrl, thumbImage } from './images';
import { formatFloat, isInteger, keepDecimal, toFloat, toInt } from './numbers';
import { compare, toUrlParameter } from './records';
import {
  decodeHtml,
  deUnicode,
  encodeHtml,
  format,
  getBackgroundImages,
  getUrlRelativePath,
  tidied,
  urlDecodeComponent,
} from './text';

describe('amounts', () => {
  test.each([
    [2.675, 2, undefined, 2.68],
    [1.005, 2, undefined, 1.01],
    [-2.5, 0, undefined, -2],
    [1.1, 2, 'ceil', 1.1],
    [1.231, 2, 'ceil', 1.24],
    [1.239, 2, 'floor', 1.23],
    [4.35, 2, 'floor', 4.35],
    [123456789012.35, 2, 'floor', 123456789012.35],
    [0.1 + 0.2 - 0.3, 2, undefined, 0],
    ['+7.50', 1, undefined, 7.5],
  ] as const)('%s to %s digits (%s) is %s', (value, digits, mode, expected) => {
    expect(toFloat(value, digits, 9, mode)).toBe(expected);
  });

  test.each(['12.5元', '1e3', '0x10', ' ', '', '1,000', '.5', '5.', null, undefined, true, [5], Number.NaN, 1e21])(
    '%j never becomes an amount',
    (value) => expect([toFloat(value, 2, 7), formatFloat(value), formatFloat(value, 2, 1)]).toEqual([7, '', 0]),
  );

  test('fixed text, number text and whole numbers', () => {
    expect([formatFloat(12.5), formatFloat(12.5, 2, 1), formatFloat('100', 2, 1)]).toEqual(['12.50', '12.5', '100']);
    expect(formatFloat(3.6, 0)).toBe(4);
    expect(formatFloat(-0.001)).toBe('0.00');
    expect([toInt(null, 5), toInt('7.6'), toInt(0, 5)]).toEqual([5, 8, 0]);
  });

  test('steps of a quantity', () => {
    expect(keepDecimal('ceil', 1.1, 2)).toBe(1.1);
    expect([isInteger(1.2, 0.4), isInteger('0.3', 0.1), isInteger(5, 2), isInteger(5, 0)]).toEqual([
      true,
      true,
      false,
      false,
    ]);
  });
});

describe('dates', () => {
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 8, 4, 9) }));
  afterEach(() => void vi.useRealTimers());

  test.each([
    ['2024-03-05 08:04:09', 'yyyy-MM-dd hh:mm:ss', '2024-03-05 08:04:09'],
    ['2024/3/5 8:04', 'MM月dd日 HH:mm', '03月05日 08:04'],
    ['2024-03-05T08:04:09.1234567', 'yy.M.d h:m s.f q', '24.3.5 8:4 9.123 1'],
    ['2024-03', undefined, ''],
    ['2024-13-05', undefined, ''],
    ['not a date', undefined, ''],
    [null, undefined, ''],
  ])('%s as %s', (value, template, expected) => expect(formatDateTime(value, template)).toBe(expected));

  test('server texts with a "Z" are local times', () => {
    expect(stampToTime('2024-03-05T08:04:09Z')).toBe('2024-03-05 08:04:09');
    expect(timeToStamp('2024-03-05T08:04:09Z')).toBe(Date.now());
    expect(calcDistDays('2024-03-03T08:04:09Z')).toBe(2);
  });

  test('a date before 2015 stands for none', () => {
    expect([stampDate('2014-12-31'), stampDate('0001-01-01T00:00:00')]).toEqual(['', '']);
    expect(stampDate('2015-01-01', 'yyyy-MM')).toBe('2015-01');
  });

  test('the time left', () => {
    expect(getTimeDiff(Date.now() + 90_061_500)).toEqual({ isEnd: false, days: 1, hours: 1, minutes: 1, seconds: 1 });
    expect(getTimeDiff('2024-03-05 08:04:09')).toMatchObject({ isEnd: true, seconds: 0 });
    expect(getTimeDiff('').isEnd).toBe(true);
  });

  test('the day so many days on', () => {
    expect([getNextDate('2024-02-28', 2), getNextDate('2024-01-01', -1)]).toEqual(['2024-03-01', '2023-12-31']);
  });
});

describe('texts', () => {
  test('placeholders', () => {
    expect(format('{0}_{1}_{2}', 2, 15, 3301)).toBe('2_15_3301');
    expect(format('{0}-{1}', '$&')).toBe('$&-{1}');
  });

  test('HTML and character references', () => {
    const text = `a & <b> "c" 'd'\n`;
    expect(decodeHtml(encodeHtml(text))).toBe(text);
    expect(decodeHtml('&amp;lt;')).toBe('<');
    expect(decodeHtml('a&lt;br/&gt;&gt;', true)).toBe('a<br/>>');
    expect(deUnicode('\\u4e2d&#x6587;&#128512;')).toBe('中文😀');
  });

  test('addresses', () => {
    expect(getUrlRelativePath('https://a.cn/b/backApp.html?x=//1')).toBe('/b/backApp.html');
    expect(getUrlRelativePath('https://a.cn')).toBe('');
    expect(urlDecodeComponent('100%')).toBe('100%');
    expect(toUrlParameter({ A: 1, b: '', c: 0 }, true, 'C')).toBe('a=1&b=');
  });

  test.each([
    ['138 0000 2046', '13800002046'],
    ['\u202d+86 138-0000-2046\u202c', '13800002046'],
    [' 林溪 便利店 ', '林溪 便利店'],
    ['0571-8800 2046', '0571-8800 2046'],
    ['2026 1230 9061', '2026 1230 9061'],
  ])('%s is meant as %s', (typed, meant) => expect(tidied(typed)).toBe(meant));

  test('background pictures count from two on', () => {
    const picture = '<p style="background-image:url(//a.cn/1.jpg)">';
    expect(getBackgroundImages(picture)).toEqual([]);
    expect(getBackgroundImages(`${picture}<i style="background-image:url(https://a.cn/2.jpg)">`)).toEqual([
      'http://a.cn/1.jpg',
      'https://a.cn/2.jpg',
    ]);
  });

  test.each([
    ['', 'ic_default'],
    ['/upload/1.jpg', 'http://img/upload/1.jpg'],
    ['../a.jpg', '../a.jpg'],
    ['https://a.cn/1.jpg', 'https://a.cn/1.jpg'],
    ['file:///data/1.jpg', 'file:///data/1.jpg'],
  ])('picture "%s" lies at %s', (path, uri) => {
    ApiConfig.imgDomain = 'http://img';
    expect([getImageUrl(path), thumbImage(path, 80, 80)]).toEqual([{ uri }, { uri }]);
  });
});

describe('records', () => {
  test('deep equality', () => {
    expect(compare({ a: [1, { b: 2 }], c: null }, { c: null, a: [1, { b: 2 }] })).toBe(true);
    expect([compare([1, 2], [2, 1]), compare({ a: undefined }, { b: undefined }), compare([], {})]).toEqual([
      false,
      false,
      false,
    ]);
  });
});

test('only a whole number reaches the cart badge', () => {
  const counts: number[] = [];
  const end = on('globalCartCount', (count: number) => void counts.push(count));
  for (const count of [3, 1.5, Number.NaN, 0]) setCartCount(count);
  end();
  expect(counts).toEqual([3, 0]);
});

test('the cart badge counts on after an hour without a change', () => {
  setCartCount(12);
  vi.setSystemTime(Date.now() + 2 * 3600000);
  addCartCount(1);
  expect(getCartCount()).toBe(13);
  vi.useRealTimers();
});
