import { expect, test } from 'vitest';
import { buyerButtons, type OrderRights, type OrderState } from './buyerButtons';
import { detailStatusText } from './orderStates';

const rights: OrderRights = { submits: true, comments: true, closesCancel: false, hasStorage: false };

test.each<[status: number, paid: number, type: number, text: string]>([
  [7, 0, 3, '待支付'],
  [7, 0, 1, '已完成'],
  [3, 0, 1, '待审核'],
  [8, 0, 2, '已作废'],
  [1, 1, 2, '待发货'],
  [-2, 0, 2, '已删除'],
])('status %i, paid %i, pay type %i: the detail says %s', (Status, PayStatus, PayTypeId, text) => {
  expect(detailStatusText({ Status, PayStatus, PayTypeId })).toBe(text);
});

const done = { Status: 7, PayStatus: 1, PayTypeId: 2, ProductNum: 5, IsRetreatAuthor: 1 };
const cod = { Status: 5, PayStatus: 0, PayTypeId: 1, CancelStatus: 1 };

test.each<[what: string, order: OrderState, buttons: string, rights?: Partial<OrderRights>]>([
  ['saved', { Status: 0, PayStatus: 0, PayTypeId: 2, CancelStatus: 1 }, '提交订单 取消订单'],
  ['saved, another account', { Status: 0, PayTypeId: 2, CancelStatus: 2 }, '', { submits: false }],
  ['paid on delivery', cod, '立即付款 取消订单'],
  ['the mall closes cancelling', cod, '立即付款', { closesCancel: true }],
  ['the storage edition', cod, '立即付款', { hasStorage: true }],
  ['paid in part', { ...cod, Status: 4, PayStatus: 3 }, '立即付款'],
  ['no pay type', { ...cod, PayTypeId: undefined, CancelStatus: 2 }, ''],
  ['shipped in part', { Status: 10, PayStatus: 1, PayTypeId: 3 }, '部分收货'],
  ['done', done, '立即评价 申请售后 再次购买'],
  ['done, all given back', { ...done, RetreatCount: 5, IsComment: 1 }, '再次购买'],
  ['done, no right to return', { ...done, IsRetreatAuthor: 0 }, '再次购买', { comments: false }],
  ['void', { Status: 8, PayStatus: 0, PayTypeId: 2 }, '再次购买 删除订单'],
  ['void, paid in part', { Status: 8, PayStatus: 3, PayTypeId: 2 }, '再次购买'],
])('buttons of an order: %s', (_what, order, buttons, own) => {
  const shown = buyerButtons(order, { ...rights, ...own }).map(({ text }) => text);
  expect(shown.join(' ')).toBe(buttons);
});
