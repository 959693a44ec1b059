import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { num } from '@/core/utils/read';
import { OrderStatus, PaidBy, paysLater, wantsCancel } from './orderStates';

/** What the rules read of an order: a list's model, or a detail's record. */
export type StaffOrderState = Partial<
  Record<
    'Status' | 'PayStatus' | 'PayTypeId' | 'CancelStatus' | 'OrderTypeId' | 'Payables' | 'Proprietor' | 'IsAlone',
    unknown
  >
>;

export type StaffAction =
  | 'cancel'
  | 'delete'
  | 'audit'
  | 'send'
  | 'modify'
  | 'collect'
  | 'receive'
  | 'deliver'
  | 'book'
  | 'auditCancel'
  | 'stop'
  | 'verify'
  | 'print';

export interface StaffButton {
  action: StaffAction;
  text: string;
  /** The next step; an order has one at most. */
  isMain?: boolean;
}

const SHIPPABLE = [OrderStatus.accepted, OrderStatus.toShip, OrderStatus.partlyShipped];

/** What brings the order forward, the most urgent first. */
const MAIN: StaffAction[] = ['auditCancel', 'book', 'audit', 'send', 'receive', 'collect'];

/** Whether staff have still to collect its money. */
export const isOwed = ({ PayStatus, PayTypeId, Payables }: StaffOrderState): boolean =>
  num(PayStatus) === 0 && num(PayTypeId) !== PaidBy.credit && num(Payables) > 0;

/** The buttons that an order offers staff, as its state and their rights allow. Lists and the order's page name some apart. */
export function staffButtons(order: StaffOrderState, place: 'list' | 'detail' = 'list'): StaffButton[] {
  const { deleted, saved, toAudit, toShip, shipped, done, voided, partlyShipped } = OrderStatus;
  const may = wholesale.canOperate;
  const status = num(order.Status);
  const payStatus = num(order.PayStatus);
  const isCancelling = wantsCancel(order.CancelStatus);
  const isLive = status !== deleted;
  const isPaidOrLater = payStatus === 1 || paysLater(order.PayTypeId);
  const rules: [action: StaffAction, inList: string, inDetail: string, isShown: boolean][] = [
    ['cancel', '取消订单', '取消订单', may('XS_DD_QX') && isLive && status <= toShip && payStatus === 0],
    ['delete', '删除订单', '删除订单', may('XS_DD_DR') && status === voided && payStatus === 0],
    ['audit', '审核订单', '审核订单', may('XS_DD_SH') && status === toAudit && wholesale.auditsOrders()],
    ['send', '确认发货', '确认发货', may('XS_DD_FH') && SHIPPABLE.includes(status) && isPaidOrLater && !isCancelling],
    ['modify', '修改', '修改订单', may('XS_DD_XG') && isLive && status <= toShip && num(order.OrderTypeId) === 0],
    ['collect', '收款', '确认收款', may('XS_DD_SK') && isOwed(order) && status > toAudit && status < voided],
    ['receive', '确认收货', '确认收货', may('XS_DD_SHC') && status === shipped],
    ['deliver', '送货', '确认送货', may('YD_M_SH') && [shipped, partlyShipped].includes(status)],
    [
      'book',
      '确认入账',
      '确认入账',
      may('XS_DD_RZ') && isLive && num(order.Proprietor) === 2 && num(order.IsAlone) === 1 && payStatus === 2,
    ],
    ['auditCancel', '审核取消', '审核取消', may('XS_DD_CA') && isLive && isCancelling],
    ['stop', '终止发货', '终止发货', may('XS_DD_ZZ') && status === partlyShipped],
    ['verify', '代收/核销', '代收/核销', flags.hasStorage && status < done],
    ['print', '', '打印购物单', place === 'detail' && may('XS_DD_FH') && status > saved && status !== voided],
  ];
  const shown = rules.filter(([, , , isShown]) => isShown);
  const main = MAIN.find((action) => shown.some(([one]) => one === action));
  return shown.map(([action, inList, inDetail]) => ({
    action,
    text: place === 'list' ? inList : inDetail,
    ...(action === main && { isMain: true }),
  }));
}
