import { expect, test } from 'vitest';
import { readHtml } from './htmlText';

/** Paragraphs in brackets, a marked text as `b:text`. */
const show = (html: string) =>
  readHtml(html)
    .map(
      (runs) => `[${runs.map(({ text, tags }) => [...tags.filter((tag) => tag !== 'p'), text].join(':')).join('|')}]`,
    )
    .join('');

test.each([
  ['<p>好<b>很<i>甜</i></b>！</p>\n<div>再买</div>', '[好|b:很|b:i:甜|！][div:再买]'],
  ['<p>\n 3 < 5 &amp;&#x4e00; &unknown;</p>', '[3 |<| 5 &一 &unknown;]'],
  ['&yen;5&hellip;&frac12;&QUOT;', '[¥5…½"]'],
  ['<i>a</b>b</i><img src="x>y">c<br/>d', '[i:a|i:b|c|\n|d]'],
  ['<script>alert("<p>")</script><!-- <p> --><p></p>', ''],
])('%s', (html, text) => {
  expect(show(html)).toBe(text);
});
