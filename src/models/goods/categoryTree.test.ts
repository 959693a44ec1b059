import { expect, it } from 'vitest';
import type { Category } from '@/core/site/loaders';
import { markCategory, NO_CATEGORY } from './categoryTree';

const category = (Id: number, ...Children: Category[]): Category => ({
  Id,
  CateName: '',
  ParentId: 0,
  TypeId: 0,
  Children,
});
const tree = [category(0), category(1, category(11, category(111)), category(12)), category(2)];

it.each([
  { what: 'a top category', picks: [1], chain: [1], open: [1] },
  { what: 'the same again', picks: [1, 1], chain: [1], open: [] },
  { what: 'and once more', picks: [1, 1, 1], chain: [1], open: [1] },
  { what: 'one of the third level, twice', picks: [111, 111], chain: [1, 11, 111], open: [1, 11, 111] },
  { what: 'a neighbour', picks: [11, 12], chain: [1, 12], open: [1, 12] },
  { what: 'a former choice after all', picks: [1, 0, 1], chain: [1], open: [1] },
  { what: 'one that is gone', picks: [1, 99], chain: [], open: [] },
])('marks $what', ({ picks, chain, open }) => {
  const marked = picks.reduce((former, id) => markCategory(tree, id, former), NO_CATEGORY);
  expect(marked.chain.map(({ Id }) => Id)).toEqual(chain);
  expect([...marked.open]).toEqual(open);
});
