import { createRef } from 'react';
import { CollectList } from '@/components/payment/CollectList';
import { user } from '@/core/context/account';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { DealingOrderRow } from '@/services/orders/supplierRecords';

const ORDER = 0;
const isOrder = ({ type }: DealingOrderRow) => type === ORDER;

/** The orders that are open in a customer's running account, collected together. */
export default class SupplierDealingPay extends BasePage {
  override state: FrameState = { pageTitle: '收款' };
  private params = this.getNavigationParams<'SupplierDealingPay'>();
  private list = createRef<CollectList<DealingOrderRow>>();

  override _componentDidMount() {
    this.onReturn(() => this.list.current?.refresh());
  }

  override _render() {
    const { storeId = 0, status } = this.params;
    return (
      <CollectList<DealingOrderRow>
        ref={this.list}
        load={(query, answer) =>
          SupplierOrderService.getDealingOrders(
            { ...query, storeId, supplierId: user.fkId, status: status ?? '', orderType: ORDER },
            // Prepaid money and refunds may come along; they are not collected.
            (ok, page) => (ok ? answer(true, { ...page, rows: page.rows.filter(isOrder) }) : answer(false, page)),
          )
        }
        read={({ id, payable }) => ({ id, due: { amount: payable } })}
        show={({ orderNumber, typeText }) => ({ name: orderNumber, title: orderNumber, note: typeText })}
        placeholder="请输入订单号查询"
        emptyText="暂无需要收款的单据"
        button="确认收款"
        payTypeId={1}
        paid={() => this.refreshNavigation()}
        isOnTop={() => this.isOnTop()}
      />
    );
  }
}
