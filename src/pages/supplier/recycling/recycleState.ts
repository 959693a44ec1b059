import { type Data, type Done, reading } from '@/core/answer';
import { asSeen } from '@/core/flow/asSeen';
import { num, text } from '@/core/utils/read';
import { RetreatState } from '@/models/returns/retreat';
import { RetreatService } from '@/services/returns/retreat';

export const isCancelled = (status: unknown): boolean => Number(status) === RetreatState.cancelled;
/** It can still be changed: neither done nor cancelled. */
export const isOpen = (status: unknown): boolean => Number(status) !== RetreatState.done && !isCancelled(status);

/** Until it is done or cancelled, a document waits for its goods. */
export const recycleState = (text = ''): string => (text === '已完成' || text === '已取消' ? text : '待入库');

/** Cancels a document if it is still as shown: a colleague may have corrected it. */
export function cancelRecycle(shown: Data, done: Done<unknown>): void {
  const [inventoryId, oddNumber] = [num(shown.Id), text(shown.OddNumber)];
  const read = (answer: Done<Data>) =>
    RetreatService.getDetail(
      oddNumber,
      reading(({ Retreat }) => ({ ...Retreat }), answer),
    );
  const told = ({ Status, Amount }: Data) => ({ Status, Amount });
  const send = (sent: Done<unknown>) => RetreatService.cancelRetreatApply({ inventoryId, oddNumber }, sent);
  asSeen({ name: `return ${oddNumber}`, shown, read, told }, { send }, done);
}
