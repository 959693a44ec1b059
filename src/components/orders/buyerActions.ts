import { type Done, isLost } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { reporting, telling } from '@/core/feedback';
import { type End, type RowActions, rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import type { OrderAction } from '@/models/orders/buyerButtons';
import { OrderService } from '@/services/orders/order';
import { openCancelSheet } from './CancelSheet';

/** What the actions need of an order: a list's model, or a detail's record. */
export interface ActionOrder {
  Id: number;
  OddNumber: string;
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
  submission?: () => { AddressId: number; GoodsRemarks: string };
  /** Refuses an order that the wholesaler has changed since it was read: the buyer would agree to what he has not seen. */
  isAsShown?: (done: Done<unknown>) => void;
  /** An order has begun or ended an action: the page draws its buttons anew. */
  changed: () => void;
}

export type OrderActions = RowActions<OrderAction, ActionOrder>;

const question = (title: string, text: string, yes: () => void, end: End) =>
  ask({
    title,
    text,
    buttons: [
      { text: '确定', main: true, press: yes },
      { text: '取消', press: () => end(false, '') },
    ],
  });

/** What the buttons of `orderButtons` do. */
export function orderActions({
  isOnTop,
  refresh,
  renew,
  deleted,
  submission,
  isAsShown,
  changed,
}: Options): OrderActions {
  const open = (...link: PageLink) => {
    if (isOnTop()) NavigateHelper.follow(link);
  };

  const cancelled = (code: unknown) => {
    if (Number(code) > 0) Toast.message('取消成功', 1);
    else if (code === -2) Toast.message('已发货、已完成、已作废的订单不能再取消');
    else if (code === -11) Toast.message('请完善银行账户，以便退款操作', 1, () => open('AddBankAccount'));
    else Toast.message('订单取消失败');
  };

  const flows: Record<OrderAction, (order: ActionOrder, end: End) => void> = {
    submit: ({ Id, PayTypeId }, end) => {
      const done = telling(end);
      const send: Done<unknown> = (ok, why) => {
        if (ok) OrderService.submitOrder({ OrderId: Id, PayTypeId, ...submission?.() }, done);
        else done(false, why);
      };
      question('确认提交', '是否确认提交订单？', () => (isAsShown ? isAsShown(send) : send(true, null)), end);
    },
    pay: ({ Id }, end) =>
      OrderService.onPay(
        Id,
        telling((ok, recordToken) => {
          end(false, ok ? '' : recordToken);
          if (ok) open('TradePay', { recordToken, refresh });
        }),
      ),
    receive: ({ OddNumber }, end) => OrderService.confirmReceive(OddNumber, reporting(end)),
    cancel: ({ Id }, end) =>
      openCancelSheet(Id, (...answer) => {
        end(...answer);
        if (answer[0]) cancelled(answer[1]);
      }),
    comment: ({ OddNumber }, end) => {
      end(false, '');
      open('CommentPost', { orderNumber: OddNumber, refresh });
    },
    retreat: ({ OddNumber, Payables }, end) => {
      end(false, '');
      open('RetreatApply', { oddNumber: OddNumber, orderPrice: Payables, refresh });
    },
    rebuy: ({ Id }, end) =>
      OrderService.aginBuy(Id, (ok, message) => {
        if (!ok && !isLost(message)) {
          end(false, message);
          return void (message && Toast.error(message));
        }
        pushCommander('refresh_cart_product');
        // Each time adds to the cart: without a reply the cart is looked at before anyone presses again.
        Toast.message(ok ? '加购成功！' : '暂未收到处理结果，请在购物车中核对', 2, () => {
          end(false, '');
          open('Cart');
        });
      }),
    delete: ({ Id }, end) =>
      question(
        '确认删除',
        '是否确认删除此订单？',
        () =>
          OrderService.deleteOrder(
            Id,
            telling((...answer) => {
              end(...answer);
              if (answer[0]) Toast.message('删除成功', deleted ? 2 : undefined, deleted);
            }),
          ),
        end,
      ),
  };

  // A deleted order has its own way on.
  return rowActions({
    flows,
    changed,
    refresh: (action) => !(action === 'delete' && deleted) && refresh(),
    renew,
    keyOf: ({ Id }) => Id,
  });
}
