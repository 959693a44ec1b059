import type { ComponentProps } from 'react';
import { View } from 'react-native';
import type { TabbedLists } from '@/core/flow/tabbedLists';
import { SearchBar } from '@/kit/fields/SearchBar';
import { pageStyles } from '@/kit/pageStyles';
import { TabbedListView } from './TabbedListView';

type TabsProps<T, K extends string | number> = ComponentProps<typeof TabbedListView<T, K>>;

interface SearchedTabsProps<T, K extends string | number> extends TabsProps<T, K> {
  lists: TabbedLists<T, string, K>;
  placeholder: string;
}

/** Lists under tabs that are searched by words, with the box above them. */
export function SearchedTabs<T, K extends string | number>({ placeholder, ...tabs }: SearchedTabsProps<T, K>) {
  const { lists, emptyText } = tabs;
  return (
    <View style={pageStyles.flex1}>
      <SearchBar defaultValue={lists.query} placeholder={placeholder} onPress={(text) => lists.search(text.trim())} />
      <TabbedListView {...tabs} emptyText={lists.query ? '没有符合条件的记录' : emptyText} />
    </View>
  );
}
