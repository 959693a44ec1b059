import { expect, test } from 'vitest';
import type { PayRecord } from '@/services/payment/payment';
import { cashFault, offeredMethods } from './methods';
import { readResult } from './result';

test.each([
  [119, ''],
  [118.99, '收款金额不能少于应收金额！'],
  [null, '请输入正确的金额！'],
])('cash of %s for 119 yuan', (cash, fault) => expect(cashFault(cash, 119)).toBe(fault));

test('wallets of one site and payments that clerks may not take are left out', () => {
  const method = (KindId: number, TypeId: number) => ({ PayId: KindId, KindId, TypeId });
  const methods = [method(2, 2), method(30, 2), method(3, 1), method(38, 5)];
  const left = (isAlone: boolean, isClerk: boolean) =>
    offeredMethods(methods, { isAlone, isClerk }).map(({ KindId }) => KindId);
  expect(left(true, false)).toEqual([2, 30, 3, 38]);
  expect(left(false, true)).toEqual([30, 3]);
});

const order = { SponsorTypeId: 3, SponsorTypeName: '订单' };
test.each<[PayRecord, good: boolean, title: string, message: string]>([
  [{ PayTypeId: 2, PayStatus: 1, ...order }, true, '支付成功', '恭喜您，订单支付成功'],
  [{ PayTypeId: 2, ...order }, false, '支付失败', '很抱歉，订单支付失败'],
  [{ PayTypeId: 2, SponsorTypeId: 0 }, false, '支付失败', '很抱歉，失败'],
  [{}, false, '支付失败', '很抱歉，支付失败'],
  [{ PayTypeId: 2, Payables: 0, ...order }, true, '提交成功', ''],
  [{ PayTypeId: 4, Payables: 0, ...order }, true, '提交成功', ''],
  [{ PayTypeId: 4, ...order }, true, '提交成功', '请及时转账给指定账户，再联系卖家确认款项。'],
  [{ PayTypeId: 5, PayStatus: 1, ...order }, true, '收款成功', ''],
])('the result of %o', (record, isGood, pageTitle, tradeMessage) =>
  expect(readResult(record)).toMatchObject({ isGood, pageTitle, tradeMessage }),
);

test('the details name who receives: the money, or the goods that are paid at the door', () => {
  const names = (record: PayRecord) => readResult(record).showItems.map(({ name }) => name);
  expect(names({ PayTypeId: 2, Data: [{ OddNumber: 'D1', Payables: 3.5 }] }).slice(2)).toEqual([
    '收款方：',
    '支付方式：',
    '共1笔单',
    '1',
  ]);
  expect(names({ PayTypeId: 1, Count: 2 }).slice(3)).toEqual(['收货人：', '联系方式：', '收货地址：', '共2笔单']);
});
