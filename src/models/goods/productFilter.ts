import type { Category, Screen } from '@/core/site/loaders';

export const ChipType = { price: 1, brand: 2, attribute: 3, tag: 4, noStock: 5 } as const;

/** A chip to filter products by. */
export interface FilterChip {
  type: number;
  /** Only one in all groups. */
  key: string;
  name: string;
  value: number | string;
}

export interface FilterGroup {
  type: number;
  name: string;
  /** Shows all its chips, not only the first rows. */
  open: boolean;
  hasSearch?: boolean;
  item: FilterChip[];
}

/** Chips by their key. */
export type ChipMap = Readonly<Record<string, boolean>>;

export const SHOW_NO_STOCK = '5_0';

type PriceRange = NonNullable<Category['PriceRange']>[number];

function group(
  type: number,
  name: string,
  chips: Omit<FilterChip, 'type'>[],
  more?: Partial<FilterGroup>,
): FilterGroup {
  return { type, name, open: false, item: chips.map((chip) => ({ type, ...chip })), ...more };
}

/** The chips for the products of a category. */
export function toFilterGroups(
  screen: Screen,
  ranges: readonly PriceRange[],
  enableZeroStockBuy: boolean,
): FilterGroup[] {
  const { brands, attrs, tags } = screen;
  const groups: FilterGroup[] = [];
  if (ranges.length) {
    const chips = ranges.map(({ MinPrice, MaxPrice }, at) => {
      const name = MaxPrice > 0 ? `${MinPrice}-${MaxPrice}` : `${MinPrice}以上`;
      return { key: `1_${at}`, name, value: name.replace('-', ',') };
    });
    groups.push(group(ChipType.price, '价格区间', chips, { open: true }));
  }
  if (brands?.length) {
    const chips = brands.map(({ Id, Name }) => ({ key: `2_${Id}`, name: Name, value: Id }));
    groups.push(group(ChipType.brand, '品牌', chips, { hasSearch: true }));
  }
  for (const { Id, AttrName, Candidate } of attrs ?? []) {
    const names = AttrName.split('┊');
    const chips = (Candidate ?? '')
      .split(',')
      .map((name, at) => ({ key: `3_${Id}_${at}`, name, value: `${Id}|${name}|${names.join(',')}` }));
    groups.push(group(ChipType.attribute, names[0], chips));
  }
  if (tags?.length) {
    const chips = tags.map(({ Id, TagName }) => ({ key: `4_${Id}`, name: TagName, value: Id }));
    groups.push(group(ChipType.tag, '商品标签', chips));
  }
  if (!enableZeroStockBuy) {
    const chip = { key: SHOW_NO_STOCK, name: '显示', value: 'showNoStock' };
    groups.push(group(ChipType.noStock, '无货商品', [chip], { open: true }));
  }
  return groups;
}

/** A press on a chip. Of the price ranges, and of the values of an attribute, only one is chosen. */
export function toggleChip(checkMap: ChipMap, { type, key }: FilterChip): ChipMap {
  const prefix = key.slice(0, key.lastIndexOf('_') + 1);
  const single = type === ChipType.price || type === ChipType.attribute;
  const kept = Object.entries(checkMap).filter(([other]) => other !== key && !(single && other.startsWith(prefix)));
  return { ...Object.fromEntries(kept), [key]: !checkMap[key] };
}

/** Hides the chips of that kind whose text lacks the words. */
export function searchChips(groups: readonly FilterGroup[], type: number, words: string, hideMap: ChipMap): ChipMap {
  const chips = groups.filter((each) => each.type === type).flatMap((each) => each.item);
  return { ...hideMap, ...Object.fromEntries(chips.map(({ key, name }) => [key, !name.includes(words.trim())])) };
}

export function toProductFilter(groups: readonly FilterGroup[], checkMap: ChipMap) {
  const chosen = groups.flatMap((each) => each.item).filter(({ key }) => checkMap[key]);
  const values = (type: number) => chosen.flatMap((chip) => (chip.type === type && chip.value ? [chip.value] : []));
  // A list may be of a brand or tag that is none of its chips.
  const named = (type: number) =>
    Object.keys(checkMap).flatMap((key) => (checkMap[key] && key.startsWith(`${type}_`) ? [Number(key.slice(2))] : []));
  return {
    brandIds: named(ChipType.brand),
    extAttrs: values(ChipType.attribute).map(String),
    tagIds: named(ChipType.tag),
    /** "100,200", or "500以上". */
    priceRange: String(values(ChipType.price)[0] ?? ''),
    showNoStock: Boolean(checkMap[SHOW_NO_STOCK]),
  };
}

/** What the chosen chips ask for. */
export type ProductFilter = ReturnType<typeof toProductFilter>;
