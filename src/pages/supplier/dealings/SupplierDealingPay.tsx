import { type ComponentProps, createRef } from 'react';
import { CollectList } from '@/components/payment/CollectList';
import { user } from '@/core/context/account';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { daysText } from '@/kit/fields/DayRows';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { DealingOrderRow } from '@/services/orders/supplierRecords';

const ORDER = 0;
const isOrder = ({ type }: DealingOrderRow) => type === ORDER;

/** The orders that are open in a customer's running account, collected together. */
export default class SupplierDealingPay extends BasePage {
  override state: FrameState = { pageTitle: '收款' };
  private params = this.getNavigationParams<'SupplierDealingPay'>();
  private days = { beginTime: this.params.beginTime ?? '', endTime: this.params.endTime ?? '' };
  private list = createRef<CollectList<DealingOrderRow>>();

  override _componentDidMount() {
    this.withRights();
    this.onReturn(() => this.list.current?.refresh());
  }

  /** Prepaid money and refunds may come along; they are not collected. Behind a page of nothing else orders may follow. */
  private loadOrders: ComponentProps<typeof CollectList<DealingOrderRow>>['load'] = (query, answer) => {
    const { storeId = 0, status = '' } = this.params;
    const of = { storeId, supplierId: user.fkId, status, orderType: ORDER, ...this.days };
    SupplierOrderService.getDealingOrders({ ...query, ...of }, (ok, page) => {
      if (!ok) return answer(false, page);
      const rows = page.rows.filter(isOrder);
      // Behind the last page some servers repeat it for ever.
      const isLast = query.pageIndex * query.pageSize >= (page.total ?? 0);
      if (!rows.length && !isLast) return this.loadOrders({ ...query, pageIndex: query.pageIndex + 1 }, answer);
      answer(true, { ...page, rows });
    });
  };

  override _render() {
    return (
      <CollectList<DealingOrderRow>
        ref={this.list}
        customer={this.params.storeName}
        note={daysText(this.days)}
        load={this.loadOrders}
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
