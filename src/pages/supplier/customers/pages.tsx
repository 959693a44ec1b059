import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Done, reasonOf } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import type { ListPage } from '@/core/flow/pagedList';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { Pagination } from '@/kit/pictures/Pagination';
import { theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';

const SIZE = 20;

interface Paging {
  pageIndex: number;
  pageSize: number;
}

/** Rows that are shown page by page. */
export interface NumberedPages<T> {
  page: number;
  total: number;
  /** Nothing until the first answer. */
  rows?: T[];
  refusal: string;
  load(page?: number): void;
  /** Forgets the rows: the next ones are of another kind. */
  clear(): void;
}

/** Pages that load as `ask` stands at that moment: a search text typed last counts for the next page too. */
export function useNumberedPages<T>(ask: (paging: Paging, done: Done<ListPage<T>>) => void): NumberedPages<T> {
  const redraw = useRedraw();
  const asked = useRef(ask);
  asked.current = ask;
  const [{ pages, only }] = useState(() => {
    const only = latest();
    const pages: NumberedPages<T> = {
      page: 1,
      total: 0,
      refusal: '',
      load(page = 1) {
        asked.current(
          { pageIndex: page, pageSize: SIZE },
          only((...[ok, answer]: Parameters<Done<ListPage<T>>>) => {
            // The last one of its page has gone.
            if (ok && !answer.rows.length && page > 1) return pages.load(page - 1);
            if (ok) Object.assign(pages, { page, rows: answer.rows, total: answer.total ?? 0, refusal: '' });
            else if (pages.rows) Toast.outdated(answer);
            else pages.refusal = reasonOf(answer) || '加载失败';
            redraw();
          }),
        );
      },
      clear() {
        Object.assign(pages, { page: 1, total: 0, rows: undefined, refusal: '' });
        redraw();
      },
    };
    return { pages, only };
  });
  useEffect(() => only.cancel, [only]);
  return pages;
}

interface PageRowsProps<T> {
  pages: NumberedPages<T>;
  emptyText: string;
  renderRow: (row: T, at: number) => ReactNode;
}

export function PageRows<T>({ pages, emptyText, renderRow }: PageRowsProps<T>) {
  const { rows, refusal, page, total } = pages;
  if (!rows && refusal) return <Placeholder state="failed" text={refusal} again={() => pages.load()} />;
  if (!rows) return <Placeholder state="loading" shape="cards" />;
  if (!rows.length) return <Placeholder text={emptyText} />;
  return (
    <View style={styles.rows}>
      {rows.map(renderRow)}
      <Pagination current={page} total={total} size={SIZE} onChange={(next) => pages.load(next)} />
    </View>
  );
}

export interface TabProps {
  storeId: number;
  /** Changes when the tab comes to the front or something of it was written. */
  stamp: number;
}

const styles = StyleSheet.create({ rows: { gap: theme.cardGap } });
