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
import { shareOrder } from '@/components/orders/shareOrder';
import type { Data, Done } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { wholesale } from '@/core/context/wholesale';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { OrderPage } from '@/frame/OrderPage';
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

/**
 * One order of the store: what was bought, paid and sent, and what can be done with it. Changes made here are written into
 * the page's own copy, until the order is loaded again.
 */
export default class OrderDetail extends OrderPage {
  private consignee: Partial<AreaAddress> = {};
  /** The order as it came. */
  private read = '';
  private payTypes: PayType[] = [];
  private isFreightLost = false;
  /** What was left to pay, in milliseconds, when the end was asked for. */
  private payEndTime = 0;
  /** Counts the answers about the time to pay: each starts a countdown of its own. */
  private countdown = 0;
  private onlyFreight = latest();
  private closeSheet = () => {};
  protected actions = buyerActions({
    ...this.pageHooks,
    deleted: this.deleted,
    submission: () => {
      const { order } = this.state;
      return {
        AddressId: this.consignee.id ?? 0,
        // Staff may have noted some meanwhile: only what was written here takes their place.
        ...(order && hasOwnRemarks(order) && { GoodsRemarks: remarksXml(order.data) }),
      };
    },
  });

  // ---- loading

  override _componentWillUnmount() {
    this.onlyFreight.cancel();
    this.closeSheet();
  }

  protected ask(done: Done<Data>) {
    OrderService.getDetail(this.oddNumber, done);
  }

  protected take(read: DetailOrder) {
    const text = JSON.stringify(read.DataSource);
    const { order: shown } = this.state;
    // The order is the same: changes made here stay. As a new object it enables its buttons again.
    if (shown && text === this.read) {
      this.setState({ lost: '', order: { ...shown } });
      return this.getPayEndTime(shown);
    }
    this.read = text;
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
  }

  private getPayEndTime(order: DetailOrder) {
    const take = this.latest('end', (left: number) => {
      this.countdown += 1;
      this.payEndTime = left;
      this.redraw();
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
    // Freight depends on the address, not on the name or phone.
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
    const { order, lost } = this.state;
    if (!order) return <Placeholder state="failed" text={lost} again={() => this.refresh()} />;
    const isEditable = maySubmit(order);
    return (
      <View style={pageStyles.flex1}>
        <OrderHeader order={order} payEndTime={this.payEndTime} countdown={this.countdown} refresh={this.refreshAll} />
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
            <FoldedSections order={order} version={this.version} />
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
