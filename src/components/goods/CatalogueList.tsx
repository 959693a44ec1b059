import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PagedList } from '@/core/flow/pagedList';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { sheetOnUse, theme } from '@/kit/theme';
import { Classify } from './Classify';

export interface CatalogueSearch {
  keyword: string;
  /** 0: all. */
  categoryId: number;
}

interface CatalogueListProps<T, Q extends CatalogueSearch> {
  list: PagedList<T, Q>;
  /** Whose categories they are. */
  buyerId?: number;
  keyExtractor: (row: T) => string;
  renderItem: (row: { item: T }) => ReactElement | null;
  /** The page's own loader and search, where more has to be loaded than the rows. */
  loadPage?: PagedList<T, Q>['loadPage'];
  onSearch?: (query: Q) => void;
}

/** The catalogue to manage or to choose from: categories on the left, what they hold on the right. */
export function CatalogueList<T, Q extends CatalogueSearch>(props: CatalogueListProps<T, Q>) {
  const { list, buyerId, keyExtractor, renderItem, loadPage = list.loadPage, onSearch = list.refresh } = props;
  const { query } = list;
  return (
    <View style={styles.body}>
      <Classify
        buyerId={buyerId}
        categoryId={query.categoryId}
        style={styles.column}
        onChanged={({ Id }) => onSearch({ ...list.query, categoryId: Id })}
      />
      <RefreshListView
        // Another search begins at its top.
        key={JSON.stringify(query)}
        list={list}
        loadPage={loadPage}
        keyExtractor={keyExtractor}
        renderItem={renderItem}
        emptyText={none('商品', query)}
        style={styles.list}
      />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { flex: 1, flexDirection: 'row' },
    column: { width: theme.categoryWidth },
    list: { flex: 1, backgroundColor: theme.cardColor },
  }),
);
