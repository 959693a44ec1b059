import { expect, test } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { toPage, withWaterMark } from './htmlPage';

const body = (fragment: string) => /<body>(.*)<\/body>/s.exec(toPage(fragment))?.[1];

const one = '<p style="background-image:url(https://a.cn/1.jpg)">甲</p>';
const two = '<p style="background-image:url(//a.cn/2.jpg)">乙</p>';

test.each([
  ['第一行\x7f第二行', '第一行<br />第二行'],
  ['<p>甲</p>\x7f<p>乙</p>', '<p>甲</p><p>乙</p>'],
  ['undefined<p>甲</p>', '<p>甲</p>'],
  ['<meta HTTP-equiv=refresh content="0;url=//b.cn">', '<meta data-equiv=refresh content="0;url=//b.cn">'],
  [one, one],
  [
    one + two,
    '<img src="https://a.cn/1.jpg" style="width:100%;height:auto;"><img src="http://a.cn/2.jpg" style="width:100%;height:auto;">',
  ],
])('the page of %j', (fragment, expected) => {
  expect(body(fragment)).toBe(expected);
});

test.each([
  ['/a/$.jpg?v=2', '$1/mark$2', 'https://img.cn/mark/a/$.jpg'],
  ['/a/b.jpg?v=2', '', 'https://img.cn/a/b.jpg?v=2'],
])('the watermark of %j by %j', (path, template, expected) => {
  ApiConfig.imgDomain = 'https://img.cn';
  expect(withWaterMark(`https://img.cn${path}`, template)).toBe(expected);
  expect(withWaterMark('https://other.cn/a.jpg', template)).toBe('https://other.cn/a.jpg');
});
