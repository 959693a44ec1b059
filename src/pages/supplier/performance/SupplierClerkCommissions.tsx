import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Figure } from '@/kit/Figure';
import { PullPicker } from '@/kit/fields/pickers';
import { Search } from '@/kit/fields/Search';
import { SearchText } from '@/kit/fields/searchText';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { userToken } from '@/services/identity';
import { type ClerkCommissions, type CommissionQuery, SupplierService } from '@/services/site/supplier';

type Sort = Required<Pick<CommissionQuery, 'sortField' | 'sortDirect'>>;

const SORTS: (Sort & { name: string })[] = [
  { name: '按编号排列（默认）', sortField: 'ClerkId', sortDirect: 'ASC' },
  { name: '累计提成升序', sortField: 'AmountCount', sortDirect: 'ASC' },
  { name: '累计提成降序', sortField: 'AmountCount', sortDirect: 'DESC' },
  { name: '未结算提成升序', sortField: 'NotSettleAmountCount', sortDirect: 'ASC' },
  { name: '未结算提成降序', sortField: 'NotSettleAmountCount', sortDirect: 'DESC' },
];

/** What each clerk has earned. */
export default class SupplierClerkCommissions extends BasePage {
  private typed = new SearchText(this.getNavigationParams<'SupplierClerkCommissions'>().keyword);
  private list = this.pagedList<ClerkCommissions, { keyword: string; sort: number }>({
    query: { keyword: this.typed.text, sort: 0 },
    load: ({ keyword, sort }, pageIndex, pageSize, answer) => {
      const { sortField, sortDirect } = SORTS[sort];
      const query = { sortField, sortDirect, keyword, pageIndex, pageSize, token: userToken() };
      SupplierService.getSupplierClerkCommissions(query, answer);
    },
  });

  override state = { pageTitle: '提成统计' };

  private search = (sort = this.list.query.sort) => this.list.refresh({ keyword: this.typed.text.trim(), sort });

  private chooseSort = () => {
    const names = SORTS.map((one) => one.name);
    PullPicker.show('排序', names, this.list.query.sort, (_, sort) => this.search(sort));
  };

  private renderItem = ({ item }: { item: ClerkCommissions }) => {
    const fact = (name: string, amount?: number) => (
      <Fact name={name} value={<Figure size="lg" text={amountText(num(amount))} />} />
    );
    return (
      <Touch
        role="link"
        style={pageStyles.listCard}
        onPress={() => NavigateHelper.navigate('AchievementRoyalty', { clerkId: item.ClerkId, clerkName: item.Name })}
      >
        <View style={styles.head}>
          <Label size="lg" bold numberOfLines={2} style={pageStyles.flex1} text={item.Name} />
          <Onward />
        </View>
        <Facts>
          {fact('累计', item.AmountCount)}
          {fact('未结算', item.NotSettleAmountCount)}
          {fact('销售提成', item.SalesAmountCount)}
          {fact('管理提成', item.ManageAmountCount)}
        </Facts>
      </Touch>
    );
  };

  override _render() {
    const { sort } = this.list.query;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.search}>
          <Touch aria-label="排序" reach={12} onPress={this.chooseSort}>
            <Icon icon="sort" size={20} color={sort ? theme.primaryColor : theme.textSecond} />
          </Touch>
          <Search
            typed={this.typed}
            placeholder="请录入业务员名称进行搜索"
            style={pageStyles.flex1}
            onPress={() => this.search()}
          />
        </View>
        <RefreshListView
          list={this.list}
          contentContainerStyle={pageStyles.cardList}
          emptyText="没有符合条件的业务员"
          renderItem={this.renderItem}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
    backgroundColor: theme.cardColor,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: theme.cardPadding, paddingBottom: 8 },
});
