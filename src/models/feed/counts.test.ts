import { expect, it } from 'vitest';
import { likeText } from './counts';

it.each([
  [undefined, '0'],
  [10_000, '10000'],
  [10_001, '1.00万'],
  [12_345, '1.23万'],
])('%s likes read %s', (count, text) => expect(likeText(count)).toBe(text));
