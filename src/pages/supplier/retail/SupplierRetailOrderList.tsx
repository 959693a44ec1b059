import { FinishedOrder } from '@/components/orders/FinishedOrder';
import { type Done, isLost } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { OrderModel } from '@/models/orders/orderRecord';
import { AuthorizeService } from '@/services/account/authorize';
import { PickingService } from '@/services/cart/picking';
import { ProductService } from '@/services/goods/product';
import { OrderService } from '@/services/orders/order';

/** What a customer has bought before, to order it again. */
export default class SupplierRetailOrderList extends BasePage {
  private buyerId = this.getNavigationParams<'SupplierRetailOrderList'>().buyerId ?? 0;
  private isShowImage = !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);
  private buying = this.writeAction();
  private list = this.pagedList<OrderModel, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      ProductService.getOrderProductPage(pageIndex, pageSize, { BuyerId: this.buyerId }, answer),
  });
  override state: FrameState = { pageTitle: '复购' };

  override _componentDidMount() {
    this.withSettings(() => this.list.refresh());
  }

  private buyAgain = ({ Id: orderId }: OrderModel) => {
    const send = (done: Done<string>) => {
      const callback: Done<unknown> = (ok, message) => {
        // Also after a refusal: some of the goods may have been added before one that has run out.
        pushCommander('refresh_cart_product');
        if (ok) return done(true, '加购成功！');
        if (!isLost(message)) return done(false, message);
        // Each time adds to the cart: it is looked at before anyone presses again.
        Toast.message(`暂未收到处理结果，请在${wholesale.coreConfig.CartName}中核对`, 2);
        done(true, '');
      };
      if (wholesale.coreConfig.IsPickingFromCart) OrderService.buyAgain(orderId, callback);
      else PickingService.orderAgainBuy({ orderId, callback });
    };
    this.commit(this.buying, send, {
      success: (said) => said,
      failure: '加购失败！',
      next: () => this.later(() => this.goToBack(), 1000),
    });
  };

  override _render() {
    return (
      <RefreshListView
        list={this.list}
        emptyText="该客户还没有已完成的订单"
        keyExtractor={(order) => order.OddNumber}
        contentContainerStyle={pageStyles.cardList}
        renderItem={({ item: order }) => (
          <FinishedOrder
            order={order}
            named={2}
            showImage={this.isShowImage}
            onOpen={() => NavigateHelper.navigate('SupplierOrderDetail', { oddNumber: order.OddNumber })}
          >
            <Button
              type="secondary"
              title="再次购买"
              disabled={this.buying.busy}
              onPress={() => this.buyAgain(order)}
            />
          </FinishedOrder>
        )}
      />
    );
  }
}
