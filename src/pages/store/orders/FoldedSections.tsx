import { DispatchFacts, InvoiceFacts, RetreatFacts } from '@/components/orders/OrderRecords';
import type { OrderModel } from '@/models/orders/orderRecord';
import type { InvoiceRow } from '@/services/cart/fee';
import { type Dispatch, OrderService, type RetreatRow } from '@/services/orders/order';
import { FoldedSection } from './parts';

interface FoldedSectionsProps {
  order: OrderModel;
  /** Counts the order's loads: what stands here is as old as the order. */
  version: number;
}

/** What became of the order: its parcels, its returns, its invoice. */
export const FoldedSections = ({ order, version }: FoldedSectionsProps) => (
  <>
    <FoldedSection
      title="发货信息"
      version={version}
      emptyText="暂无发货信息"
      load={(done) => OrderService.getDispatchInfo(order.Id, done)}
      render={(dispatch: Dispatch) => <DispatchFacts dispatch={dispatch} order={order} />}
    />
    <FoldedSection
      title="返修退换"
      version={version}
      emptyText="暂无返修退换信息"
      load={(done) => OrderService.getRetreatInfo(order.Id, done)}
      render={(retreat: RetreatRow) => <RetreatFacts retreat={retreat} order={order} />}
    />
    <FoldedSection
      title="发票信息"
      version={version}
      emptyText="暂无发票信息"
      load={(done) => OrderService.getInvoiceInfo(order.Id, done)}
      render={(invoice: InvoiceRow) => <InvoiceFacts invoice={invoice} />}
    />
  </>
);
