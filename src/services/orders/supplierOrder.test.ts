import { expect, test } from 'vitest';
import { PaymentService } from '@/services/payment/payment';
import { ask, loginManager, withTenant } from '@/services/testTenant';
import { OrderService } from './order';
import { SupplierOrderService } from './supplierOrder';

withTenant();

test('staff collect the open orders of a store in one payment', async () => {
  const { rows } = await ask(OrderService.GetOrderPage, 1, 20, { FKId: 101, FKFlag: 1, Status: 1 });
  const due = rows.reduce((sum, one) => sum + Number(one.Payables) - Number(one.PaidMoney), 0);
  await loginManager();
  const orders = { orderIds: rows.map((one) => one.Id).join(','), payTypeId: 1, mergePayType: 3 };
  const { Data } = await ask(SupplierOrderService.mergePayee, orders);
  const recordToken = await ask(PaymentService.getRecordToken, Data);
  const payment = await ask(PaymentService.getPayments, recordToken);
  expect(payment).toMatchObject({ Payable: expect.closeTo(due), IsPayable: 0 });
  await expect(ask(SupplierOrderService.mergePayee, { ...orders, orderIds: '' })).rejects.toThrow('请选择订单');
});
