import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import {
  type ChipMap,
  type FilterGroup,
  type ProductFilter,
  searchChips,
  toggleChip,
  toProductFilter,
} from '@/models/goods/productFilter';

export interface FilterChoice extends ProductFilter {
  checkMap: ChipMap;
}

interface CategoryFilterPanelProps {
  items: FilterGroup[];
  /** The chips chosen so far; what is pressed here counts once it is confirmed. */
  checkMap?: ChipMap;
  onSaveFilter: (choice: FilterChoice) => void;
}

export function CategoryFilterPanel({ items, onSaveFilter, ...chosen }: CategoryFilterPanelProps) {
  const [checkMap, setCheckMap] = useState(chosen.checkMap ?? {});
  const [hideMap, setHideMap] = useState<ChipMap>({});
  const redraw = useRedraw();
  const mostFolded = 2 * Math.ceil(useWindowDimensions().width / NARROWEST_CHIP);

  const fold = (group: FilterGroup) => {
    group.open = !group.open;
    redraw();
  };

  const chipsOf = ({ item, open }: FilterGroup) => {
    const found = item.filter(({ key }) => !hideMap[key]);
    return open ? found : found.slice(0, mostFolded);
  };

  const reset = () => {
    setCheckMap({});
    setHideMap({});
  };
  const confirm = () => onSaveFilter({ ...toProductFilter(items, checkMap), checkMap });

  return (
    <FilterFrame onReset={reset} onConfirm={confirm}>
      {items.map((group, at) => (
        <View key={`${group.type} ${at}`} style={styles.group}>
          <View style={styles.head}>
            <Label bold style={pageStyles.flex1} text={group.name} />
            {group.hasSearch ? (
              <Search
                placeholder="搜索"
                style={styles.search}
                onPress={(words) => setHideMap(searchChips(items, group.type, words, hideMap))}
              />
            ) : null}
            <Touch aria-label={`${group.name}，${group.open ? '收起' : '展开'}`} reach={10} onPress={() => fold(group)}>
              <Icon icon={group.open ? 'up' : 'down'} size={20} color={theme.textHint} />
            </Touch>
          </View>
          <View style={[pageStyles.choices, !group.open && styles.folded]}>
            <LongRows
              wraps
              rows={chipsOf(group)}
              mark={({ key }) => Boolean(checkMap[key])}
              keyOf={({ key }) => key}
              draw={(chip) => (
                <ChoseItem
                  role="checkbox"
                  text={chip.name}
                  checked={Boolean(checkMap[chip.key])}
                  onPress={() => setCheckMap((now) => toggleChip(now, chip))}
                />
              )}
            />
          </View>
        </View>
      ))}
    </FilterFrame>
  );
}

/** One of a single letter: two rows hold no more than fit of these. */
const NARROWEST_CHIP = 42;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    group: { paddingHorizontal: theme.cardPadding },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, height: 40, marginTop: 6 },
    search: { width: 140, height: 30 },
    // Two rows.
    folded: { maxHeight: 80, overflow: 'hidden' },
  }),
);
