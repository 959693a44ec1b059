import { type Data, type Done, reading } from '@/core/answer';
import { sharedRecord } from '@/core/flow/sharedRecord';
import { num, text } from '@/core/utils/read';
import { RetreatService } from '@/services/returns/retreat';

/** It can still be changed: neither done nor cancelled. */
export const isOpen = (status: unknown): boolean => ![50, -20].includes(Number(status));

/** Between its writing and its end a document waits for its goods. */
export const recycleState = (text = ''): string => (text === '已完成' || text === '已取消' ? text : '待入库');

/** Cancels a document as long as it is the one that is shown: a colleague may have put it right. */
export function cancelRecycle(shown: Data, done: Done<unknown>): void {
  const [inventoryId, oddNumber] = [num(shown.Id), text(shown.OddNumber)];
  const document = sharedRecord<Data>({
    name: `return ${oddNumber}`,
    read: (answer) =>
      RetreatService.getDetail(
        oddNumber,
        reading(({ Retreat }) => ({ ...Retreat }), answer),
      ),
    print: ({ Status, Amount }) => `${num(Status)} ${num(Amount)}`,
  });
  document.write({ shown, send: (sent) => RetreatService.cancelRetreatApply({ inventoryId, oddNumber }, sent) }, done);
}
