import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { narrows } from '@/kit/bars/FilterFrame';
import { Figure } from '@/kit/Figure';
import { Search } from '@/kit/fields/Search';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { ClerkService } from '@/services/customers/clerk';
import type { Commission } from '@/services/figures/clerkReports';
import { clerkIn } from './clerk';
import { NO_COMMISSION_FILTER } from './FilterPage';
import type { ClerkAradFilterValue } from './routes';

/** A commission, and what the listing comes to that it stands in. */
interface Line extends Commission {
  sum: string;
}

const SETTLED = 1;
const TABS = [
  { key: 0, name: '未结算' },
  { key: SETTLED, name: '已结算' },
] as const;

/** A clerk's commissions, one by one. */
export default class AchievementRoyaltyDetail extends BasePage {
  private typed = new SearchText();
  private params = this.getNavigationParams<'AchievementRoyaltyDetail'>();
  private clerkId = clerkIn(this.params);
  private lists = this.tabbedLists<Line, ClerkAradFilterValue & { keyword: string }, 0 | 1>({
    tab: 0,
    query: { ...NO_COMMISSION_FILTER, keyword: '' },
    alwaysFresh: true,
    load: (isSettle, { royaltyType: percentageType, ...filter }, pageIndex, pageSize, answer) =>
      ClerkService.getPerformanceDetail(
        { ...filter, percentageType, clerkId: this.clerkId, isSettle, pageIndex, pageSize },
        (ok, page) => {
          if (!ok) return answer(false, page);
          const sum = `${page.query_date} 提成 ${amountText(page.amount)}`.trim();
          answer(true, { total: page.total, rows: page.rows.map((row) => ({ ...row, sum })) });
        },
      ),
  });

  override state: FrameState = { pageTitle: '提成明细', menuRightIcon: 'filter' };

  override onRightPress() {
    const { keyword: _, ...filter } = this.lists.query;
    const callback = (chosen: ClerkAradFilterValue) => {
      this.lists.search({ ...chosen, keyword: this.typed.text.trim() });
      this.setState({ menuRightIcon: narrows(chosen, NO_COMMISSION_FILTER) ? 'filter_on' : 'filter' });
    };
    NavigateHelper.navigate('ClerkAradFilter', { ...filter, callback });
  }

  private renderItem = ({ item, index }: { item: Line; index: number }) => {
    const amount = num(item.PercentageAmount);
    return (
      <>
        {index === 0 ? <Label type="gray" size="sm" number align="center" style={styles.sum} text={item.sum} /> : null}
        <View style={pageStyles.listCard}>
          <View style={styles.head}>
            <Label bold text={item.PercentageType} />
            {item.SettleStatus ? (
              <Tag tone={this.lists.tab === SETTLED ? 'success' : 'warning'} text={item.SettleStatus} />
            ) : null}
            <Figure style={styles.amount} text={(amount > 0 ? '+' : '') + amountText(amount)} />
          </View>
          <Facts>
            <Fact wide name="商品" value={item.ProductName} />
            <Fact name="订单" value={item.OrderNumber} />
            <Fact name="目录" value={item.CategoryName} />
            <Fact name="生成" value={item.GenerateTime} />
            {this.lists.tab === SETTLED ? <Fact name="结算" value={item.SettleTime} /> : null}
          </Facts>
        </View>
      </>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <CustomerLine name={this.params.clerkName} />
        <View style={styles.search}>
          <Search
            isOfList
            typed={this.typed}
            placeholder="订单编号"
            onPress={(keyword) => this.lists.search({ ...this.lists.query, keyword: keyword.trim() })}
          />
        </View>
        <TabbedListView
          lists={this.lists}
          tabs={TABS}
          emptyText="没有符合条件的提成"
          keyExtractor={({ OrderNumber }, at) => `${OrderNumber}_${at}`}
          renderItem={this.renderItem}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: theme.cardPadding, paddingTop: 8, backgroundColor: theme.cardColor },
  sum: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardGap },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: theme.cardPadding, paddingBottom: 8 },
  amount: { flex: 1, textAlign: 'right' },
});
