import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { FilterButton } from '@/kit/fields/FilterButton';
import { Icon } from '@/kit/Icon';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { PopoverPicker } from './pickers';
import { Search } from './Search';
import type { SearchText } from './searchText';

interface SearchHeadProps {
  typed: SearchText;
  placeholder: string;
  onSearch: (text: string) => void;
  onFilter?: () => void;
  /** The filter narrows the list. */
  isNarrowed?: boolean;
  /** The orders to choose from, and the place of the one in use. */
  sorts?: { names: readonly string[]; at: number; onSort: (at: number) => void };
}

function SortButton({ names, at, onSort }: NonNullable<SearchHeadProps['sorts']>) {
  const button = useRef<View>(null);
  const open = () =>
    button.current?.measureInWindow((x, y, width, height) =>
      PopoverPicker.show('排序', { x, y, width, height }, names, at, (_, chosen) => onSort(chosen)),
    );
  return (
    <View ref={button} collapsable={false}>
      <Touch aria-label="排序" reach={10} onPress={open}>
        <Icon icon="sort" size={24} color={theme.textSecond} />
      </Touch>
    </View>
  );
}

/** The head of a list: the search box, and beside it the way to other orders and to the filter. */
export const SearchHead = ({ typed, placeholder, onSearch, onFilter, isNarrowed, sorts }: SearchHeadProps) => (
  <View style={styles.head}>
    {sorts ? <SortButton {...sorts} /> : null}
    <Search
      isOfList
      typed={typed}
      placeholder={placeholder}
      style={pageStyles.flex1}
      onPress={(text) => onSearch(text.trim())}
    />
    {onFilter ? <FilterButton isNarrowed={isNarrowed} onPress={onFilter} /> : null}
  </View>
);

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: theme.cardPadding,
    paddingTop: 8,
    paddingBottom: 4,
    backgroundColor: theme.cardColor,
  },
});
