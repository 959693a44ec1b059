import { beforeEach, expect, test, vi } from 'vitest';
import { user } from '../context/account';
import { dns } from '../context/site';
import { StorageUtils } from '../storage/storage';
import { addCartCount, getCartCount, loadCartCount, setCartCount } from './cartCount';
import { loadCategory, loadPageWidgets, loadScreen, loadWidgets, toAreaTree } from './loaders';

const server = vi.fn();
const fields = (request: number) => Object.fromEntries(new URLSearchParams(server.mock.calls[request][1].body));
const answerWith = (reply: object) => server.mockImplementation(async () => Response.json(reply));

beforeEach(() => {
  StorageUtils.cache = {};
  server.mockReset();
  vi.stubGlobal('fetch', server);
  Object.assign(dns, { proprietor: 2, proprietorId: 8 });
  Object.assign(user, { fkId: 5, token: 'TOKEN-5' });
});

test('widgets are kept for each page and site', async () => {
  const load = (pageId: number, reload = false) =>
    new Promise((resolve) => loadWidgets(reload, { pageId, userId: 5 }, resolve));
  answerWith({ Success: true, Content: [{ Keyword: 'a' }] });
  expect(await load(0)).toEqual([{ Keyword: 'a' }]);
  await load(0);
  expect(server).toHaveBeenCalledTimes(1);
  await load(7);
  dns.proprietorId = 9;
  await load(0);
  await load(7);
  expect(server).toHaveBeenCalledTimes(4);

  answerWith({ Success: false, Message: 'x' });
  expect(await load(0, true)).toEqual([]);
  expect(await load(0), 'a failed load takes nothing away').toEqual([{ Keyword: 'a' }]);
  dns.proprietorId = 0;
  expect(await load(0)).toEqual([]);
});

test('categories are kept for each user, under keys that do not show the token', async () => {
  const load = (userId: number) =>
    new Promise((resolve) => loadCategory(userId, false, (...answer) => resolve(answer)));
  answerWith({ Success: true, Content: [{ Id: 1 }] });
  await load(5);
  expect(await load(5)).toEqual([true, [{ Id: 1 }]]);
  await load(6);
  expect(server).toHaveBeenCalledTimes(2);
  expect(JSON.stringify(StorageUtils.cache)).not.toMatch(/token-5/i);
});

test("the cart's number counts what came there while it was asked for", async () => {
  let answer = (_: Response) => {};
  answerWith({ Success: true, Content: 4 });
  server.mockImplementationOnce(() => new Promise<Response>((resolve) => (answer = resolve)));
  setCartCount(3);
  const counted = new Promise((resolve) => loadCartCount(5, resolve));
  addCartCount(1);
  answer(Response.json({ Success: true, Content: 3 }));
  await counted;
  expect(getCartCount()).toBe(4);
});

test.each([
  [{ supplierId: 3 }, 2, { FKId: '3', FKFlag: '2' }],
  [{}, 2, { FKId: '8', FKFlag: '2' }],
  [{}, 1, { FKId: '4', FKFlag: '6' }],
])('the filters of %j at a site of kind %s', async (options, proprietor, expected) => {
  Object.assign(dns, { proprietor, fkId: 4, fkFlag: 6 });
  answerWith({ Success: true });
  expect(await new Promise((resolve) => loadScreen(options, (...answer) => resolve(answer)))).toEqual([true, {}]);
  expect(fields(0)).toMatchObject(expected);
});

test('no widgets, no request', () => {
  const done = vi.fn();
  loadPageWidgets([], {}, done);
  expect(done).toHaveBeenCalledWith(false, '');
  expect(server).not.toHaveBeenCalled();
});

test('regions become a tree', () => {
  const row = (CodeId: number, ParentId: number, Name: string, Layer: number) => ({ CodeId, ParentId, Name, Layer });
  const rows = [row(1, 0, '浙江', 1), row(2, 0, '台湾', 1), row(11, 1, '杭州', 2), row(111, 11, '西湖', 3)];
  const tree = toAreaTree([...rows, row(112, 11, '滨江', 3), row(9, 111, '街道', 3)]);
  expect(tree.list.map((node) => node.name)).toEqual(['西湖', '滨江', '杭州', '浙江', '台湾']);
  expect([tree.province, tree.city, tree.area]).toEqual(['浙江', '杭州', '西湖']);
  expect(tree.nameLayers).toEqual({ 浙江: [{ 杭州: ['西湖', '滨江'] }], 台湾: [] });
  expect(toAreaTree([rows[1]])).toMatchObject({ province: '台湾', city: '', area: '' });
});
