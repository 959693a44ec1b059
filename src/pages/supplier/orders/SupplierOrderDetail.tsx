import { View } from 'react-native';
import { OrderFoot } from '@/components/orders/OrderFoot';
import { GoodsStrip } from '@/components/orders/OrderParts';
import {
  OrderPictures,
  type PictureKind,
  type PictureRoom,
  pictureRoom,
  withPictures,
} from '@/components/orders/OrderPictures';
import { Amounts, OrderFacts, OrderPlace } from '@/components/orders/OrderSections';
import { shareOrder } from '@/components/orders/shareOrder';
import { staffActions } from '@/components/orders/staffActions';
import { type Data, type Done, reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { OrderPage } from '@/frame/OrderPage';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { type DetailOrder, receiverOf } from '@/models/orders/detailOrder';
import { statusTone } from '@/models/orders/orderStates';
import { staffButtons } from '@/models/orders/staffButtons';
import { ScrollView } from '@/platform/scroll';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { OrderTabs } from './OrderTabs';
import { printOrder } from './printing';

/** One order as the supplier's staff see it, with all that they may do for it. */
export default class SupplierOrderDetail extends OrderPage {
  protected actions = staffActions({
    ...this.pageHooks,
    deleted: this.deleted,
    print: ({ Id }) => printOrder(Id),
  });

  override _componentDidMount() {
    this.withRights();
    super._componentDidMount();
  }

  protected ask(done: Done<Data>) {
    SupplierOrderService.getOrderDetail(
      this.oddNumber,
      reading(({ DataSource }) => DataSource, done),
    );
  }

  protected take(read: DetailOrder) {
    // Its delivery is asked for by the store.
    const order = { ...read, UserId: read.StoreId };
    this.setState({ order, isLoad: false, lost: '', menuRightIcon: 'fenxiang' });
  }

  override onRightPress() {
    const { order } = this.state;
    if (order)
      shareOrder(order, `[${order.BuyerName}]我们帮您下了一个订单，请赶紧确认哟！`, '分享订单给客户，方便核对和支付');
  }

  private addPictures = (kind: PictureKind, paths: string) =>
    this.setState(({ order }) => (order ? { order: { ...order, ...withPictures(order, kind, paths) } } : null));

  private pictureRoom(order: DetailOrder): PictureRoom {
    const room = pictureRoom(order);
    if (wholesale.canOperate('XS_DD_PZ')) return room;
    return { ...room, ...(room.vouchers && { vouchers: 0 }), ...(room.signatures && { signatures: 0 }) };
  }

  override _render() {
    const { order, lost } = this.state;
    if (!order) return <Placeholder state="failed" text={lost} again={() => this.refresh()} />;
    return (
      <View style={pageStyles.flex1}>
        <StatusBand
          tone={statusTone(order.Status)}
          text={order.StatusText}
          note={order.CancelStatus === 0 ? order.CancelReason : undefined}
        />
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          keyboardShouldPersistTaps="handled"
        >
          <OrderPlace order={order} consignee={receiverOf(order)} />
          <GoodsStrip
            goods={order.data}
            quantity={order.ProductNum}
            open={() => NavigateHelper.navigate('OrderGoodsList', { type: 0, sources: order.data })}
          />
          <Amounts isStaff order={order} />
          <OrderTabs
            order={order}
            version={this.version}
            refresh={this.refreshAll}
            info={
              <>
                <OrderFacts isStaff order={order} />
                <OrderPictures
                  order={order}
                  room={this.pictureRoom(order)}
                  kept={this.addPictures}
                  refresh={() => this.refresh()}
                />
              </>
            }
          />
        </ScrollView>
        <OrderFoot
          buttons={staffButtons(order, 'detail')}
          isBusy={this.actions.isBusy(order)}
          run={(action) => this.actions.run(action, order)}
          reload={lost ? () => this.refresh() : undefined}
        />
      </View>
    );
  }
}
