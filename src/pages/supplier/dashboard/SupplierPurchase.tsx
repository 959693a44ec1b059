import { View } from 'react-native';
import { RankRow } from '@/components/figures/RankRow';
import { type Sort, SortBar } from '@/components/goods/SortBar';
import { tellingWhy } from '@/core/feedback';
import { BasePage } from '@/frame/BasePage';
import { Figure } from '@/kit/Figure';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { clerkReports } from '@/services/figures/clerkReports';

type PeriodCode = 'thisday' | 'thisweek' | 'thismonth' | 'thisquarter' | 'thisyear';

const periods: { name: string; field: PeriodCode }[] = [
  { name: '今日', field: 'thisday' },
  { name: '本周', field: 'thisweek' },
  { name: '本月', field: 'thismonth' },
  { name: '本季', field: 'thisquarter' },
  { name: '本年', field: 'thisyear' },
];

/** The customers by what they bought. */
export default class SupplierPurchase extends BasePage {
  private list = this.pagedList<{ Name?: string; Payables?: number }, Sort<PeriodCode>>({
    query: { sortField: 'thisday', sortDirect: 'desc' },
    load: ({ sortField: periodType, sortDirect: orderby }, pageIndex, pageSize, answer) =>
      clerkReports.getClerkPurchasePage({ periodType, orderby, pageIndex, pageSize }, tellingWhy(answer)),
  });

  override state = { pageTitle: '客户进货榜' };

  override _componentDidMount() {
    // Yesterday's ranking goes at once, also where today's can't be read yet.
    this.onNewDay(() => this.list.refresh(this.list.query));
    this.refresh();
  }

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SortBar sorts={periods} sort={this.list.query} onSort={(query) => this.list.refresh(query)} />
        <RefreshListView
          list={this.list}
          keyExtractor={(_, at) => String(at)}
          emptyText="暂无进货数据"
          contentContainerStyle={pageStyles.cardList}
          renderItem={({ item, index }) => (
            <RankRow at={index} of={this.list.state.rows.length} name={item.Name}>
              <Figure size="lg" text={amountText(item.Payables)} />
            </RankRow>
          )}
        />
      </View>
    );
  }
}
