import { expect, test } from 'vitest';
import { joinLines } from './joinLines';

const lines = (text: string) => text.split(' ').filter(Boolean);
const shown = (list: readonly string[]) => list.join(' ');

test.each([
  ['each changes a line', 'a1 b1', 'a2 b1', 'a1 b2', 'a2 b2'],
  ['each adds a line', 'a1', 'a1 b1', 'a1 c1', 'a1 b1 c1'],
  ['one deletes what the other leaves alone', 'a1 b1 c1', 'b1 c1', 'a1 b1 c2', 'b1 c2'],
  ['both do the same', 'a1 b1', 'a2', 'a2', 'a2'],
  ['the same goods stands there twice', 'a1 a5', 'a2 a5', 'a1 a6', 'a2 a6'],
  ['both change the same line', 'a1 b1', 'a2 b2', 'a3 b1', 'a2 b2', 'a3 b2'],
  ['one changes what the other deletes', 'a1 b1', 'a2 b1', 'b1', 'a2 b1', 'b1'],
])('%s', (_what, was, mine, theirs, own, other = own) => {
  const lists = { was: lines(was), mine: lines(mine), theirs: lines(theirs) };
  const joined = joinLines(lists, (line) => [line[0], line]);
  expect([shown(joined.mine), shown(joined.theirs), joined.isClear]).toEqual([own, other, own === other]);
});
