import { View } from 'react-native';
import { DealingItem } from '@/components/payment/DealingItem';
import { DealingList } from '@/components/payment/DealingList';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { narrows } from '@/kit/bars/FilterFrame';
import { FootBar } from '@/kit/bars/FootBar';
import { pageStyles } from '@/kit/pageStyles';
import { type DealingRow, type DealingTotals, StoreProfileService } from '@/services/account/profile';
import { type DealingFilter, DealingFilterPanel, NO_FILTER, typeText } from './DealingFilterPanel';

interface State extends FrameState {
  totals?: DealingTotals;
}

/** Each side names the three amounts from its own point of view. */
const NAMES = { store: ['应付', '预付', '应收'], supplier: ['应收', '预收', '应付'] };

/** The running account between a store and the supplier. */
export default class StoreDealingMain extends BasePage<State> {
  private params = this.getNavigationParams<'StoreDealingMain'>();
  private storeId = num(this.params.storeId);
  private isSupplier = user.isStaff();
  private list = this.pagedList<DealingRow, DealingFilter>({
    query: NO_FILTER,
    load: (filter, pageIndex, pageSize, answer) =>
      StoreProfileService.getDealingList({ storeId: this.storeId, pageIndex, pageSize, ...filter }, (...page) => {
        if (page[0] && this.alive && filter === this.list.query) this.setState({ totals: page[1].totals });
        answer(...page);
      }),
  });

  override state: State = { pageTitle: '往来对账' };

  override _componentDidMount() {
    this.refresh();
    this.onReturn();
  }

  override refresh() {
    this.loadRights();
    this.list.refresh();
  }

  private loadRights() {
    if (this.isSupplier) this.renewRights();
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: () => void) => {
    if (isReload) this.loadRights();
    this.list.loadPage(isReload, isHeader, done);
  };

  private pay = () =>
    this.isSupplier
      ? NavigateHelper.navigate('SupplierDealingPay', {
          storeId: this.storeId,
          storeName: this.params.storeName,
          beginTime: this.list.query.beginTime,
          endTime: this.list.query.endTime,
          refresh: this.refreshAll,
        })
      : NavigateHelper.navigate('Arrears');

  private renderBill = ({ item }: { item: DealingRow }) => {
    const [first, last] = [toFloat(item.Amount0), toFloat(item.Amount2)];
    const sides = this.isSupplier ? { amount: first, payAmount: last } : { payAmount: first, amount: last };
    return (
      <DealingItem
        mode={this.isSupplier ? 'default' : 'order'}
        orderNumber={item.OddNumber}
        typeText={typeText(item.Type)}
        preAmount={toFloat(item.Amount1)}
        {...sides}
      />
    );
  };

  override _render() {
    const { totals } = this.state;
    const { storeName } = this.params;
    const names = NAMES[this.isSupplier ? 'supplier' : 'store'];
    const [first, second, third] = totals ? [totals.Amount0, totals.Amount1, totals.Amount2].map(num) : [];
    return (
      <View style={pageStyles.flex1}>
        <DealingList
          customer={storeName}
          balance={totals && toFloat(first - second - third)}
          days={this.list.query}
          amounts={[first, second, third].map((amount, at) => [`${names[at]}金额`, amount])}
          isNarrowed={narrows(this.list.query, NO_FILTER)}
          renderFilter={(close) => (
            <DealingFilterPanel
              filter={this.list.query}
              onFilter={(filter) => {
                close();
                this.setState({ totals: undefined });
                this.list.refresh(filter);
              }}
            />
          )}
          openOffline={() => NavigateHelper.navigate('StoreDealingErp', { storeId: this.storeId, storeName })}
          list={this.list}
          loadPage={this.loadPage}
          emptyText="暂无往来单据"
          renderItem={this.renderBill}
        />
        {!this.isSupplier || wholesale.canOperate('XS_DD_SK') ? (
          <FootBar>
            <Button type="primary" size="lg" title={this.isSupplier ? '去收款' : '去付款'} onPress={this.pay} />
          </FootBar>
        ) : null}
      </View>
    );
  }
}
