import type { Done } from '@/core/answer';
import { callReply } from '@/core/http/http';
import { partyFields, userToken } from '@/services/identity';
import { orElse, refusalText } from '@/services/refusals';
import { adjusting } from './adjusting';
import { shipping } from './shipping';
import { supplierRecords } from './supplierRecords';
import { supplierSteps } from './supplierSteps';

/** Orders put together for one payment; `Data` is the pay text that opens the cashier. */
export interface MergedPayment {
  Result?: number | string;
  Data?: string | null;
}

/** Orders as the supplier's staff read and change them. */
export const SupplierOrderService = {
  ...supplierRecords,
  ...supplierSteps,
  ...shipping,
  ...adjusting,

  /** Puts orders together so that one payment collects them; the ids are joined by ",". */
  mergePayee(
    { orderIds, payTypeId, mergePayType }: { orderIds: string; payTypeId?: number; mergePayType?: number },
    done: Done<MergedPayment>,
  ): void {
    const fields = { MergePayType: mergePayType || 0, OrderIds: orderIds || '', PayTypeId: payTypeId || 0 };
    callReply('order.trade.mergepay', { ...partyFields(), Token: userToken(), ...fields }, (reply) => {
      const merged = reply.Content as MergedPayment | null;
      if (reply.Success && Number(merged?.Result) === 1) done(true, merged ?? {});
      else done(false, refusalText(reply, orElse('订单支付失败')));
    });
  },
};
