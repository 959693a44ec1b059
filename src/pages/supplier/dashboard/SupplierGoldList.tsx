import { StyleSheet } from 'react-native';
import { PeriodHead, thisPeriod } from '@/components/figures/PeriodHead';
import { RankRow } from '@/components/figures/RankRow';
import type { Done } from '@/core/answer';
import { tellingWhy } from '@/core/feedback';
import { type ListPage, ListStatus } from '@/core/flow/pagedList';
import { BasePage } from '@/frame/BasePage';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Figure } from '@/kit/Figure';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { clerkReports, type Period } from '@/services/figures/clerkReports';

interface Ranked {
  face: string;
  name: string;
  figures: { text: string | number; unit?: string }[];
}

type Ask = (query: Period & { pageIndex: number; pageSize: number }, done: Done<ListPage<Ranked>>) => void;

/** Each operation names its fields in its own way. */
const ranked =
  <T,>(done: Done<ListPage<Ranked>>, read: (row: T) => Ranked): Done<ListPage<T>> =>
  (ok, page) =>
    ok ? done(true, { ...page, rows: page.rows.map(read) }) : done(false, page);

const tabs: { title: string; ask: Ask }[] = [
  {
    title: '业绩榜',
    ask: (query, done) =>
      clerkReports.getClerkAchievementPage(
        query,
        ranked(done, ({ Face: face = '', Name: name = '', Count = 0, Payables }) => {
          return { face, name, figures: [{ text: Count, unit: '单' }, { text: amountText(Payables) }] };
        }),
      ),
  },
  {
    title: '拓客榜',
    ask: (query, done) =>
      clerkReports.getClerkTokerPage(
        query,
        ranked(done, ({ Face: face = '', Name: name = '', count = 0 }) => {
          return { face, name, figures: [{ text: count, unit: '个' }] };
        }),
      ),
  },
  {
    title: '拜访榜',
    ask: (query, done) =>
      clerkReports.getClerkVisitPage(
        query,
        ranked(done, ({ Face: face = '', ClerkName: name = '', RecordCount = 0, ClientCount = 0 }) => {
          return {
            face,
            name,
            figures: [
              { text: RecordCount, unit: '次' },
              { text: ClientCount, unit: '个' },
            ],
          };
        }),
      ),
  },
];

/** The staff by what they sold, whom they won and whom they visited; each ranking has a period of its own. */
export default class SupplierGoldList extends BasePage {
  private lists = tabs.map(({ ask }) =>
    this.pagedList<Ranked, Period>({
      query: thisPeriod(),
      load: (period, pageIndex, pageSize, answer) => ask({ ...period, pageIndex, pageSize }, tellingWhy(answer)),
    }),
  );

  override state = { pageTitle: '金榜题名' };

  override _componentDidMount() {
    this.show(0);
  }

  private show = (at: number) => {
    if (this.lists[at].state.refreshStatus === ListStatus.none) this.lists[at].refresh();
  };

  override _render() {
    return (
      <SegmentedView onChange={this.show}>
        {tabs.map(({ title }, tab) => {
          const list = this.lists[tab];
          return (
            <SegmentedView.Sheet key={title} title={title}>
              <PeriodHead period={list.query} onChange={(period) => list.refresh(period)} />
              <RefreshListView
                list={list}
                keyExtractor={(_, at) => String(at)}
                emptyText="这段时间没有数据"
                // Nothing in the rows can be reached: the keyboard scrolls the list itself.
                tabIndex={0}
                contentContainerStyle={pageStyles.cardList}
                renderItem={({ item: { face, name, figures }, index }) => (
                  <RankRow at={index} of={list.state.rows.length} face={face} name={name}>
                    {figures.map((figure, at) => (
                      <Figure key={at} size="lg" align="right" style={at ? styles.last : null} {...figure} />
                    ))}
                  </RankRow>
                )}
              />
            </SegmentedView.Sheet>
          );
        })}
      </SegmentedView>
    );
  }
}

const styles = StyleSheet.create({ last: { minWidth: 100 } });
