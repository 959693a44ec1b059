import { expect, it } from 'vitest';
import { readShape, type Shape } from './shapes';

const refused = undefined;

it.each<[Shape, ...[content: unknown, read: unknown][]]>([
  ['record', [{ a: 1 }, { a: 1 }], [null, refused], [[], refused], ['a', refused]],
  ['optional', [{ a: 1 }, { a: 1 }], [[{ a: 1 }], { a: 1 }], ['', null], [[], null], [3, refused], [['a'], refused]],
  ['list', [[1], [1]], [null, []], [{ a: 1 }, refused]],
  [
    'page',
    [
      { count: '3', data: [1] },
      { rows: [1], total: 3 },
    ],
    [{ data: null }, { rows: [], total: 0 }],
  ],
  [
    'page',
    [
      { TotalCount: 1, Data: [2] },
      { rows: [2], total: 1 },
    ],
    [[1], refused],
    [{ data: 'a' }, refused],
  ],
  ['text', [12, '12'], [null, ''], [{ a: 1 }, refused]],
  ['number', ['12', 12], [null, 0], ['many', refused], [[1], refused]],
])('reads content as a %s or not at all', (shape, ...cases) => {
  for (const [content, read] of cases) expect(readShape(shape, content)).toEqual(read);
});
