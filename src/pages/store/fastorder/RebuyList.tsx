import { buyerActions } from '@/components/orders/buyerActions';
import { FinishedOrder } from '@/components/orders/FinishedOrder';
import { user } from '@/core/context/account';
import type { Command } from '@/core/events';
import type { PageAnswer } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Button } from '@/kit/Button';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import type { OrderModel } from '@/models/orders/orderRecord';
import { ProductService } from '@/services/goods/product';
import { TabList, type TabListProps } from './TabList';

interface RebuyListProps extends TabListProps {
  isOnTop: () => boolean;
}

/** Finished orders, each of which can be put into the cart again as a whole. */
export class RebuyList extends TabList<OrderModel, RebuyListProps> {
  private actions = buyerActions({
    isOnTop: () => this.alive && this.props.isOnTop(),
    refresh: () => this.list.refresh(),
    changed: this.redraw,
  });

  /** An order may have been finished. Whoever has scrolled down stays where he is. */
  protected override hear([command]: Command) {
    if (command !== 'refresh_order_count') return;
    if (this.list.state.rows.length && this.props.isShown()) this.list.refresh();
    else this.empty();
  }

  protected override ask(pageIndex: number, pageSize: number, answer: PageAnswer<OrderModel>) {
    ProductService.getOrderProductPage(pageIndex, pageSize, { BuyerId: user.fkId }, answer);
  }

  private renderOrder = ({ item: order }: { item: OrderModel }) => {
    return (
      <FinishedOrder
        order={order}
        named={2}
        onOpen={() => NavigateHelper.navigate('OrderDetail', { oddNumber: order.OddNumber })}
      >
        <Button
          type="secondary"
          title="再次购买"
          disabled={this.actions.isBusy(order)}
          onPress={() => this.actions.run('rebuy', order)}
        />
      </FinishedOrder>
    );
  };

  override render() {
    return (
      <RefreshListView
        {...this.listProps()}
        keyExtractor={(order) => order.OddNumber}
        emptyText="还没有已完成的订单"
        renderItem={this.renderOrder}
        contentContainerStyle={pageStyles.cardList}
      />
    );
  }
}
