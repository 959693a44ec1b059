import { expect, test } from 'vitest';
import { Call, tokenOf } from '../call.ts';
import { sumOf } from '../ledger.ts';
import { refund, voidOrder } from '../orders/orderBook.ts';
import { operations as records } from '../orders/recordOperations.ts';
import { askRepay, billsOf, openOrders, settleRepay } from '../payment/credit.ts';
import { balances } from '../payment/dealings.ts';
import { balanceOf } from '../payment/prestore.ts';
import { createState } from '../state.ts';
import { operations } from './returnOperations.ts';
import { enterRefund, orderOf, returns } from './returns.ts';

test('what the balance has paid goes back there, also as the account that the money came from', () => {
  const state = createState();
  const account = state.accounts.find((one) => one.role === 'manager');
  const row = returns({ state }).find((one) => one.Status === 30 && one.ReType === 1);
  if (!account || !row) throw new Error('Nothing waits for its money.');
  orderOf({ state }, row.OrderId).PayName = '预存款支付';
  row.RefundType = 2;
  const before = balanceOf({ state }, row.StoreId);
  operations['order.retreat.refund']?.(new Call({ Token: tokenOf(account), Id: String(row.Id) }, state));
  expect(balanceOf({ state }, row.StoreId)).toBeCloseTo(before + row.Amount);
});

test('money for an order on account lowers its bill, and once that is repaid it goes to the balance', () => {
  const call = new Call({}, createState());
  const bill = () => billsOf(call, 101)[0] ?? { Id: 0, RepayAmount: 0, RefundAmount: 0 };
  const order = call.state.orders.find((one) => one.StoreId === 101 && one.PayTypeId === 3 && one.PayStatus === 1);
  if (!order) throw new Error('Nothing was bought on account.');
  const standing = balances(call)(101);
  enterRefund(
    call,
    order,
    order.Children.map((item) => ({ item, quantity: 1 })),
  );
  expect(balances(call)(101)).toEqual(standing);
  settleRepay(call, askRepay(call, 101, bill().RepayAmount - 50, [bill().Id], []).Id);
  const before = balanceOf(call, 101);
  refund(call, order, 80, order);
  expect(bill().RefundAmount).toBe(50);
  expect(balanceOf(call, 101)).toBeCloseTo(before + 30);

  // Another one, for which staff were paid in cash.
  const inCash = { ...order, Id: 1, Status: 5, PaidMoney: 20, PayName: '现金收款' };
  call.state.orders.push(inCash);
  voidOrder(call, inCash, '');
  expect(balanceOf(call, 101)).toBeCloseTo(before + 50);
  const funds = records['order.trade.receiverefundinfo']?.(new Call({ OrderId: '1' }, call.state));
  expect(funds).toMatchObject([{ Refund: [{ Amount: 20, RefundType: 0 }] }]);
});

test('the orders of a bill come to what is owed of it, also when one that was repaid is given back', () => {
  const call = new Call({}, createState());
  const bill = () => billsOf(call, 101)[0] ?? { Id: 0, RepayAmount: 0, RefundAmount: 0, AccountPaid: 0 };
  const open = () => openOrders(call, bill().Id);
  const owed = () => bill().RepayAmount - bill().RefundAmount - bill().AccountPaid;
  const repay = (money: number, orders: number[]) =>
    settleRepay(call, askRepay(call, 101, money, [bill().Id], orders).Id);
  repay(20, []);
  const last = open().at(-1) ?? { OrderId: 0, PayAmount: 0 };
  repay(last.PayAmount, [last.OrderId]);
  expect(sumOf(open(), (one) => one.PayAmount)).toBeCloseTo(owed());
  const order = orderOf(call, last.OrderId);
  refund(call, order, 40, order);
  expect(sumOf(open(), (one) => one.PayAmount)).toBeCloseTo(owed());

  // The rest is being repaid while more comes back.
  const before = balanceOf(call, 101);
  const all = sumOf(open(), (one) => one.PayAmount);
  const { Id } = askRepay(call, 101, all, [bill().Id], []);
  refund(call, order, 30, order);
  settleRepay(call, Id);
  expect(balanceOf(call, 101)).toBeCloseTo(before + 30);
});
