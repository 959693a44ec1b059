import { type Done, reading } from '@/core/answer';
import { newDocument } from '@/core/flow/newDocument';
import { num } from '@/core/utils/read';
import type { RetreatModel } from '@/models/orders/orderRecord';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';

export const ENTERED = '您的申请提交成功，我们会尽快为您处理！';

/** Enters returns for customers, each once. `reType` 4: goods that staff fetch. */
export function returnEntry(reType?: 4) {
  const documents = newDocument<RetreatModel>({
    name: `return_entry_${reType ?? ''}`,
    newest: (done) => RetreatService.getRetreatList({ reType }, done),
  });
  /** `isSame`: whether a document says what this one does; by itself one for the customer with this sum. */
  return (of: ManualReturn, done: Done<unknown>, isSame?: (record: RetreatDetail) => boolean): void => {
    documents.write(
      {
        text: of.storeId + of.xml,
        whole: JSON.stringify(of),
        send: (answer) => RetreatService.submitRetreatApply(of, answer),
        isIt: ({ RefundAmount, OddNumber, BuyerName }, answer) => {
          if (RefundAmount !== num(of.amount)) return answer(true, false);
          // Some servers name the customer only.
          const isForHim = ({ Retreat: { fromFKId } }: RetreatDetail) =>
            fromFKId ? num(fromFKId) === of.storeId : BuyerName === of.storeName;
          RetreatService.getDetail(OddNumber, reading(isSame ?? isForHim, answer));
        },
      },
      done,
    );
  };
}
