import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { openBranches } from '@/components/payment/BranchChooser';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import {
  type DealingTotals,
  type ErpDealingRow,
  StoreProfileService,
  type TimeScope,
} from '@/services/account/profile';

const TABS: { key: TimeScope; name: string }[] = [
  { key: 'Week', name: '本周' },
  { key: 'CurrentMonth', name: '本月' },
  { key: 'LastMonth', name: '上月' },
  { key: 'NearlyThreeMonth', name: '近三月' },
];

const FIGURES = [
  ['当前结算金额', 'Amount2'],
  ['总未结算', 'Amount0'],
  ['预存款余额', 'Amount1'],
] as const;

/** A store's bills that the supplier keeps outside the app. */
export default class StoreDealingErp extends BasePage {
  private params = this.getNavigationParams<'StoreDealingErp'>();
  private storeId = num(this.params.storeId);
  /** They belong to a period and a branch, as its rows do. */
  private totals = new Map<TimeScope, DealingTotals>();
  private lists = this.tabbedLists<ErpDealingRow, number, TimeScope>({
    tab: 'Week',
    query: num(this.params.branchId),
    alwaysFresh: true,
    load: (timeScope, stypeId, pageIndex, pageSize, answer) =>
      StoreProfileService.getDealingErpPage(
        { storeId: this.storeId, timeScope, stypeId, pageIndex, pageSize },
        (...page) => {
          if (page[0] && this.alive && stypeId === this.lists.query) {
            this.totals.set(timeScope, page[1].totals);
            this.setState({ menuRightIcon: page[1].hasStype ? (stypeId ? 'filter_on' : 'filter') : undefined });
          }
          answer(...page);
        },
      ),
  });

  override state = { pageTitle: '对账查询' };

  override _componentDidMount() {
    this.onNewDay();
    this.refresh();
  }

  override onRightPress() {
    openBranches(this.lists.query, (branchId) => {
      this.totals.clear();
      this.lists.search(branchId);
    });
  }

  private renderBill = ({ item }: { item: ErpDealingRow }) => (
    <Card title={item.BillCode} style={pageStyles.listCard}>
      <Facts>
        <Fact name="业务类型" value={item.billType} />
        <Fact name="交易时间" value={formatDateTime(item.BillDate, 'yyyy-MM-dd')} />
        <Fact name="业务金额" value={amountText(item.TotalMoney)} />
        <Fact name="未结算金额" value={amountText(item.NoCompleteTotal)} />
      </Facts>
    </Card>
  );

  override _render() {
    const totals = this.totals.get(this.lists.tab);
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          {FIGURES.map(([name, field]) => (
            <View key={name} style={styles.figure}>
              <Label type="white" size="sm" align="center" text={name} />
              <Figure type="white" size="lg" text={totals ? amountText(num(totals[field])) : '-'} />
            </View>
          ))}
        </View>
        <CustomerLine name={this.params.storeName} />
        <TabbedListView
          lists={this.lists}
          tabs={TABS}
          emptyText="这段时间暂无线下单据"
          keyExtractor={({ BillCode }, at) => BillCode || String(at)}
          renderItem={this.renderBill}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', paddingVertical: 14, backgroundColor: theme.primaryColor },
  figure: { flex: 1, minWidth: 0, alignItems: 'center', gap: 4, paddingHorizontal: 4 },
});
