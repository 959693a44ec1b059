import { View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { destinationOf, wantedDay } from '@/components/orders/orderSteps';
import { staffActions } from '@/components/orders/staffActions';
import { DueRow } from '@/components/payment/DueRow';
import { DuesBar } from '@/components/payment/DuesBar';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SearchBar } from '@/kit/fields/SearchBar';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { OrderModel } from '@/models/orders/orderRecord';
import { OrderGroup, payStatusText } from '@/models/orders/orderStates';
import { ChosenDues } from '@/models/payment/dues';
import { SupplierOrderService } from '@/services/orders/supplierOrder';

/** A customer's orders that wait to be handed over, one at a time. */
export default class SupplierSendList extends BasePage {
  override state: FrameState = { pageTitle: '待送货订单' };
  private params = this.getNavigationParams<'SupplierSendList'>();
  private storeId = Number(this.params.storeId) || 0;
  private chosen = new ChosenDues<OrderModel>(
    ({ Id, Payables, PayableIntegral, DeductionIntegral }) => ({
      id: Id,
      due: { amount: Payables, points: PayableIntegral, deducted: DeductionIntegral },
    }),
    true,
  );
  private list = this.pagedList<OrderModel, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierOrderService.getOrderList(
        { storeId: this.storeId, keyword, status: OrderGroup.toDeliver, pageIndex, pageSize },
        (...page) => {
          // What a search hides can't be delivered.
          if (page[0]) this.chosen.renew(page[1].rows, pageIndex === 1);
          answer(...page);
        },
      ),
  });
  private actions = staffActions(this.pageHooks);

  override _componentDidMount() {
    this.withRights();
    this.withSettings();
    this.list.refresh();
  }

  override refresh() {
    this.chosen.drop(this.chosen.ids);
    this.list.refresh();
  }

  private deliver = () => {
    const order = this.list.state.rows.find(this.chosen.has);
    if (!order) return void Toast.error('请先选择送货订单');
    // A delivery is asked for by the customer's id.
    this.actions.run('deliver', { ...order, UserId: this.storeId || order.UserId });
  };

  private open = (oddNumber: string) =>
    NavigateHelper.navigate('SupplierOrderDetail', { oddNumber, refresh: this.refreshAll });

  private renderRow = ({ item }: { item: OrderModel }) => {
    // Deliveries for a later day may be listed already.
    const day = wantedDay(item);
    const facts = [`下单时间：${item.AddTime}`, day && `送货时间：${day}`, destinationOf(item)];
    return (
      <DueRow
        chosen={this.chosen}
        row={item}
        name={item.OddNumber}
        title={`订单号:${item.OddNumber}`}
        // An order that is delivered again may have been paid meanwhile.
        mark={item.PayStatus ? `${item.PayName} ${payStatusText(item.PayStatus)}` : item.PayName}
        note={facts.filter(Boolean).join('\n')}
        changed={this.redraw}
        open={() => this.open(item.OddNumber)}
      />
    );
  };

  override _render() {
    const { rows } = this.list.state;
    const isBusy = rows.some(this.actions.isBusy);
    return (
      // What opens is the delivery of the order that is ticked.
      <View style={pageStyles.flex1} pointerEvents={isBusy ? 'none' : 'auto'}>
        <CustomerLine name={this.params.storeName} />
        <SearchBar placeholder="支持订单号查询" onPress={(text) => this.list.refresh(text.trim())} />
        <RefreshListView
          list={this.list}
          shape="rows"
          emptyText={this.list.query ? '没有符合条件的订单' : '暂无待送货的订单'}
          renderItem={this.renderRow}
        />
        {wholesale.canOperate('YD_M_SH') ? (
          <DuesBar
            chosen={this.chosen}
            list={this.list}
            name="合计"
            unit="单"
            button="确认送货"
            isBusy={isBusy}
            changed={this.redraw}
            pay={this.deliver}
          />
        ) : null}
      </View>
    );
  }
}
