import { type Data, type Done, isLost, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { reporting, telling } from '@/core/feedback';
import type { End } from '@/core/flow/rowActions';
import { sharedRecord } from '@/core/flow/sharedRecord';
import { addUp, toFloat } from '@/core/utils/numbers';
import { list, num, text } from '@/core/utils/read';
import { OrderService, unreadOrder } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { askFirst } from '@/services/refusals';

/** An order with the server's record that its page or row shows. */
export interface ShownOrder {
  OddNumber: string;
  DataSource: Data;
}

const isBuyer = () => user.fkFlag === 1;

/** The record of an order as the user's side reads it. */
export const readSource = (oddNumber: string, done: Done<Data>): void =>
  isBuyer()
    ? OrderService.readDetail(oddNumber, unreadOrder, done)
    : SupplierOrderService.readOrderDetail(
        oddNumber,
        unreadOrder,
        reading(({ DataSource }) => DataSource, done),
      );

const money = (value: unknown) => toFloat(num(value));
/** What tells how far an order has come and what it costs. */
const TRACE = {
  Status: num,
  PayStatus: num,
  PayTypeId: (value: unknown) => num(value) || 1,
  CancelStatus: text,
  Payables: money,
};

function traceOf(order: Data): (number | string | undefined)[] {
  const told = Object.entries(TRACE).map(([name, read]) => (name in order ? read(order[name]) : undefined));
  const lines = list(order.Children ?? order.children).filter((line) => 'SippingQuantity' in line);
  // A buyer receives all that is under way, so he has to know of it.
  return [...told, isBuyer() && lines.length ? addUp(lines, (line) => num(line.SippingQuantity)) : undefined];
}

/** Sends a step as long as the order is the one that whoever pressed has seen. */
export function asShown<T>(order: ShownOrder, send: (done: Done<T>) => void, done: Done<T>): void {
  const shown = traceOf(order.DataSource);
  // A list and a page may tell different things of an order: what one of them lacks is no change.
  const compared = (now: Data) =>
    traceOf(now).map((value, at) => (shown[at] === undefined ? undefined : (value ?? shown[at])));
  const record = sharedRecord({
    name: `order ${order.OddNumber}`,
    // What may not be read keeps nobody from the step: whether that is taken the server says itself.
    read: (answer: Done<typeof shown>) =>
      readSource(order.OddNumber, (ok, now) => {
        if (ok) answer(true, compared(now));
        else if (isLost(now) || !now) answer(false, now);
        else answer(true, shown);
      }),
    print: JSON.stringify,
  });
  // Without `isDone` it answers with what was sent.
  record.write({ shown, send: send as (sent: Done<unknown>) => void }, done as Done<unknown>);
}

/** What a button does that asks first; `send` answers with what to say of it. */
export const orderStep =
  <O extends ShownOrder>(title: string, text: string, send: (order: O, done: Done<string>) => void) =>
  (order: O, end: End): void =>
    askFirst(
      title,
      text,
      () => asShown(order, (done: Done<string>) => send(order, done), reporting(end)),
      () => end(false, ''),
    );

/** Asks, then deletes an order; `deleted` says so. */
export const orderDeletion =
  (deleted: () => void) =>
  ({ Id }: { Id: number }, end: End): void => {
    const told: Done<unknown> = (...answer) => {
      end(...answer);
      if (answer[0]) deleted();
    };
    const send = () => OrderService.deleteOrder(Id, telling(told));
    askFirst('确认删除', '是否确认删除此订单？', send, () => end(false, ''));
  };
