import { expect, test, vi } from 'vitest';
import type { Done } from '@/core/answer';
import { flags } from '@/core/context/flags';
import type { ListPage } from '@/core/flow/pagedList';
import { StoreProfileService } from './account/profile';
import { everyRow } from './paged';
import { ask, withTenant } from './testTenant';

withTenant({ dialect: true });

test('every row is read, however few the server tells at once', async () => {
  const scopes = (pageSize: number) =>
    ask(everyRow<{ Id: number }>, (page, done) =>
      StoreProfileService.getBusinessScopeList(
        { token: '', ...page, pageSize: Math.min(page.pageSize, pageSize) },
        done,
      ),
    );
  const first = await ask(StoreProfileService.getBusinessScopeList, { token: '', pageSize: 1000 });
  expect(first.rows.length).toBeLessThan(Number(first.total));
  for (const { rows } of [await scopes(1000), await scopes(10)])
    expect(new Set(rows.map(({ Id }) => Id)).size).toBe(first.total);
});

test('who has logged in meanwhile gets no rows, and so writes nothing by them', () => {
  const done = vi.fn();
  let reply: Done<ListPage<number>> = () => {};
  everyRow<number>((_, told) => {
    reply = told;
  }, done);
  flags.loginCount += 1;
  reply(true, { rows: [1], total: 1 });
  expect(done.mock.calls).toEqual([[false, '']]);
});
