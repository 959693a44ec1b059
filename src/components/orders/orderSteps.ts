import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { reporting, telling } from '@/core/feedback';
import { asSeen } from '@/core/flow/asSeen';
import type { End } from '@/core/flow/rowActions';
import { formatDateTime } from '@/core/utils/dates';
import { list, num } from '@/core/utils/read';
import { receiverOf } from '@/models/orders/detailOrder';
import { type OrderModel, totalText } from '@/models/orders/orderRecord';
import { OrderStatus, wantsCancel } from '@/models/orders/orderStates';
import { OrderService, unreadOrder } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { askFirst } from '@/services/refusals';

/** An order with the server's record that its page or row shows. */
export interface ShownOrder {
  OddNumber: string;
  DataSource: Data;
  BuyerName?: string;
  Payables?: number;
  PayableIntegral?: number;
  DeductionIntegral?: number;
}

/**
 * What a question is about: it lies over the order's row, and after each step the next row moves up under the finger.
 * Kitchens of one buyer often order the same for the same amount.
 */
export const namedOrder = (order: ShownOrder): string => {
  const { OddNumber, BuyerName = '', Payables = 0, PayableIntegral = 0, DeductionIntegral = 0 } = order;
  const total = totalText(Payables, PayableIntegral, DeductionIntegral).trim();
  return `${BuyerName} ${total}\n订单编号：${OddNumber}`.trim();
};

/** Whether the customer fetches an order. Servers may name a point also in one that is delivered. */
export const isFetched = ({ PointId }: { PointId?: unknown }): boolean =>
  wholesale.coreConfig.IsEnableSelfPickup && num(PointId) > 0;

/** A site may take orders of stores that have none yet. */
export const NO_ADDRESS = '没有收货地址';

/** Where an order goes: one buyer may have several shops, or kitchens behind the same door, and fetch some himself. */
export const destinationOf = (order: OrderModel): string => {
  const { name, detail } = receiverOf(order);
  if (isFetched(order)) return `自提点：${order.PointName}`;
  // Staff may have agreed with him that he fetches it, without a point.
  return `${order.MoveMode === 'ZT' ? '自提 ' : ''}${name} ${detail}`.trim();
};

/** The day on which the customer wants his goods, if the mall asks for one. */
export const wantedDay = ({ DeliveryTime }: { DeliveryTime?: string }): string =>
  wholesale.coreConfig.IsOpenDeliveryTime ? formatDateTime(DeliveryTime, 'yyyy-MM-dd') : '';

/** The record of an order as the user's side reads it. */
export const readSource = (oddNumber: string, done: Done<Data>): void =>
  user.isStore()
    ? OrderService.readDetail(oddNumber, unreadOrder, done)
    : SupplierOrderService.readOrderDetail(
        oddNumber,
        unreadOrder,
        reading(({ DataSource }) => DataSource, done),
      );

/** For a page that reads its order again unasked: as long as that fails, it stays as it is. */
export const ifReadable = (oddNumber: string, renew: () => void): void =>
  readSource(oddNumber, (ok, _) => ok && renew());

/** The fields that say how far an order has come and what it costs. */
function toldOf(order: Data): Record<string, unknown> {
  const { Status, PayStatus, Payables } = order;
  const isCancelling = 'CancelStatus' in order ? Number(wantsCancel(order.CancelStatus)) : undefined;
  // A buyer receives all that is under way, so he has to know of it.
  const lines = user.isStore() ? list(order.Children ?? order.children) : [];
  const shipped = lines
    .filter((line) => 'SippingQuantity' in line)
    .map(({ Id, SippingQuantity }) => [`line ${Id}`, num(SippingQuantity)]);
  // Who submits an order says how it is paid: staff may have agreed on another way.
  const PayTypeId = user.isStore() && num(Status) === OrderStatus.saved ? order.PayTypeId : undefined;
  // Staff who examine an order say what is to be collected for it.
  const CollectionMoney = flags.hasStorage && !user.isStore() ? num(order.CollectionMoney) : undefined;
  return { Status, PayStatus, PayTypeId, isCancelling, Payables, CollectionMoney, ...Object.fromEntries(shipped) };
}

/** Sends a step only if the order is still as the user sees it. */
export const asShown = <T>({ OddNumber, DataSource }: ShownOrder, send: (done: Done<T>) => void, done: Done<T>): void =>
  asSeen<Data>(
    {
      name: `order ${OddNumber}`,
      shown: DataSource,
      read: (answer) => readSource(OddNumber, answer),
      told: toldOf,
    },
    // Without `isDone`, `done` gets the answer of `send`.
    { send: send as (sent: Done<unknown>) => void },
    done as Done<unknown>,
  );

/** For a button that asks before it acts. `send` answers with the message to show. */
export const orderStep =
  <O extends ShownOrder>(title: string, text: string, send: (order: O, done: Done<string>) => void) =>
  (order: O, end: End): void =>
    askFirst(
      title,
      `${namedOrder(order)}\n${text}`,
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
