import { telling } from '@/core/feedback';
import { type Flow, type RowActions, rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Toast } from '@/kit/overlays/Toast';
import { GroupBuyOrderService, LIMIT_BUY, type PayStep } from '@/services/marketing/groupBuyOrder';

export type GroupAction = 'pay' | 'retainage' | 'cancel';

interface Order {
  Id: number;
}

interface Options {
  /** "拼团" or "预售". */
  word: () => string;
  isOnTop: () => boolean;
  changed: () => void;
  /** Loads the page anew; also for the cashier. */
  refresh: () => void;
  /** Reads one of a list again, where it stands. */
  renew?: (order: Order) => void;
}

/** Whether the first payment is still to be made. */
export const awaitsFirst = ({ PayStatus = 0, Status }: { PayStatus?: number; Status?: number }): boolean =>
  PayStatus <= 0 && Status === 1;

/** Pays or cancels a store's place in a group buy or presale. */
export function groupActions({ word, isOnTop, changed, refresh, renew }: Options): RowActions<GroupAction, Order> {
  const pay =
    (step: PayStep): Flow<Order> =>
    ({ Id }, end, isLast) =>
      GroupBuyOrderService.onPay(Id, step, (ok, content) => {
        if (!ok) {
          Toast.message(content);
          return end(false, content);
        }
        if (content === LIMIT_BUY) {
          Toast.message('商品已达到最大购买数量，系统将自动进行交易关闭！', 3);
          return end(true, content);
        }
        GroupBuyOrderService.getRecordToken(content, (opened, recordToken) => {
          end(false, '');
          if (!opened) Toast.message(recordToken);
          else if (isLast() && isOnTop()) NavigateHelper.navigate('TradePay', { recordToken, refresh });
        });
      });

  return rowActions({
    flows: {
      pay: pay(1),
      retainage: pay(2),
      cancel: (order, end) => GroupBuyOrderService.cancelOrder(order, word(), telling(end)),
    },
    changed,
    refresh,
    renew,
  });
}
