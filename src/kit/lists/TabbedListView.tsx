import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import type { TabbedLists } from '@/core/flow/tabbedLists';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import type { Loaders } from './loads';
import { RefreshListView } from './RefreshListView';

interface TabbedListViewProps<T, K> {
  lists: TabbedLists<T, unknown, K>;
  /** `count` stands beside the name, in grey: it asks for nothing. "-" as long as nobody knows it. */
  tabs: readonly { key: K; name: string; count?: number | string }[];
  keyExtractor?: (row: T, at: number) => string;
  renderItem: (row: { item: T; index: number }) => ReactElement | null;
  emptyText?: string;
  /** The page's own loader, where it has more to load than the rows. */
  loadPage?: Loaders['loadPage'];
}

/** Tabs, each with the paged list that `tabbedLists` keeps for it; many scroll sideways. */
export function TabbedListView<T, K extends string | number>(props: TabbedListViewProps<T, K>) {
  const { lists, tabs, keyExtractor, renderItem, emptyText, loadPage = lists.loadPage } = props;
  return (
    <SegmentedView
      justifyItem={tabs.length > 4 ? 'scrollable' : 'fixed'}
      activeIndex={tabs.findIndex(({ key }) => key === lists.tab)}
      onChange={(at) => lists.show(tabs[at].key)}
    >
      {tabs.map(({ key, name, count }) => {
        return (
          <SegmentedView.Sheet
            key={key}
            title={name}
            badge={
              count === undefined ? null : <Label type="gray" size="xs" number style={styles.count} text={count} />
            }
          >
            <RefreshListView
              list={{ state: lists.stateOf(key), loadPage }}
              contentContainerStyle={pageStyles.cardList}
              keyExtractor={keyExtractor}
              emptyText={emptyText}
              renderItem={renderItem}
            />
          </SegmentedView.Sheet>
        );
      })}
    </SegmentedView>
  );
}

const styles = StyleSheet.create({ count: { marginTop: 10, marginLeft: 7 } });
