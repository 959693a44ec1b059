import { beforeEach, expect, test } from 'vitest';
import { visit } from '@/core/navigation/navigate';
import { ask, login, loginClerk, loginManager, withTenant } from '@/services/testTenant';
import { DasService, type WarnKind } from './das';

withTenant();
beforeEach(loginManager);

const sum = (values: readonly number[] = []) => values.reduce((all, one) => all + one, 0);

test('the curves add up to the figures of their days', async () => {
  const today = await ask(DasService.getOverall, 'day');
  const { legend = [], orders = [], payables = [] } = await ask(DasService.getOrderOverall, 7);
  expect([legend.length, orders.at(-1), payables.at(-1)]).toEqual([7, today.orders, today.payables]);
  const fresh = await ask(DasService.getCustomerOverall, 30);
  const recruited = await ask(DasService.getRecruitPage, { days: 29 });
  expect(fresh.legend).toHaveLength(30);
  expect(sum(fresh.customers)).toBe(recruited.total);
  expect(recruited.rows[0]).toMatchObject({ userId: expect.any(Number), tel: expect.stringMatching(/^138/) });
});

test('every warning lists as many customers as it counts', async () => {
  const counted = {
    1: await ask(DasService.getCustomerLoginOverall),
    2: await ask(DasService.getCustomerOrderOverall),
    3: await ask(DasService.getCustomerVisitOverall),
  };
  for (const kind of [1, 2, 3] as const) {
    const of = counted[kind];
    for (const [sign, days, count] of [
      [1, -7, of?.lt7],
      [-1, 7, of?.gt7],
      [-1, 15, of?.gt15],
    ] as const) {
      const { total, rows } = await ask(DasService.getWarnPage, { type: (kind * sign) as WarnKind, days });
      expect(total, `${kind} ${days}`).toBe(count);
      expect(rows[0].name).not.toBe('');
    }
  }
  for (const { customers, days, payables } of await ask(DasService.getCustomerDebtOverall)) {
    const { rows, total } = await ask(DasService.getWarnPage, { type: 4, days, pageSize: 100 });
    expect(total).toBe(customers);
    expect(sum(rows.map((one) => one.payables ?? 0))).toBeCloseTo(payables ?? 0);
  }
  await loginClerk();
  const own = await ask(DasService.getCustomerLoginOverall);
  expect(own?.lt7).toBeLessThan(counted[1]?.lt7 ?? 0);
});

test('a page that a store opens is counted as its visit', async () => {
  const views = async () => (await ask(DasService.getCustomerVisited, { userId: 101, type: 'day' })).views;
  const before = await views();
  await login();
  await new Promise((done) =>
    visit({ pageKey: 'ProductDetail', pageTitle: '商品详情', detailText: '纯牛奶', callback: done }),
  );
  await loginManager();
  expect(await views()).toBe(before + 1);
  const { rows } = await ask(DasService.getCustomerVisited, { userId: 101, type: 'product' });
  expect(rows[0]).toMatchObject({ detailText: '纯牛奶', terminalId: 2 });
});
