import { expect, test } from 'vitest';
import { Call, tokenOf } from '../call.ts';
import { balanceOf } from '../payment/prestore.ts';
import { createState } from '../state.ts';
import { operations } from './returnOperations.ts';
import { orderOf, returns } from './returns.ts';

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
