import { type Done, reading } from '@/core/answer';
import { newDocument } from '@/core/flow/newDocument';
import { num } from '@/core/utils/read';
import type { RetreatModel } from '@/models/orders/orderRecord';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';

export const ENTERED = '您的申请提交成功，我们会尽快为您处理！';

/** Enters returns for customers, each once. */
export function returnEntry() {
  const documents = newDocument<RetreatModel>({
    name: 'return_entry',
    newest: (done) => RetreatService.getRetreatList({}, done),
  });
  return (of: ManualReturn, done: Done<unknown>): void => {
    documents.write(
      {
        text: of.storeId + of.xml,
        whole: JSON.stringify(of),
        send: (answer) => RetreatService.submitRetreatApply(of, answer),
        isIt: ({ Status, RefundAmount, OddNumber, BuyerName }, answer) => {
          // One below 0 has been refused or cancelled since.
          if (Status < 0 || RefundAmount !== num(of.amount)) return answer(true, false);
          // Some servers name the customer only.
          const isForHim = ({ Retreat: { fromFKId } }: RetreatDetail) =>
            fromFKId ? num(fromFKId) === of.storeId : BuyerName === of.storeName;
          RetreatService.getDetail(OddNumber, reading(isForHim, answer));
        },
      },
      done,
    );
  };
}
