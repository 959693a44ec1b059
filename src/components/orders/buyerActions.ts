import { isLost, reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { telling } from '@/core/feedback';
import { type Flow, opening, type RowActions, rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { num } from '@/core/utils/read';
import { Toast } from '@/kit/overlays/Toast';
import type { BuyerAction } from '@/models/orders/buyerButtons';
import { OrderService, TOO_LATE } from '@/services/orders/order';
import { openCancelSheet } from './CancelSheet';
import { orderDeletion, orderStep, type ShownOrder } from './orderSteps';

/** What the actions need of an order: a list's model, or a detail's record. */
export interface ActionOrder extends ShownOrder {
  Id: number;
  PayTypeId: number;
  Payables: number;
}

interface Options {
  /** The page's own test: only a page on top opens another one. */
  isOnTop: () => boolean;
  /** Loads the page's orders anew; also handed to the pages that open from here. */
  refresh: () => void;
  /** Reads one order of a list again, where it stands. */
  renew?: (order: ActionOrder) => void;
  /** Runs after the message of a delete, in place of `refresh`. */
  deleted?: () => void;
  /** What else goes with an order that is submitted, as the page has changed it. */
  submission?: () => { AddressId: number; GoodsRemarks?: string };
  /** An order has begun or ended an action: the page draws its buttons anew. */
  changed: () => void;
}

/** Several depots may have sent parts of it, of which one has arrived. */
const RECEIVE_TEXT = '是否确认收货？已发出的商品会全部确认，有未收到的请稍后再操作。';

export type BuyerActions = RowActions<BuyerAction, ActionOrder>;

/** What the buttons of `buyerButtons` do. */
export function buyerActions({ isOnTop, refresh, renew, deleted, submission, changed }: Options): BuyerActions {
  const open = (...link: PageLink) => {
    if (isOnTop()) NavigateHelper.follow(link);
  };

  const cancelled = ({ DataSource }: ActionOrder, code: unknown) => {
    // A seller who has been paid has to agree first.
    const isAsked = num(DataSource.PayStatus) === 1;
    if (Number(code) > 0 && isAsked) Toast.message('已向卖家申请取消，请留意订单状态', 3);
    else if (Number(code) > 0) Toast.message('取消成功', 1);
    else if (code === -2) Toast.message(TOO_LATE);
    else if (code === -11) Toast.message('请完善银行账户，以便退款操作', 1, () => open('AddBankAccount'));
    else Toast.message('订单取消失败');
  };

  const flows: Record<BuyerAction, Flow<ActionOrder>> = {
    submit: orderStep('确认提交', '是否确认提交订单？', ({ Id, PayTypeId }, done) =>
      OrderService.submitOrder(
        { OrderId: Id, PayTypeId, ...submission?.() },
        reading(() => '', done),
      ),
    ),
    pay: ({ Id }, end, isLast) =>
      OrderService.onPay(
        Id,
        telling((ok, recordToken) => {
          end(false, ok ? '' : recordToken);
          if (ok && isLast()) open('TradePay', { recordToken, refresh });
        }),
      ),
    receive: orderStep('确认收货', RECEIVE_TEXT, ({ OddNumber }, done) => OrderService.confirmReceive(OddNumber, done)),
    cancel: (order, end) =>
      openCancelSheet(order, (...answer) => {
        end(...answer);
        if (answer[0]) cancelled(order, answer[1]);
      }),
    comment: opening(({ OddNumber }) => open('CommentPost', { orderNumber: OddNumber, refresh })),
    retreat: opening(({ OddNumber, Payables }) =>
      open('RetreatApply', { oddNumber: OddNumber, orderPrice: Payables, refresh }),
    ),
    rebuy: ({ Id }, end) =>
      OrderService.buyAgain(Id, (ok, message) => {
        if (!ok && !isLost(message)) {
          end(false, message);
          return void (message && Toast.error(message));
        }
        pushCommander('refresh_cart_product');
        // Each time adds to the cart: without a reply the cart is looked at before anyone presses again.
        Toast.message(ok ? '加购成功！' : `暂未收到处理结果，请在${wholesale.coreConfig.CartName}中核对`, 2, () => {
          end(false, '');
          open('Cart');
        });
      }),
    delete: orderDeletion(() => Toast.message('删除成功', deleted ? 2 : undefined, deleted)),
  };

  // A deleted order has its own way on.
  return rowActions({
    flows,
    changed,
    refresh: (action) => !(action === 'delete' && deleted) && refresh(),
    renew,
  });
}
