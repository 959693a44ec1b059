import { type ComponentType, type ReactElement, useMemo } from 'react';
import { Platform } from 'react-native';
import { RefreshListView, type RefreshListViewProps } from './RefreshListView';
import { type ItemOf, type Section, type SectionRow, sectionRows } from './sectionRows';

type Passed =
  | 'loadPage'
  | 'onHeaderRefresh'
  | 'onFooterRefresh'
  | 'refreshStatus'
  | 'emptyText'
  | 'shape'
  | 'style'
  | 'contentContainerStyle'
  | 'showsVerticalScrollIndicator'
  | 'keyboardShouldPersistTaps'
  | 'extraData';

export interface RefreshSectionListProps<S extends Section> extends Pick<RefreshListViewProps<SectionRow<S>>, Passed> {
  sections: readonly S[];
  renderItem: (row: { item: ItemOf<S>; index: number; section: S }) => ReactElement | null;
  renderSectionHeader?: (row: { section: S }) => ReactElement | null;
  renderSectionFooter?: (row: { section: S }) => ReactElement | null;
  /** Heads stay at the top while their section passes; on the iPhone they do by themselves. */
  stickySectionHeadersEnabled?: boolean;
  /** Stands between two rows of a section. */
  ItemSeparatorComponent?: ComponentType | null;
  keyExtractor?: (item: ItemOf<S>, index: number) => string;
  onScroll?: () => void;
}

/** The refresh list for rows in sections. */
export function RefreshSectionList<S extends Section>(props: RefreshSectionListProps<S>) {
  const { sections, renderItem, renderSectionHeader, renderSectionFooter, keyExtractor, onScroll, ...others } = props;
  const { stickySectionHeadersEnabled = Platform.OS === 'ios', ItemSeparatorComponent: Between, ...list } = others;
  const hasHeader = renderSectionHeader !== undefined;
  const hasFooter = renderSectionFooter !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new function for the same keys changes nothing
  const { rows, headers } = useMemo(
    () => sectionRows(sections, { hasHeader, hasFooter, keyExtractor }),
    [sections, hasHeader, hasFooter],
  );

  return (
    <RefreshListView
      {...list}
      data={rows}
      keyExtractor={(row) => row.key}
      getItemType={(row) => row.kind}
      stickyHeaderIndices={stickySectionHeadersEnabled ? headers : undefined}
      onScroll={onScroll && (() => onScroll())}
      renderItem={({ item: row }) => {
        if (row.kind === 'item') {
          return (
            <>
              {Between && row.index > 0 ? <Between /> : null}
              {renderItem(row)}
            </>
          );
        }
        return (row.kind === 'header' ? renderSectionHeader : renderSectionFooter)?.(row) ?? null;
      }}
    />
  );
}
