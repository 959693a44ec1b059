import { type Call, type Operations, refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { byId, byNumber, decode, staffOf } from './finding.ts';
import { note } from './log.ts';
import type { Order } from './order.ts';
import { markPaid, PAY_HOUR, voidOrder } from './orderBook.ts';

/** An order that was looked through goes on as its pay type wants it, or is void. */
function audit(call: Call): void {
  staffOf(call);
  const order = byId(call);
  if (order.Status !== 3) refuse('订单不在待审核状态');
  const isPassed = call.number('ConfirmStatus') === 1;
  if (isPassed && order.PayStatus === 2) refuse('请先确认款项已入账');
  const remark = call.text('ConfirmRemark') || refuse('请输入审核意见');
  if (!isPassed) voidOrder(call, order, `审核未通过：${remark}`);
  else {
    const isReady = order.PayStatus === 1 || [1, 5].includes(order.PayTypeId);
    Object.assign(order, {
      Status: isReady ? 5 : 1,
      PayEndTime: isReady ? '' : stamp(new Date(Date.now() + PAY_HOUR)),
    });
    if (call.text('MoveMode')) {
      Object.assign(order, {
        DepotId: call.number('DepotId'),
        MoveMode: call.text('MoveMode'),
        IsDelivery: call.text('MoveMode') === 'ZT' ? 0 : 1,
        PrescriptionCode: call.text('PreCode'),
        Prescription: call.text('PreName'),
        PredictFreight: call.number('Predict'),
        CollectionMoney: call.number('CollectionMoney'),
      });
    }
  }
  note(call, order, isPassed ? '审核通过' : '审核拒绝', remark);
}

/** Answers a buyer's wish to cancel. */
function auditCancel(call: Call): void {
  const order = byId(call);
  if (order.CancelStatus !== 0) refuse('客户没有申请取消此订单');
  const remark = call.text('Remark') || refuse('请输入审核意见');
  if (call.number('Status') === 1) voidOrder(call, order, order.CancelReason);
  else Object.assign(order, { CancelStatus: 2, CancelReason: '' });
  note(call, order, call.number('Status') === 1 ? '同意取消' : '拒绝取消', remark);
}

/** The money of a remittance has been seen on the account. */
function bookMoney(call: Call): void {
  staffOf(call);
  const order = byId(call);
  if (order.PayStatus !== 2) refuse('订单没有待入账的款项');
  if (order.Status === 3) order.Status = 1;
  markPaid(order, '转账汇款');
  note(call, order, '确认入账');
}

function verifyCollection(call: Call): void {
  staffOf(call);
  const order: Order = byNumber(call, decode(call.text('OrderId')));
  const [CollectionMoney, more] = [call.number('Aomount'), call.number('VerifyCollectionMoney')];
  // It comes on top of what was checked before.
  const VerifyCollectionMoney = cents((order.VerifyCollectionMoney ?? 0) + more);
  if (more < 0 || VerifyCollectionMoney > CollectionMoney) refuse('核销金额不正确');
  Object.assign(order, { CollectionMoney, VerifyCollectionMoney });
  note(call, order, '代收核销', `代收${CollectionMoney}元，核销${more}元`);
}

export const operations: Operations = {
  'order.seller.adjust': audit,
  'order.trade.auditcancel': auditCancel,
  'order.confirm.receivables': bookMoney,
  'order.supplier.orderverifycollectionmoney': verifyCollection,
};
