import { View } from 'react-native';
import { buyerActions } from '@/components/orders/buyerActions';
import { OrderFoot } from '@/components/orders/OrderFoot';
import { GoodsStrip, OrderFact } from '@/components/orders/OrderParts';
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
import { reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { wholesale } from '@/core/context/wholesale';
import { type Command, pushCommander } from '@/core/events';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Placeholder } from '@/kit/lists/Placeholder';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { buyerButtons, maySubmit } from '@/models/orders/buyerButtons';
import { type DetailOrder, readOrder, receiverOf, timeUntil, withChoices } from '@/models/orders/detailOrder';
import { OrderStatus } from '@/models/orders/orderStates';
import { ScrollView } from '@/platform/scroll';
import { FeeService } from '@/services/cart/fee';
import { OrderService, type PayType } from '@/services/orders/order';
import { type AreaAddress, isSameAddress } from '@/services/places/address';
import { FoldedSections } from './FoldedSections';
import { OrderHeader } from './OrderHeader';
import { calPayablesAmount, freightQuery, hasOwnRemarks, isHeldForPayment, remarksXml } from './orderCosts';
import { PayWayList } from './parts';

interface State extends FrameState {
  /** The page's own copy: changes made here are written into it, until the order is loaded again. */
  order?: DetailOrder;
  /** Why the last load failed; empty when it did not. */
  lost: string;
  /** What was left to pay, in milliseconds, when the end was asked for. */
  payEndTime: number;
}

/** One order of the store: what was bought, paid and sent, and what can be done with it. */
export default class OrderDetail extends BasePage<State> {
  private oddNumber = String(this.getNavigationParams<'OrderDetail'>().oddNumber ?? '');
  private consignee: Partial<AreaAddress> = {};
  /** The order as it came. */
  private read = '';
  /** Counts the loads. */
  private version = 0;
  private payTypes: PayType[] = [];
  private isFreightLost = false;
  /** Counts the answers about the time to pay: each starts a countdown of its own. */
  private countdown = 0;
  private onlyFreight = latest();
  private closeSheet = () => {};
  private actions = buyerActions({
    ...this.pageHooks,
    deleted: () => {
      this.refreshNavigation();
      if (this.isOnTop()) this.goToBack();
    },
    submission: () => {
      const { order } = this.state;
      return {
        AddressId: this.consignee.id ?? 0,
        // Staff may have noted some meanwhile: only what was written here takes their place.
        ...(order && hasOwnRemarks(order) && { GoodsRemarks: remarksXml(order.data) }),
      };
    },
  });

  override state: State = { pageTitle: '订单详情', isShowLoadAnim: true, isLoad: true, lost: '', payEndTime: 0 };

  // ---- loading

  override _componentDidMount() {
    this.withSettings(() => this.refresh());
    // Other pages above may have changed the order.
    this.onReturn(this.renew);
    this.onWake(() => ifReadable(this.oddNumber, this.renew));
  }

  /** A step that was taken in the list may end after the order has been opened. */
  override parseCommander([command]: Command) {
    if (command === 'refresh_order_count' && this.isOnTop()) this.renew();
  }

  /** A write that is under way reads the order by itself. */
  private renew = () => {
    const { order } = this.state;
    if (!order || !this.actions.isBusy(order)) this.refresh();
  };

  override _componentWillUnmount() {
    this.onlyFreight.cancel();
    this.closeSheet();
  }

  override refresh() {
    OrderService.getDetail(
      this.oddNumber,
      this.latest('detail', (ok, record) => {
        if (!ok) {
          if (this.state.order) Toast.outdated(record);
          return this.setState({ isLoad: false, lost: reasonOf(record) || '订单加载失败' });
        }
        this.version += 1;
        const text = JSON.stringify(record);
        const { order: shown } = this.state;
        // The order is the same: changes made here stay. As a new object it enables its buttons again.
        if (shown && text === this.read) {
          this.setState({ lost: '', order: { ...shown } });
          return this.getPayEndTime(shown);
        }
        this.read = text;
        const read = readOrder(record);
        const { Id, OddNumber, Status, Payables } = read;
        if (!shown) pushCommander('document_read', { Id, OddNumber, Status, Payables });
        const isStillSaved = shown?.Status === OrderStatus.saved && read.Status === OrderStatus.saved;
        const order = isStillSaved ? withChoices(read, shown) : read;
        const place = receiverOf(order);
        if (!isStillSaved || !this.consignee.id) this.consignee = place;
        this.isFreightLost = false;
        this.onlyFreight.cancel();
        const shows = { order, isLoad: false, lost: '', menuRightIcon: 'fenxiang' as const };
        this.setState(shows, () => this.consignee.detail !== place.detail && this.calFreight());
        this.getPayEndTime(order);
        if (order.Status === OrderStatus.saved) this.getPayTypes();
      }),
    );
  }

  private getPayEndTime(order: DetailOrder) {
    const take = this.latest('end', (payEndTime: number) => {
      this.countdown += 1;
      this.setState({ payEndTime });
    });
    if (!isHeldForPayment(order)) return take(0);
    OrderService.getPayEndTime(order.Id, (ok, moment) => take(ok ? timeUntil(moment) : 0));
  }

  // ---- an order that is still to be submitted

  /** What is changed in it goes with its submission: until then only this page has it. */
  protected override isUnsent() {
    const { order } = this.state;
    if (!order || !maySubmit(order) || this.actions.isBusy(order)) return false;
    const isChanged = order.PayTypeId !== readOrder(order.DataSource).PayTypeId || hasOwnRemarks(order);
    return isChanged || !isSameAddress(this.consignee, receiverOf(order));
  }

