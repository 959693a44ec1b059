import { StyleSheet, View } from 'react-native';
import { FigureGrid } from '@/components/figures/FigureGrid';
import { thisPeriod } from '@/components/figures/PeriodHead';
import { tellingWhy } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { BasePage } from '@/frame/BasePage';
import { narrows } from '@/kit/bars/FilterFrame';
import { SearchHead } from '@/kit/fields/SearchHead';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { clerkReports, type Period, type VisitReportRow } from '@/services/figures/clerkReports';
import { SignBookFilter } from './SignBookFilter';

const sorts = [
  { key: 'customerAsc', name: '拜访客户数升序' },
  { key: 'customerDesc', name: '拜访客户数降序（默认）' },
  { key: 'recordAsc', name: '拜访次数升序' },
  { key: 'recordDesc', name: '拜访次数降序' },
] as const;

interface Query extends Period {
  keyword: string;
  reorderType: (typeof sorts)[number]['key'];
}

const finishRate = ({ ClientCount = 0, GoalCount = 0 }: VisitReportRow) =>
  ClientCount > 0 && GoalCount > 0 ? toFloat((ClientCount / GoalCount) * 100) : 0;

/** The clerks by their visits of a period. */
export default class SupplierSignBook extends BasePage {
  private typed = new SearchText();
  private list = this.pagedList<VisitReportRow, Query>({
    query: { ...thisPeriod(), keyword: '', reorderType: 'customerDesc' },
    load: (query, pageIndex, pageSize, answer) =>
      clerkReports.getSignBookReport({ ...query, pageIndex, pageSize }, tellingWhy(answer)),
  });

  override state = { pageTitle: '拜访统计' };

  private search(part: Partial<Query>) {
    this.list.refresh({ ...this.list.query, keyword: this.typed.text.trim(), ...part });
  }

  private openFilter = () => {
    const { dateType, dateTime } = this.list.query;
    const key = Overlay.show(
      <Overlay.PullView side="right" style={styles.filter}>
        <SignBookFilter
          period={{ dateType, dateTime }}
          onFilter={(period) => {
            Overlay.hide(key);
            this.search(period);
          }}
        />
      </Overlay.PullView>,
    );
  };

  /** Opens the visits that a row counts. Their list shows a day or a month, no longer period. */
  private open = ({ ClerkId: clerkId, ClerkName: clerkName }: VisitReportRow) => {
    const { dateType, dateTime } = this.list.query;
    NavigateHelper.navigate('SupplierVisitMain', { clerkId, clerkName, ...(dateType < 3 && { dateTime }) });
  };

  private renderRow = ({ item }: { item: VisitReportRow }) => (
    <Touch role="link" onPress={() => this.open(item)} style={[pageStyles.listCard, styles.card]}>
      <Label size="lg" bold text={item.ClerkName} />
      <FigureGrid
        size="lg"
        figures={[
          { name: '拜访客户数', text: item.ClientCount ?? 0, unit: '个' },
          { name: '拜访次数', text: item.RecordCount ?? 0, unit: '次' },
          { name: '覆盖率', text: item.CoverRate ?? 0, unit: '%' },
          { name: '完成率', text: finishRate(item), unit: '%' },
        ]}
      />
    </Touch>
  );

  override _render() {
    const { query } = this.list;
    return (
      <View style={pageStyles.flex1}>
        <SearchHead
          typed={this.typed}
          placeholder="请输入业务员名称或账号"
          onSearch={(keyword) => this.search({ keyword })}
          onFilter={this.openFilter}
          isNarrowed={narrows(query, thisPeriod())}
          sorts={{
            names: sorts.map(({ name }) => name),
            at: sorts.findIndex(({ key }) => key === query.reorderType),
            onSort: (at) => this.search({ reorderType: sorts[at].key }),
          }}
        />
        <Label type="gray" size="sm" number style={styles.period} text={`统计时间：${query.dateTime}`} />
        <RefreshListView
          list={this.list}
          keyExtractor={({ ClerkId }) => String(ClerkId)}
          emptyText="这段时间没有拜访"
          renderItem={this.renderRow}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  filter: { width: '85%' },
  period: { padding: theme.cardPadding, paddingVertical: 8 },
  card: { gap: 4, padding: theme.cardPadding, paddingBottom: 4 },
});
