import { expect, test, vi } from 'vitest';
import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { asShown, namedOrder } from './orderSteps';

let now: Data;
vi.mock('@/services/orders/order', () => ({
  unreadOrder: '',
  OrderService: { readDetail: (_oddNumber: string, _missing: string, done: Done<Data>) => done(true, now) },
}));
vi.mock('@/services/orders/supplierOrder', () => ({
  SupplierOrderService: {
    readOrderDetail: (_oddNumber: string, _missing: string, done: Done<{ DataSource: Data }>) =>
      done(true, { DataSource: now }),
  },
}));

const sent = (SippingQuantity: unknown) => ({ Children: [{ Id: 1, SippingQuantity }] });

test.each<[side: 1 | 2, shown: Data, now: Data, isSent: boolean]>([
  [2, { CancelStatus: null }, { CancelStatus: 0 }, false],
  [2, { CancelStatus: 0 }, { CancelStatus: null }, false],
  [2, { CancelStatus: null }, { CancelStatus: 1 }, true],
  [2, {}, { CancelStatus: 0 }, true],
  [1, sent(null), sent(5), false],
  [1, sent(null), sent(0), true],
])('what is null of an order says something, what is left out does not: %i, %j, %j', (side, shown, record, isSent) => {
  user.fkFlag = side;
  now = record;
  const send = vi.fn();
  asShown({ OddNumber: JSON.stringify([shown, record]), DataSource: shown }, send, () => {});
  expect(send).toHaveBeenCalledTimes(isSent ? 1 : 0);
});

test('a question about an order names it, and the points that it costs', () => {
  const order = { OddNumber: '1', DataSource: {}, BuyerName: '林溪便利店', Payables: 0, PayableIntegral: 80 };
  expect(namedOrder(order)).toBe('林溪便利店 80积分\n订单编号：1');
});
