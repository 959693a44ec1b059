import { StyleSheet, View } from 'react-native';
import { AmountBoxes } from '@/components/payment/AmountBoxes';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { DealingItem } from '@/components/payment/DealingItem';
import { NavigateHelper } from '@/core/navigation/navigate';
import { CallOnceInInterval } from '@/core/utils/press';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { BasePage, type FrameState } from '@/pages/BasePage';
import type { CustomerDealings, Standing } from '@/services/customers/dealings';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { type DealingFilter, DealingFilterPanel, NO_FILTER } from './DealingFilterPanel';

interface State extends FrameState {
  totals?: Standing;
}

/** What is open between the supplier and its customers. */
export default class SupplierDealingMain extends BasePage<State> {
  override state: State = { pageTitle: '往来对账' };
  private list = this.pagedList<CustomerDealings, DealingFilter>({
    query: NO_FILTER,
    load: (filter, pageIndex, pageSize, answer) =>
      SupplierStoreService.getDealingPage({ ...filter, pageIndex, pageSize }, (...page) => {
        if (page[0] && this.alive && filter === this.list.query) this.setState({ totals: page[1].totals });
        answer(...page);
      }),
  });

  override _componentDidMount() {
    this.list.refresh();
    // The way leads through a customer's bills to the cashier.
    this.onReturn(() => this.list.refresh());
  }

  private openFilter = () => {
    const key = Overlay.show(
      <Overlay.PullView side="right">
        <DealingFilterPanel
          filter={this.list.query}
          onFilter={(filter) => {
            Overlay.hide(key);
            this.list.refresh(filter);
          }}
        />
      </Overlay.PullView>,
    );
  };

  private open = ({ buyerId, name: buyerName }: CustomerDealings) =>
    CallOnceInInterval.onPress(() => NavigateHelper.navigate('SupplierDealingInfo', { buyerId, buyerName }));

  private renderHeader() {
    const { amount = 0, preAmount = 0, payAmount = 0 } = this.state.totals ?? {};
    return (
      <View style={styles.top}>
        <UnderHead>
          <Card>
            <AmountBoxes
              amounts={[
                ['应收金额', amount],
                ['预收金额', preAmount],
                ['应付金额', payAmount],
              ]}
            />
            <ListRow
              title="点击查看线下往来"
              bottomSeparator="none"
              onPress={() => CallOnceInInterval.onPress(() => NavigateHelper.navigate('SupplierDealingErp'))}
            />
          </Card>
        </UnderHead>
      </View>
    );
  }

  override _render() {
    const { rows, refreshStatus } = this.list.state;
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead title="往来余额" text={amountText(this.state.totals?.dealingAmount)}>
          <Touch reach={12} onPress={this.openFilter} style={styles.filter}>
            <Icon icon="filter" size={18} color={theme.textInverse} />
            <Label type="white" text="筛选" />
          </Touch>
        </BalanceHead>
        <RefreshListView
          data={rows}
          refreshStatus={refreshStatus}
          loadPage={this.list.loadPage}
          emptyText="暂无往来客户"
          renderHeader={this.renderHeader()}
          renderItem={({ item }) => <DealingItem mode="list" {...item} onClickItem={() => this.open(item)} />}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  filter: { flexDirection: 'row', alignItems: 'center', gap: 4, alignSelf: 'flex-start' },
  top: { padding: theme.cardGap },
});
