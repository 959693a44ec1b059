import { DealingItem } from '@/components/payment/DealingItem';
import { DealingList } from '@/components/payment/DealingList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { narrows } from '@/kit/bars/FilterFrame';
import type { CustomerDealings, Standing } from '@/services/customers/dealings';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { type DealingFilter, DealingFilterPanel, NO_FILTER } from './DealingFilterPanel';

interface State extends FrameState {
  totals?: Standing;
}

/** What is open between the supplier and its customers. */
export default class SupplierDealingMain extends BasePage<State> {
  override state: State = { pageTitle: '往来对账' };
  /** Whose bills were looked at last. */
  private opened?: CustomerDealings;
  private list = this.pagedList<CustomerDealings, DealingFilter>({
    query: NO_FILTER,
    load: (filter, pageIndex, pageSize, answer) =>
      SupplierStoreService.getDealingPage(
        { ...filter, typeId: filter.type?.id, levelId: filter.level?.id, pageIndex, pageSize },
        (...page) => {
          const isAsked = page[0] && this.alive && filter === this.list.query;
          if (isAsked && page[1].totals) this.setState({ totals: page[1].totals });
          answer(...page);
        },
      ),
  });

  override _componentDidMount() {
    this.list.refresh();
    // The way leads through a customer's bills to the cashier.
    this.onReturn(() => this.opened && this.list.renew(this.opened, 'buyerId', () => this.list.refresh()));
  }

  private open = (row: CustomerDealings) => {
    this.opened = row;
    const { beginTime, endTime } = this.list.query;
    NavigateHelper.navigate('SupplierDealingInfo', { buyerId: row.buyerId, buyerName: row.name, beginTime, endTime });
  };

  override _render() {
    const { dealingAmount, amount, preAmount, payAmount }: Partial<Standing> = this.state.totals ?? {};
    return (
      <DealingList
        balance={dealingAmount}
        days={this.list.query}
        amounts={[
          ['应收金额', amount],
          ['预收金额', preAmount],
          ['应付金额', payAmount],
        ]}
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
        openOffline={() => NavigateHelper.navigate('SupplierDealingErp')}
        list={this.list}
        emptyText="暂无往来客户"
        renderItem={({ item }) => <DealingItem mode="list" {...item} onClickItem={() => this.open(item)} />}
      />
    );
  }
}
