import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import {
  createContext,
  type ReactElement,
  type Ref,
  use,
  useCallback,
  useImperativeHandle,
  useMemo,
  useRef,
} from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, StyleProp, ViewStyle } from 'react-native';
import { ListStatus, type PagedList } from '@/core/flow/pagedList';
import { pageStyles } from '@/kit/pageStyles';
import { CUSTOM_FOOT, type Loaders } from './loads';
import { Placeholder } from './Placeholder';
import { PullFrame } from './PullFrame';
import { Foot, Head } from './parts';
import { rowKeys } from './rowKeys';
import type { ShapeName } from './Shape';
import { useLoads } from './useLoads';

type Own =
  'data' | 'refreshing' | 'onRefresh' | 'onEndReached' | 'onEndReachedThreshold' | 'onScroll' | 'renderItem' | 'style';

export interface RefreshListHandle {
  scrollToOffset(params: { offset: number; animated?: boolean }): void;
  scrollToEnd(params?: { animated?: boolean }): void;
}

export interface RefreshListViewProps<T> extends Loaders, Omit<FlashListProps<T>, Own> {
  /** What is shown and loaded; a page that sees to that itself gives `data`, `refreshStatus` and `loadPage`. */
  list?: Pick<PagedList<T, unknown>, 'state' | 'loadPage'>;
  data?: readonly T[];
  /** How the page's last load ended (`ListStatus`). */
  refreshStatus?: number;
  renderItem: (row: { item: T; index: number }) => ReactElement | null;
  /** How many screens before the end the next page is loaded. */
  ahead?: number;
  /** What a list without rows says. */
  emptyText?: string;
  /** What the rows look like, drawn in grey while the first of them load. */
  shape?: ShapeName;
  renderHeader?: ReactElement | null;
  /** Stands at the foot in state 6. */
  renderFooter?: ReactElement | null;
  style?: StyleProp<ViewStyle>;
  onScroll?: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
  ref?: Ref<RefreshListHandle>;
}

const FREE = { disabled: true };

type Draw = (row: { item: unknown; index: number }) => ReactElement | null;
const Drawing = createContext<Draw>(() => null);

/** Rows redraw when the page does; what the list has around them doesn't. */
const Row = (row: Parameters<Draw>[0]) => use(Drawing)(row);

/** A long list whose page loads it in steps: pull down to reload, reach the end for more. */
export function RefreshListView<T>(props: RefreshListViewProps<T>) {
  const {
    list: paged,
    data = paged?.state.rows,
    // One that has not been asked for yet is about to be.
    refreshStatus = paged && (paged.state.refreshStatus || ListStatus.loading),
    loadPage = paged?.loadPage,
    onHeaderRefresh,
    onFooterRefresh,
    renderHeader,
    renderFooter,
    emptyText,
    ahead = 0.1,
    shape = 'cards',
    ref,
    style,
    ...others
  } = props;
  const { onScroll, ListEmptyComponent } = others;
  const isEmpty = !data?.length;
  const { loads, status, reloading, isBusy } = useLoads(
    { loadPage, onHeaderRefresh, onFooterRefresh },
    refreshStatus,
    isEmpty,
  );
  const list = useRef<FlashListRef<T>>(null);
  useImperativeHandle(ref, () => ({
    scrollToOffset: (params) => list.current?.scrollToOffset(params),
    scrollToEnd: (params) => list.current?.scrollToEnd(params),
  }));
  const offset = useRef(0);
  const { keyExtractor, renderItem } = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new function for the same keys changes nothing
  const keys = useMemo(() => rowKeys(data ?? [], keyExtractor), [data]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `props` is new whenever the page has drawn
  const draw = useCallback<Draw>((row) => renderItem(row as { item: T; index: number }), [props]);
  // Rows move between places on the screen: the key keeps what a row holds of its own with that row.
  const renderRow = useCallback(
    ({ item, index }: { item: T; index: number }) => <Row key={keys[index]} item={item} index={index} />,
    [keys],
  );
  const nothing = isBusy ? (
    <Placeholder state="loading" shape={shape} />
  ) : status === ListStatus.failed ? (
    <Placeholder state="failed" text={paged?.state.message} again={loads.more} />
  ) : (
    (ListEmptyComponent ?? <Placeholder text={emptyText} />)
  );
  const pull = loadPage || onHeaderRefresh ? loads.pullDown : undefined;

  return (
    <PullFrame onPull={pull} style={style}>
      <Drawing value={draw}>
        <FlashList
          keyboardShouldPersistTaps="handled"
          {...others}
          data={data}
          ref={list}
          style={pageStyles.flex1}
          keyExtractor={(_, index) => keys[index]}
          renderItem={renderRow}
          ListHeaderComponent={<Head reloading={reloading}>{renderHeader}</Head>}
          ListEmptyComponent={nothing}
          ListFooterComponent={
            isEmpty && status !== CUSTOM_FOOT ? null : (
              <Foot
                status={status}
                message={paged?.state.message}
                more={loads.more}
                emptyText={emptyText}
                custom={renderFooter}
              />
            )
          }
          refreshing={false}
          onRefresh={pull}
          onEndReached={loads.endReached}
          onEndReachedThreshold={ahead}
          // Who stands at the top sees what has come on top.
          maintainVisibleContentPosition={offset.current <= 0 ? FREE : undefined}
          onScroll={(event) => {
            offset.current = event.nativeEvent.contentOffset.y;
            loads.moved();
            onScroll?.(event);
          }}
        />
      </Drawing>
    </PullFrame>
  );
}
