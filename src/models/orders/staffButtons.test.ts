import { afterEach, expect, test } from 'vitest';
import { wholesale } from '@/core/context/wholesale';
import { type StaffOrderState, staffButtons } from './staffButtons';

const ALL = 'QX DR SH FH XG SK SHC RZ CA ZZ'.split(' ').map((right) => `XS_DD_${right}`);
const may = (rights: readonly string[]) => {
  wholesale.authorityConfig = { operate: Object.fromEntries(rights.map((right) => [right, 1])) };
};
afterEach(() => {
  wholesale.authorityConfig = {};
  wholesale.coreConfig.CODOrderAudit = false;
});

const open = { PayStatus: 0, PayTypeId: 2, OrderTypeId: 0, Payables: 10 };
const paid = { ...open, PayStatus: 1 };

test.each<[what: string, order: StaffOrderState, buttons: string]>([
  ['unpaid', { ...open, Status: 1 }, '取消订单 修改'],
  ['waiting for its examination', { ...open, Status: 3 }, '取消订单 审核订单! 修改'],
  ['unpaid, to be shipped', { ...open, Status: 5 }, '取消订单 修改 收款!'],
  ['on delivery, to be shipped', { ...open, PayTypeId: 1, Status: 5 }, '取消订单 确认发货! 修改 收款'],
  ['paid, to be shipped', { ...paid, Status: 5 }, '确认发货! 修改'],
  ['paid, of a group buy', { ...paid, Status: 5, OrderTypeId: 1 }, '确认发货!'],
  ['its buyer wants to cancel it', { ...paid, Status: 5, CancelStatus: 0 }, '修改 审核取消!'],
  ['shipped in part', { ...paid, Status: 10 }, '确认发货! 终止发货'],
  ['shipped on credit', { ...open, PayTypeId: 3, Status: 6 }, '确认收货!'],
  ['remitted', { ...open, PayStatus: 2, Status: 4, Proprietor: 2, IsAlone: 1 }, '修改 确认入账!'],
  ['done', { ...paid, Status: 7 }, ''],
  ['void', { ...open, Status: 8 }, '删除订单'],
  ['deleted', { ...open, Status: -2 }, ''],
])('staff buttons of an order: %s', (_what, order, buttons) => {
  wholesale.coreConfig.CODOrderAudit = true;
  may(ALL);
  expect(
    staffButtons(order)
      .map(({ text, isMain }) => text + (isMain ? '!' : ''))
      .join(' '),
  ).toBe(buttons);
});

test('staff see no button without its right', () => {
  may(['XS_DD_ZZ']);
  expect(staffButtons({ ...paid, Status: 10 }).map(({ action }) => action)).toEqual(['stop']);
  may(['XS_DD_SK']);
  expect(staffButtons({ ...open, Status: 5 }).map(({ action }) => action)).toEqual(['collect']);
  may([]);
  expect(staffButtons({ ...paid, Status: 10 })).toEqual([]);
});
