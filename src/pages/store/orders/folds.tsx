import { DispatchFacts, InvoiceFacts, RetreatFacts } from '@/components/orders/OrderRecords';
import type { InvoiceRow } from '@/services/cart/fee';
import { type Dispatch, OrderService, type RetreatRow } from '@/services/orders/order';
import { Fold } from './parts';

interface FoldsProps {
  orderId: number;
  mobile: string;
  /** Counts the order's loads: what stands here is as old as the order. */
  version: number;
}

/** What became of the order: its parcels, its returns, its invoice. */
export const Folds = ({ orderId, mobile, version }: FoldsProps) => (
  <>
    <Fold
      title="发货信息"
      version={version}
      emptyText="暂无发货信息"
      load={(done) => OrderService.getDispatchInfo(orderId, done)}
      render={(dispatch: Dispatch) => <DispatchFacts dispatch={dispatch} mobile={mobile} />}
    />
    <Fold
      title="返修退换"
      version={version}
      emptyText="暂无返修退换信息"
      load={(done) => OrderService.getRetreatInfo(orderId, done)}
      render={(retreat: RetreatRow) => <RetreatFacts retreat={retreat} />}
    />
    <Fold
      title="发票信息"
      version={version}
      emptyText="暂无发票信息"
      load={(done) => OrderService.getInvoiceInfo(orderId, done)}
      render={(invoice: InvoiceRow) => <InvoiceFacts invoice={invoice} />}
    />
  </>
);
