import { StyleSheet } from 'react-native';
import { FinishedOrder } from '@/components/orders/FinishedOrder';
import { type Done, isLost } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { SupplierCartService } from '@/models/cart';
import { ModelTypes } from '@/models/goods/item';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';
import { ProductService } from '@/services/goods/product';
import { OrderService } from '@/services/orders/order';

/** What a customer has bought before, to order it again. */
export default class SupplierRetailOrderList extends BasePage {
  private buyerId = this.getNavigationParams<'SupplierRetailOrderList'>().buyerId ?? 0;
  private buying = this.writeAction();
  private list = this.pagedList<OrderModel, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      ProductService.GetOrderProductPage(pageIndex, pageSize, { BuyerId: this.buyerId }, (ok, page) =>
        ok
          ? answer(true, { rows: toOrderModels(ModelTypes.FinishOrder, page?.data), total: page?.count ?? 0 })
          : answer(false, page),
      ),
  });
  override state: FrameState = { pageTitle: '复购' };

  override _componentDidMount() {
    this.withSettings(() => this.list.refresh());
  }

  private buyAgain = ({ Id: orderId }: OrderModel) =>
    this.buying.run((end) => {
      const done: Done<unknown> = (ok, message) => {
        if (!ok && !isLost(message)) {
          end(false);
          return Toast.error(message || '加购失败！');
        }
        end(true);
        pushCommander('refresh_cart_product');
        if (ok) Toast.success('加购成功！', 2);
        // Each time adds to the cart: it is looked at before anyone presses again.
        else Toast.message('暂未收到处理结果，请在购物车中核对', 2);
        this.later(() => this.goLeftBack(), 1000);
      };
      if (wholesale.coreConfig.IsPickingFromCart) OrderService.aginBuy(orderId, done);
      else SupplierCartService.orderAgainBuy({ orderId, callback: done });
    });

  override _render() {
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    return (
      <RefreshListView
        list={this.list}
        emptyText="该客户还没有已完成的订单"
        keyExtractor={(order) => order.OddNumber}
        contentContainerStyle={styles.list}
        renderItem={({ item: order }) => (
          <FinishedOrder
            order={order}
            named={2}
            priceDigits={PriceDigits}
            quantityDigits={QuantityDigits}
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

const styles = StyleSheet.create({ list: { paddingTop: theme.cardGap } });
