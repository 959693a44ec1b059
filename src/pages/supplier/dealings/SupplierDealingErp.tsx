import { StyleSheet, View } from 'react-native';
import { openBranches } from '@/components/payment/BranchChooser';
import { DealingItem } from '@/components/payment/DealingItem';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Search } from '@/kit/fields/Search';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { ErpStanding } from '@/services/customers/dealings';
import { SupplierStoreService } from '@/services/customers/supplierStore';

interface Query {
  keyword: string;
  stypeId: number;
}

interface State extends FrameState {
  /** The columns that the supplier's books let be seen. */
  fields: string[];
}

/** Customers' accounts in the books that the supplier keeps outside the app. */
export default class SupplierDealingErp extends BasePage<State> {
  override state: State = { pageTitle: '线下往来账', menuRightIcon: 'filter', fields: [] };
  private list = this.pagedList<ErpStanding, Query>({
    query: { keyword: '', stypeId: 0 },
    load: (query, pageIndex, pageSize, answer) =>
      SupplierStoreService.getDealingErpPage({ ...query, pageIndex, pageSize }, (...page) => {
        if (page[0] && this.alive && query === this.list.query) this.setState({ fields: page[1].fields });
        answer(...page);
      }),
  });

  override onRightPress() {
    const { query } = this.list;
    openBranches(query.stypeId, (stypeId) => {
      this.list.refresh({ ...query, stypeId });
      this.setState({ menuRightIcon: stypeId ? 'filter_on' : 'filter' });
    });
  }

  private nameOf = ({ userName }: ErpStanding) => {
    const { fields } = this.state;
    return !fields.length || fields.includes('userName') ? userName : '';
  };

  private open = (row: ErpStanding) =>
    NavigateHelper.navigate('StoreDealingErp', {
      storeId: row.ecShopUserId,
      storeName: this.nameOf(row),
      branchId: this.list.query.stypeId,
    });

  private renderRow = ({ item }: { item: ErpStanding }) => {
    const { fields } = this.state;
    const first = (...names: (keyof ErpStanding)[]) => {
      const shown = names.find((name) => fields.includes(name));
      return shown ? num(item[shown]) : 0;
    };
    return (
      <Touch role="link" onPress={() => this.open(item)}>
        <DealingItem
          mode="erp"
          name={this.nameOf(item)}
          dealingAmount={num(item.balance)}
          amount={first('amountReceivable', 'yReceivable')}
          payAmount={first('amountsPayable', 'yPay')}
        />
      </Touch>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.search}>
          <Search
            placeholder="可输入客户名称查询"
            onPress={(text) => this.list.refresh({ ...this.list.query, keyword: text.trim() })}
          />
        </View>
        <RefreshListView
          list={this.list}
          emptyText="没有符合条件的客户"
          contentContainerStyle={pageStyles.cardList}
          renderItem={this.renderRow}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: { padding: theme.cardPadding, backgroundColor: theme.cardColor },
});
