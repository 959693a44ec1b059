import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { callReply } from '@/core/http/http';
import { toInt } from '@/core/utils/common';
import { orElse, refusalText } from '@/services/refusals';

/** Orders put together for one payment; `Data` is the pay text that opens the cashier. */
export interface MergedPayment {
  Result?: number | string;
  Data?: string | null;
}

const staff = () => ({ FKId: user.fkId || 0, FKFlag: user.fkFlag || 2, Token: user.token });

/** Orders as the supplier's staff read and change them. */
export const SupplierOrderService = {
  /** Puts orders together so that one payment collects them; the ids are joined by ",". */
  mergePayee(
    { orderIds, payTypeId, mergePayType }: { orderIds: string; payTypeId?: number; mergePayType?: number },
    done: Done<MergedPayment>,
  ): void {
    const fields = { MergePayType: mergePayType || 0, OrderIds: orderIds || '', PayTypeId: payTypeId || 0 };
    callReply('order.trade.mergepay', { ...staff(), ...fields }, (reply) => {
      const merged = reply.Content as MergedPayment | null;
      if (reply.Success && merged && toInt(merged.Result) === 1) done(true, merged);
      else done(false, refusalText(reply, orElse('订单支付失败')));
    });
  },
};
