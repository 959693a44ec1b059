import { expect, it } from 'vitest';
import { numberText, readNumberText } from './numberText';

it.each([
  ['12.', 2, '12.', 12],
  ['.5', 2, '0.5', 0.5],
  ['007.50', 2, '7.50', 7.5],
  ['１２。５', 2, '12.5', 12.5],
  ['', 2, '', null],
  ['1.234', 2, undefined],
  ['5.', 0, undefined],
  ['abc.', 2, undefined],
  ['1.2.', 2, undefined],
  ['-3', 2, undefined],
])('typed as "%s" with %i decimals', (typed, digits, text, number?: number | null) => {
  expect(numberText(typed, digits)).toBe(text);
  if (text !== undefined) expect(readNumberText(text)).toBe(number);
});
