import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { call, callReply, WRITES } from '@/core/http/http';
import { toBase64 } from '@/core/utils/text';
import { operator, operatorName, userToken } from '@/services/identity';
import { ending, refusalText, worded } from '@/services/refusals';
import { type Cancelling, cancelOrder, TOO_LATE } from './order';

/** What staff say to an order in review. The further fields belong to the storage edition. */
export interface OrderAudit {
  OrderId: number;
  /** 1 passed, 0 refused. */
  ConfirmStatus: 0 | 1;
  ConfirmRemark: string;
  /** How the goods leave the depot. */
  MoveMode?: 'ZT' | 'DELIVERY';
  DepotId?: number;
  PreCode?: string;
  PreName?: string;
  Predict?: number;
  CollectionMoney?: number | string;
}

const loginFields = () => ({ LoginId: user.fkId, LoginName: operatorName() });

/** What staff do with an order; each answers with what to say of it. */
export const supplierSteps = {
  cancelOrder(of: Cancelling, done: Done<string>): void {
    const told: Done<number> = (ok, code) => {
      if (!ok) done(false, code);
      // Staff are told of a success without a number, too.
      else if (code < 0) done(false, code === -2 ? TOO_LATE : '订单取消失败');
      else done(true, '取消成功');
    };
    const refused = (message: string) => `订单取消失败:${message}`;
    cancelOrder(of, worded(told, refused));
  },

  auditOrder(audit: OrderAudit, done: Done<string>): void {
    const fields = { ...audit, OperatorFKFlag: user.fkFlag, ...operator(), Token: userToken() };
    const refused = (message: string) => `审核订单操作失败:${message}`;
    call('order.seller.adjust', fields, ending('审核订单操作成功', refused, done));
  },

  confirmReceive(oddNumber: string, done: Done<string>): void {
    callReply(
      'order.trade.chkreceiving',
      { ...operator(), OddNumber: oddNumber },
      (reply) => {
        // Below 0: nothing was there to be received.
        if (reply.Success && !(Number(reply.Content) < 0)) done(true, reply.Message || '确认收货成功');
        else
          done(
            false,
            refusalText(reply, (message) => `确认收货失败！${message}`),
          );
      },
      WRITES,
    );
  },

  /** Ends an order with what has been shipped so far. */
  stopReceiving: (orderId: number, done: Done<string>): void =>
    call('order.trade.stopreceiving', { ...operator(), OrderId: orderId }, ending('订单终止发货成功', '', done)),

  /** Answers a buyer who wants to cancel; `status`: 1 agreed, -1 refused. */
  saveAuditCancel(of: { orderId: number; status: 1 | -1; remark: string }, done: Done<string>): void {
    const { orderId, status, remark } = of;
    const fields = { ...loginFields(), OrderId: orderId, Status: status, Remark: remark };
    const refused = (message: string) => `订单取消审核操作失败:${message}`;
    call('order.trade.auditcancel', fields, ending('订单取消审核操作成功', refused, done));
  },

  /** Books the money of an order that was paid past the app. */
  confirmReceivables(orderId: number, done: Done<string>): void {
    const fields = { ...loginFields(), OrderId: orderId, Token: userToken() };
    const refused = (message: string) => `操作失败:${message}`;
    call('order.confirm.receivables', fields, ending('确认入账，操作成功', refused, done), { version: '2.0' });
  },

  /** Checks what was collected on delivery. */
  verifyCollectionMoney(
    of: { oddNumber: string; collectionMoney: number | string; verifyMoney: number | string },
    done: Done<unknown>,
  ): void {
    const fields = {
      FKId: user.fkId,
      FKFlag: user.fkFlag,
      Token: userToken(),
      OrderId: toBase64(of.oddNumber),
      Aomount: of.collectionMoney,
      VerifyCollectionMoney: of.verifyMoney,
    };
    call('order.supplier.orderverifycollectionmoney', fields, done);
  },
};
