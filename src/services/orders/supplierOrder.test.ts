import { expect, test } from 'vitest';
import { Login } from '@/services/account/account';
import { PaymentService } from '@/services/payment/payment';
import { ask, withTenant } from '@/services/testTenant';
import { OrderService } from './order';
import { SupplierOrderService } from './supplierOrder';

withTenant();

async function enterAsManager(): Promise<void> {
  const form = { UserName: { value: '13800001111' }, Password: { value: 'guanli888' } };
  const [account] = await ask(Login.verifyLogin, '', 'supplier', form);
  await ask(Login.tokenLogin, 'supplier', account.Token);
}

test('staff collect the open orders of a store in one payment', async () => {
  const { rows } = await ask(OrderService.GetOrderPage, 1, 20, { FKId: 101, FKFlag: 1, Status: 1 });
  const due = rows.reduce((sum, one) => sum + Number(one.Payables) - Number(one.PaidMoney), 0);
  await enterAsManager();
  const orders = { orderIds: rows.map((one) => one.Id).join(','), payTypeId: 1, mergePayType: 3 };
  const { Data } = await ask(SupplierOrderService.mergePayee, orders);
  const recordToken = await ask(PaymentService.getRecordToken, Data);
  const payment = await ask(PaymentService.getPayments, recordToken);
  expect(payment).toMatchObject({ Payable: expect.closeTo(due), IsPayable: 0 });
  await expect(ask(SupplierOrderService.mergePayee, { ...orders, orderIds: '' })).rejects.toThrow('请选择订单');
});