  getPayTypes = (done?: () => void) => {
    OrderService.getPaymentType(
      this.latest('payTypes', (ok, rows) => {
        if (ok) {
          this.payTypes = rows;
          done?.();
        } else if (done) Toast.message(rows);
      }),
    );
  };

  payWayModel = () => {
    const { order } = this.state;
    if (!order) return;
    if (!this.payTypes.length) return this.getPayTypes(() => this.payTypes.length && this.payWayModel());
    const at = this.payTypes.findIndex(({ Id }) => Id === order.PayTypeId);
    this.closeSheet = openSheet({
      title: '支付方式',
      render: (close) => (
        <PayWayList
          names={this.payTypes.map(({ TypeName }) => TypeName)}
          index={Math.max(0, at)}
          choose={(index) => {
            this.onChangePayWay(index);
            close();
          }}
        />
      ),
    });
  };

  onChangePayWay = (index: number) => {
    const { Id, Name = '' } = this.payTypes[index];
    this.edit({ PayTypeId: Id, PayName: Name });
  };

  private edit(part: Partial<DetailOrder>) {
    const { order } = this.state;
    if (order) Object.assign(order, part);
    this.redraw();
  }

  /** What the address book asks ("get") and hands back ("set"). */
  onCallBackEvent = (event: 'get' | 'set', address?: AreaAddress): Partial<AreaAddress> | undefined => {
    const { consignee } = this;
    if (event === 'get') return consignee;
    if (!address || !this.alive) return undefined;
    this.consignee = address;
    this.redraw();
    // Another name or phone costs nothing.
    if (address.detail !== consignee.detail) this.calFreight();
    return undefined;
  };

  calFreight = () => {
    const { order } = this.state;
    if (!order) return;
    const query = freightQuery(order, this.consignee.id ?? 0, wholesale.coreConfig.FreightMode);
    FeeService.calFreight(
      query,
      this.onlyFreight((ok, freight) => {
        this.isFreightLost = !ok;
        this.edit(ok && freight !== null ? calPayablesAmount(order, freight) : {});
      }),
    );
  };

  onChangeOrderRemark = (data: DetailOrder['data']) => this.edit({ data });

  // ---- ways out

  private openGoods = () => {
    const { order } = this.state;
    const { read } = this;
    if (!order) return;
    NavigateHelper.navigate('OrderGoodsList', {
      type: 0,
      isEdit: maySubmit(order),
      sources: order.data,
      // A reload may have brought other lines meanwhile.
      callback: (lines: DetailOrder['data']) => this.read === read && this.onChangeOrderRemark(lines),
    });
  };

  /** The order has an address already: the default one counts only if it is chosen. */
  private openAddresses = () =>
    NavigateHelper.navigate('AddressList', { setDefault: false, onCallBackEvent: this.onCallBackEvent });

  override onRightPress() {
    const { order } = this.state;
    if (!order) return;
    const name = wholesale.coreConfig.SiteName || ApiConfig.appName;
    shareOrder(order, `我在${name}上下了一个订单，赶快来看看吧。`, '分享订单给好友');
  }

  private addPictures = (kind: PictureKind, paths: string) => {
    const { order } = this.state;
    if (order) this.edit(withPictures(order, kind, paths));
  };

  /** A buyer keeps one voucher and one signature. */
  private pictureRoom(order: DetailOrder): PictureRoom {
    const { vouchers, signatures, ...room } = pictureRoom(order);
    return {
      ...room,
      ...(!order.vouchers.length && { vouchers }),
      ...(!order.signatures.length && { signatures }),
    };
  }

  // ---- the page

  override _render() {
    const { order, payEndTime, lost } = this.state;
    if (!order) return <Placeholder state="failed" text={lost} again={() => this.refresh()} />;
    const { Id } = order;
    const isEditable = maySubmit(order);
    return (
      <View style={pageStyles.flex1}>
        <OrderHeader order={order} payEndTime={payEndTime} countdown={this.countdown} refresh={this.refreshAll} />
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
          {/* While it is sent, nothing can be changed. */}
          <View style={pageStyles.cards} pointerEvents={isEditable && this.actions.isBusy(order) ? 'none' : 'auto'}>
            <OrderPlace order={order} consignee={this.consignee} edit={isEditable ? this.openAddresses : undefined} />
            <GoodsStrip goods={order.data} quantity={order.ProductNum} open={this.openGoods} />
            {order.BuyRemark ? (
              <Card inside>
                <OrderFact name="订单备注" value={order.BuyRemark} />
              </Card>
            ) : null}
            <Amounts order={order} askFreight={this.isFreightLost ? this.calFreight : undefined} />
            <Card>
              <OrderFacts order={order} choosePayWay={isEditable ? this.payWayModel : undefined} />
            </Card>
            <FoldedSections orderId={Id} mobile={order.Mobile} version={this.version} />
            <OrderPictures
              order={order}
              room={this.pictureRoom(order)}
              kept={this.addPictures}
              refresh={() => this.refresh()}
            />
          </View>
        </ScrollView>
        <OrderFoot
          buttons={buyerButtons(order)}
          isBusy={this.actions.isBusy(order)}
          run={(action) => this.actions.run(action, order)}
          reload={lost ? () => this.refresh() : undefined}
        />
      </View>
    );
  }
}
