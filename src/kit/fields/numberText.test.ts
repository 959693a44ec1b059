import { expect, it } from 'vitest';
import { numberText, readNumberText } from './numberText';

it.each([
  ['', 2, '', null],
  ['12.', 2, '12.', 12],
  ['.5', 2, '0.5', 0.5],
  ['007.50', 2, '7.50', 7.5],
  ['1.005', 2, '1.00', 1],
  ['１２。５', 2, '12.5', 12.5],
  ['12.5', 0, '12.', 12],
  ['1.2.3', 2, '1.2.', 1.2],
  ['12..5', 2, '12.5', 12.5],
  ['-5', 2, '-', null],
  ['1,234.50', 2, '1234.50', 1234.5],
  ['12,345,678', 0, '12345678', 12345678],
  ['12,5', 0, '12,5', null],
  ['0,500', 3, '0,50', null],
  ['8我5', 2, '85', 85],
  ['8 5', 2, '85', 85],
])('typed as "%s" with %i decimals it shows "%s" and is %s', (keys, digits, text, number) => {
  expect([...keys].reduce((shown, key) => numberText(shown + key, shown, digits), '')).toBe(text);
  expect(readNumberText(text)).toBe(number);
});

it.each([
  ['¥1,234.50', '1234.50'],
  [' 1,234\n', '1234'],
  ['12.345', '12.34'],
  ['1.234,50', '8'],
  ['-5', '8'],
  ['−5', '8'],
  ['(5)', '8'],
])('pasted over 8, %s leaves %s', (text, shown) => expect(numberText(text, '8', 2)).toBe(shown));
