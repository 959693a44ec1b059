import { feedback } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { PaymentService } from './payment';

/** The customer has his goods, and nobody has the money. */
export const UNCOLLECTED = '已确认收货，货款尚未收取，请在“收款”中收取。';

interface Collection {
  /** Joined by ",". */
  orderIds: string;
  /** Whose they are. */
  customer?: string;
  payTypeId?: number;
  /** 3: orders of one customer, whatever their pay types. */
  mergePayType?: number;
  /** The owner's reload, for the cashier to call. */
  refresh?: (reload: boolean) => void;
  /** A text such as "saved", to show before the reason if the cashier can't be opened. */
  before?: string;
  /** Called before the cashier opens. Return false if the user has left the page meanwhile. */
  isWanted?: () => boolean;
}

/** Collects what a customer owes: puts the orders together and opens the cashier, or tells why it can't. */
export function collect(of: Collection, done: (opened: boolean, why: string) => void): void {
  const { orderIds, customer, payTypeId = 1, mergePayType = 3, refresh, isWanted, before = '' } = of;
  const fail = (message: string, seconds: number) => {
    done(false, message);
    if (message) feedback.message(before + message, before ? 3 : seconds);
  };
  if (!orderIds) return fail('请选择需要收款的单据编号！', 1);
  SupplierOrderService.mergePayee({ orderIds, payTypeId, mergePayType }, (ok, merged) => {
    if (!ok) return fail(merged, 1);
    PaymentService.getRecordToken(merged.Data, (isOpen, recordToken) => {
      if (!isOpen) return fail(recordToken, 2);
      done(true, '');
      if (isWanted?.() !== false) NavigateHelper.navigate('TradePay', { recordToken, customer, refresh });
    });
  });
}
