import type { ReactElement } from 'react';
import { View } from 'react-native';
import type { PagedList } from '@/core/flow/pagedList';
import { SearchBar } from '@/kit/fields/SearchBar';
import { pageStyles } from '@/kit/pageStyles';
import { RefreshListView } from './RefreshListView';

interface SearchedListProps<T> {
  list: PagedList<T, string>;
  placeholder: string;
  emptyText: string;
  keyExtractor?: (row: T) => string;
  renderItem: (row: { item: T }) => ReactElement | null;
}

/** A paged list that is searched by words, with the box above it. */
export function SearchedList<T>({ list, placeholder, emptyText, ...rows }: SearchedListProps<T>) {
  return (
    <View style={pageStyles.flex1}>
      <SearchBar defaultValue={list.query} placeholder={placeholder} onPress={(text) => list.refresh(text.trim())} />
      <RefreshListView
        {...rows}
        list={list}
        emptyText={list.query ? '没有符合条件的记录' : emptyText}
        contentContainerStyle={pageStyles.cardList}
      />
    </View>
  );
}
