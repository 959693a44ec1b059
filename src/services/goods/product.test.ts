import { beforeEach, expect, test, vi } from 'vitest';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { StorageUtils } from '@/core/storage/storage';
import { ProductService } from './product';

const server = vi.fn();
const sent = (at = -1) => Object.fromEntries(new URLSearchParams(server.mock.calls.at(at)?.[1].body));
const ask = (run: (done: (...answer: unknown[]) => void) => void) =>
  new Promise((resolve) => run((...answer) => resolve(answer)));

beforeEach(() => {
  vi.stubGlobal('fetch', server);
  server
    .mockReset()
    .mockImplementation(async () => Response.json({ Success: true, Content: { Data: [{ Id: 1 }], TotalCount: 1 } }));
  Object.assign(dns, { proprietor: 2, proprietorId: 8, fkFlag: 2, fkId: 8 });
  user.token = 'secret-token';
});

test('a page is asked for once an hour unless it is refreshed, and fills no storage', async () => {
  const page = (refresh: boolean) => ask((done) => ProductService.getProductPage(refresh, { keywords: '茶' }, done));
  expect(await page(false)).toEqual([true, { Data: [{ Id: 1 }], TotalCount: 1 }]);
  expect(await page(false)).toEqual([true, { Data: [{ Id: 1 }], TotalCount: 1 }]);
  expect(server).toHaveBeenCalledTimes(1);
  await page(true);
  expect(server).toHaveBeenCalledTimes(2);
  expect(StorageUtils.cache).toEqual({});
});

test('filters travel as conditions in their order, the seller as the site has it', async () => {
  await ask((done) =>
    ProductService.getProductPage(true, { brandIds: [3, 5], priceRange: '500以上', tagIds: [7], cid: 0 }, done),
  );
  expect(sent()).toMatchObject({
    Condition: '<BrandId>3,5</BrandId><minprice>500</minprice><TagId>7</TagId>',
    cid: '0',
    FKId: '8',
    FKFlag: '2',
  });
  Object.assign(dns, { proprietor: 3, fkFlag: 1, fkId: 77 });
  await ask((done) => ProductService.getProductPage(true, {}, done));
  expect(sent()).toMatchObject({ FKId: '77', FKFlag: '1', Condition: '' });
  await ask((done) => ProductService.getProductPage(true, { supplierId: 9 }, done));
  expect(sent()).toMatchObject({ FKId: '9', FKFlag: '2' });
});
