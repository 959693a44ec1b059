import { type Call, type Operations, refuse } from '../call.ts';
import { askRepay, billLines, billsOf, creditOf, openOrders, repayOf, repaySign } from './credit.ts';

const own = (call: Call) => call.caller.partyId;

/** A repayment of the caller's that can still be paid or cancelled. */
function waiting(call: Call, id: number, billId = 0) {
  const repay = repayOf(call, id, billId);
  if (repay?.Status === 'waiting' && repay.AccountId === creditOf(call, own(call))?.Id) return repay;
  return refuse('还款单已失效，请重新发起还款');
}

const bill = (call: Call, id: number) => billsOf(call, own(call)).find((one) => one.Id === id) ?? refuse('账单不存在');

export const operations: Operations = {
  'credit.account.exist': (call) => (creditOf(call, own(call)) ? 1 : 0),
  'credit.account.get': (call) => creditOf(call, own(call)) ?? {},
  /** Type 1: the bills that are still to be repaid. */
  'credit.bill.list': (call) => {
    const open = call.number('BillType') === 1;
    const rows = billsOf(call, own(call)).filter((one) => !open || one.Status !== 4);
    return { count: rows.length, data: call.page(rows) };
  },
  'credit.bill.detail': (call) => bill(call, call.number('BillId')),
  'credit.bill.orders': (call) => openOrders(call, bill(call, call.number('Id')).Id),
  'credit.bill.orderlist': (call) => {
    const rows = billLines(call, bill(call, call.number('BillId')).Id, call.number('TypeId'));
    return { count: rows.length, data: call.page(rows) };
  },

  'credit.repay.prepay': (call) => {
    const orders = call.number('Type') === 1 ? call.list('OrderIds').map(Number) : [];
    return { Id: askRepay(call, own(call), call.number('Amount'), call.list('BillIds').map(Number), orders).Id };
  },
  'credit.repay.pay': (call) => {
    const repay = waiting(call, call.number('RepayId'), call.number('BillId'));
    const { Id, OddNumber, PaidType, RepayAmount, TotalAmount, OverdueAmount } = repay;
    return { Id, OddNumber, PaidType, RepayAmount, TotalAmount, OverdueAmount, PaySign: repaySign(repay, own(call)) };
  },
  // Misspelt in the API.
  'credit.repay.canel': (call) => {
    waiting(call, call.number('Id')).Status = 'cancelled';
  },
};
