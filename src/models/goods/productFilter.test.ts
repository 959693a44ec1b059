import { expect, it } from 'vitest';
import { type ChipMap, searchChips, toFilterGroups, toggleChip, toProductFilter } from './productFilter';

const RANGES = [
  { MinPrice: 100, MaxPrice: 200 },
  { MinPrice: 500, MaxPrice: 0 },
];
const groups = toFilterGroups(
  {
    attrs: [
      { Id: 12, AttrName: '颜色┊包装', Candidate: '红,蓝' },
      { Id: 1, AttrName: '产地', Candidate: '浙江' },
    ],
    brands: [
      { Id: 3, Name: '山泉记' },
      { Id: 4, Name: '牧野' },
    ],
    tags: [{ Id: 7, TagName: '热销' }],
  },
  RANGES,
  false,
);
const press = (names: string[], from: ChipMap = {}) =>
  names.reduce((map, name) => {
    const chip = groups.flatMap((group) => group.item).find((each) => each.name === name);
    return chip ? toggleChip(map, chip) : map;
  }, from);

it.each([
  [['100-200'], { priceRange: '100,200' }],
  [['100-200', '500以上'], { priceRange: '500以上' }],
  [['500以上', '500以上'], { priceRange: '' }],
  [['山泉记', '牧野', '热销', '显示'], { brandIds: [3, 4], tagIds: [7], showNoStock: true }],
  [['红', '浙江', '蓝'], { extAttrs: ['12|蓝|颜色,包装', '1|浙江|产地'] }],
])('%o ask for %o', (names, filter) => {
  const none = { brandIds: [], extAttrs: [], tagIds: [], priceRange: '', showNoStock: false };
  expect(toProductFilter(groups, press(names))).toEqual({ ...none, ...filter });
});

it('keeps the brand for which a list was opened, though it is none of the chips', () => {
  expect(toProductFilter(groups, press(['牧野'], { '2_9': true })).brandIds).toEqual([9, 4]);
});

it('finds brands by their name', () => {
  const found = searchChips(groups, 2, '牧', {});
  expect(found).toEqual({ '2_3': true, '2_4': false });
  expect(searchChips(groups, 2, '', found)).toEqual({ '2_3': false, '2_4': false });
});

it('has nothing to choose from where all is listed anyway', () => {
  expect(toFilterGroups({}, [], true)).toEqual([]);
});
