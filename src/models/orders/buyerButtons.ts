import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { num } from '@/core/utils/read';
import { isUnpaid, OrderStatus, PaidBy } from './orderStates';

/** What the rules read of an order: the model of a list, or the record of a detail as the server sent it. */
export type OrderState = Partial<
  Record<
    | 'Status'
    | 'PayStatus'
    | 'PayTypeId'
    | 'CancelStatus'
    | 'IsComment'
    | 'IsRetreatAuthor'
    | 'RetreatCount'
    | 'ProductNum',
    unknown
  >
>;

export type BuyerAction = 'submit' | 'pay' | 'receive' | 'cancel' | 'comment' | 'retreat' | 'rebuy' | 'delete';

export interface OrderButton {
  action: BuyerAction;
  text: string;
  /** The next step; an order has one at most. */
  isMain?: boolean;
}

export const orderRights = () => ({
  /** The account submits the store's saved orders. */
  submits: num(user.manager.Initiator) === 1,
  comments: wholesale.coreConfig.OpenComment,
  /** Buyers may not cancel what is about to be shipped. */
  closesCancel: wholesale.coreConfig.CloseBuyerCancel,
  hasStorage: flags.hasStorage,
});

/** What the account and the mall allow. */
export type OrderRights = ReturnType<typeof orderRights>;

function mayCancel(order: OrderState, { closesCancel, hasStorage }: OrderRights): boolean {
  const status = num(order.Status);
  const isInTime =
    status !== OrderStatus.deleted &&
    status < (hasStorage ? OrderStatus.toShip : OrderStatus.shipped) &&
    !(closesCancel && status === OrderStatus.toShip);
  return isInTime && ![2, 3].includes(num(order.PayStatus)) && num(order.CancelStatus) === 1;
}

const NOT_PAYABLE = [OrderStatus.deleted, OrderStatus.saved, OrderStatus.toAudit, OrderStatus.voided];

/** What stands out, the most urgent first. */
const MAIN: BuyerAction[] = ['submit', 'pay', 'receive', 'rebuy'];

/** The buttons that an order offers its buyer, in the order in which they stand. */
export function buyerButtons(order: OrderState, rights = orderRights()): OrderButton[] {
  const status = num(order.Status);
  const payStatus = num(order.PayStatus);
  const payType = num(order.PayTypeId);
  const isDone = status === OrderStatus.done;
  const returnsLeft = num(order.RetreatCount) !== num(order.ProductNum);
  const rules: [isShown: boolean, button: OrderButton][] = [
    [maySubmit(order, rights), { action: 'submit', text: '提交订单' }],
    [!NOT_PAYABLE.includes(status) && isUnpaid(payStatus) && payType > 0, { action: 'pay', text: '立即付款' }],
    [status === OrderStatus.shipped, { action: 'receive', text: '立即收货' }],
    [status === OrderStatus.partlyShipped, { action: 'receive', text: '部分收货' }],
    [mayCancel(order, rights), { action: 'cancel', text: '取消订单' }],
    [rights.comments && isDone && num(order.IsComment) === 0, { action: 'comment', text: '立即评价' }],
    [
      isDone && returnsLeft && (num(order.IsRetreatAuthor) === 1 || payType === PaidBy.cashOnDelivery),
      { action: 'retreat', text: '申请售后' },
    ],
    [isDone || status === OrderStatus.voided, { action: 'rebuy', text: '再次购买' }],
    [status === OrderStatus.voided && payStatus === 0, { action: 'delete', text: '删除订单' }],
  ];
  const buttons = rules.filter(([isShown]) => isShown).map(([, button]) => button);
  const main = MAIN.find((action) => buttons.some((button) => button.action === action));
  return buttons.map((button) => (button.action === main ? { ...button, isMain: true } : button));
}

/** A saved order that this account may submit, alone or with others. */
export const maySubmit = (order: OrderState, rights = orderRights()): boolean =>
  num(order.Status) === OrderStatus.saved && rights.submits;
