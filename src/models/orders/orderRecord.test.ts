import { expect, test } from 'vitest';
import { getDefaultShoppingList, templateInUse } from '@/models/office/print';
import { toOrderModels, toRetreatModels } from './orderRecord';
import { parseOrderStatus } from './orderStates';

test.each([
  [2, 3, 0, '待支付'],
  [1, 3, 0, '待审核'],
  [2, 2, 1, '待发货'],
  [5, 2, 0, '待发货'],
  [2, 2, 2, '--'],
  [2, 10, 1, '部分发货'],
  [2, -2, 0, '已删除'],
])('pay type %i, status %i, pay status %i: %s', (payType, status, payStatus, text) => {
  expect(parseOrderStatus(payType, status, payStatus)).toBe(text);
});

test.each([
  [{ ProductAmount: 120.5, PayableIntegral: 30 }, '¥120.50+30积分'],
  [{ ProductAmount: 20, DeductionIntegral: 50 }, '¥20.00 抵扣50积分'],
  [{ PayableIntegral: 30 }, '30积分'],
  [{}, ' ¥0.00'],
])('total of %o', (order, TotalText) => {
  expect(toOrderModels('listedLine', [order])[0].TotalText).toBe(TotalText);
});

test.each([
  [{ Payables: 100, PaidMoney: 40 }, 60],
  [{ Payables: 100 }, 100],
  [{ Payables: 0.3, PaidMoney: 0.1, PayStatus: 3 }, 0.2],
  [{ Payables: 100, PaidMoney: 40, PayStatus: 1 }, 0],
  [{ Payables: 100, Status: 8 }, 0],
])('still to be paid of %o', (order, WaitPayables) => {
  expect(toOrderModels('listedLine', [order])[0]).toMatchObject({ WaitPayables });
});

test('an order is commented once everything shipped has been refunded', () => {
  const line = (RefuQuantity: number) => ({ Name: '茶', RefuQuantity, SippingQuantity: 5 });
  const orders = toOrderModels('listedLine', [{ Children: [line(5), line(2)] }, { children: [line(5), line(5)] }, {}]);
  expect(orders.map((order) => order.IsComment)).toEqual([0, 1, 0]);
  expect(orders[1].data[0].productName).toBe('茶');
});

test('a return holds its own lines, each in the unit in which it was counted', () => {
  const tea = { GoodsName: '茶', Price1: 3, Unit: '罐', DefaultUnit: '箱' };
  const lines = [{ RetreatId: 1 }, { RetreatId: 2 }, { RetreatId: 1, ...tea }];
  const [retreat] = toRetreatModels([{ Id: 1 }], lines);
  expect(retreat.data.map((line) => line.productName)).toEqual(['', '茶']);
  expect(retreat.data[1]).toMatchObject({ auxPrice: 3, unit: '箱' });
});

test('print templates are copies; stored sections stay as they are, even empty', () => {
  const mine = getDefaultShoppingList();
  mine.header[0].checked = false;
  expect(getDefaultShoppingList().header[0]).toEqual({ name: '订单编号', key: 'OddNumber', checked: true });
  const used = templateInUse({ header: mine.header, body: [] }, 2);
  expect([used.header.length, used.body.length, used.footer.length]).toEqual([7, 0, 28]);
  expect(templateInUse({}, 1)).toEqual(getDefaultShoppingList());
  expect(getDefaultShoppingList().footer.filter((field) => !field.checked)).toHaveLength(6);
});
