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
import { ifReadable } from '@/components/orders/orderSteps';
import { shareOrder } from '@/components/orders/shareOrder';
import { staffActions } from '@/components/orders/staffActions';
import { reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { type Command, pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { type DetailOrder, readOrder, receiverOf } from '@/models/orders/detailOrder';
import { statusTone } from '@/models/orders/orderStates';
import { staffButtons } from '@/models/orders/staffButtons';
import { ScrollView } from '@/platform/scroll';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { OrderTabs } from './OrderTabs';
import { printOrder } from './printing';

interface State extends FrameState {
  order?: DetailOrder;
  /** Goes up each time the order is loaded, and then the tabs load again too. */
  version: number;
  /** Why the last load failed; empty when it did not. */
  lost: string;
}

/** One order as the supplier's staff see it, with all that they may do for it. */
export default class SupplierOrderDetail extends BasePage<State> {
  override state: State = { pageTitle: '订单详情', isShowLoadAnim: true, isLoad: true, version: 0, lost: '' };
  private oddNumber = String(this.getNavigationParams<'SupplierOrderDetail'>().oddNumber ?? '');
  private actions = staffActions({
    ...this.pageHooks,
    deleted: () => {
      this.refreshNavigation();
      if (this.isOnTop()) this.goToBack();
    },
    print: ({ Id }) => printOrder(Id),
  });

  override _componentDidMount() {
    this.withRights();
    this.withSettings(() => this.refresh());
    // A page that was open above this one may have changed the order.
    this.onReturn(this.renew);
    this.onWake(() => ifReadable(this.oddNumber, this.renew));
  }

  /** An action that was started in the list may end after this page has opened. */
  override parseCommander([command]: Command) {
    if (command === 'refresh_order_count' && this.isOnTop()) this.renew();
  }

  /** A running action loads the order itself when it ends. */
  private renew = () => {
    const { order } = this.state;
    if (!order || !this.actions.isBusy(order)) this.refresh();
  };

  override refresh() {
    SupplierOrderService.getOrderDetail(
      this.oddNumber,
      this.latest('order', (ok, answer) => {
        if (!ok) {
          if (this.state.order) Toast.outdated(answer);
          return this.setState({ isLoad: false, lost: reasonOf(answer) || '订单加载失败' });
        }
        const read = readOrder(answer.DataSource);
        const { Id, OddNumber, Status, Payables } = read;
        if (!this.state.order) pushCommander('document_read', { Id, OddNumber, Status, Payables });
        // Its delivery is asked for by the store.
        const order = { ...read, UserId: read.StoreId };
        this.setState(({ version }) => ({
          order,
          version: version + 1,
          isLoad: false,
          lost: '',
          menuRightIcon: 'fenxiang',
        }));
      }),
    );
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
    const { order, version, lost } = this.state;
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
            version={version}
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
