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
  ['12,5', 2, '12,', 12],
  ['1.2.3', 2, '1.2.', 1.2],
  ['a5', 2, '5', 5],
  ['-5', 2, '-', null],
])('typed as "%s" with %i decimals it shows "%s" and is %s', (keys, digits, text, number) => {
  expect([...keys].reduce((shown, key) => numberText(shown + key, shown, digits), '')).toBe(text);
  expect(readNumberText(text)).toBe(number);
});

it.each([
  ['¥1,234.50', '1234.50'],
  ['12.345', '12.34'],
  ['-5', '8'],
  ['12,5', '8'],
])('pasted over 8, %s leaves %s', (text, shown) => expect(numberText(text, '8', 2)).toBe(shown));
