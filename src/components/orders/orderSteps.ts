import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { reporting } from '@/core/feedback';
import type { End } from '@/core/flow/rowActions';
import { sharedRecord } from '@/core/flow/sharedRecord';
import { addUp, toFloat } from '@/core/utils/numbers';
import { list, num } from '@/core/utils/read';
import { OrderService } from '@/services/orders/order';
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
    ? OrderService.getDetail(oddNumber, done)
    : SupplierOrderService.getOrderDetail(
        oddNumber,
        reading(({ DataSource }) => DataSource, done),
      );

/** How far an order has come and what it costs. A buyer receives all that is under way, so he has to know of it. */
function traceOf({ Status, PayStatus, PayTypeId, CancelStatus, Payables, ...order }: Data): string {
  const shipped = isBuyer() && addUp(list(order.Children ?? order.children), (line) => num(line.SippingQuantity));
  return JSON.stringify([
    ...[num(Status), num(PayStatus), num(PayTypeId) || 1, String(CancelStatus ?? '')],
    ...[toFloat(num(Payables)), shipped],
  ]);
}

/** Sends a step as long as the order is the one that whoever pressed has seen. */
export function asShown<T>({ OddNumber, DataSource: shown }: ShownOrder, send: (done: Done<T>) => void, done: Done<T>) {
  const order = sharedRecord<Data>({
    name: `order ${OddNumber}`,
    read: (answer) => readSource(OddNumber, answer),
    print: traceOf,
  });
  // Without `isDone` it answers with what was sent.
  order.write({ shown, send: send as (sent: Done<unknown>) => void }, done as Done<unknown>);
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
