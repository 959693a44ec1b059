import { createRef } from 'react';
import { destinationOf } from '@/components/orders/orderSteps';
import { CollectList } from '@/components/payment/CollectList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import type { OrderModel } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { SupplierOrderService } from '@/services/orders/supplierOrder';

/** A customer's orders that have not been paid, collected together. */
export default class SupplierReceivableList extends BasePage {
  override state: FrameState = { pageTitle: '待收款订单' };
  private params = this.getNavigationParams<'SupplierReceivableList'>();
  private list = createRef<CollectList<OrderModel>>();

  override _componentDidMount() {
    this.withRights();
    this.withSettings();
    this.onReturn(() => this.list.current?.refresh());
  }

  private open = (oddNumber: string) =>
    NavigateHelper.navigate('SupplierOrderDetail', { oddNumber, refresh: () => this.refreshNavigation() });

  override _render() {
    const { storeId = 0, storeName, status, endTime } = this.params;
    return (
      <CollectList<OrderModel>
        ref={this.list}
        customer={storeName}
        load={(query, answer) =>
          SupplierOrderService.getOrderList({ ...query, storeId, status: status || OrderGroup.unpaid, endTime }, answer)
        }
        // Of an order that was paid in part only the rest is asked for.
        read={({ Id, WaitPayables, PayableIntegral, DeductionIntegral }) => ({
          id: Id,
          due: { amount: WaitPayables, points: PayableIntegral, deducted: DeductionIntegral },
        })}
        show={(order) => ({
          name: order.OddNumber,
          title: `订单号:${order.OddNumber}`,
          note: `下单时间：${order.AddTime}\n${destinationOf(order)}`.trim(),
          mark: order.PayName,
          open: () => this.open(order.OddNumber),
        })}
        placeholder="支持订单号查询"
        emptyText="暂无待收款的订单"
        button="立即收款"
        payTypeId={0}
        paid={() => this.refreshNavigation()}
        isOnTop={() => this.isOnTop()}
      />
    );
  }
}
