import { beforeEach, expect, test, vi } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { SqliteDatabase } from '@/core/storage/database';
import { StorageUtils } from '@/core/storage/storage';
import { type LoginEntity, toEntity } from './authorize';
import { readDomain, type SavedAccount, UserService } from './savedAccounts';

const asked = <T>(ask: (done: (answer: T) => void) => void) => new Promise<T>(ask);
const accounts = () => asked<SavedAccount[]>(UserService.getUsers);
const host = (domain: string) => Object.assign(ApiConfig, { domain, apiDomain: `http://${domain}` });

async function remember(userName: string, more: Partial<LoginEntity> = {}) {
  const manager = { Token: `token-${userName}`, ManagerName: `经理${userName}` };
  const role = { Id: 8, Name: '百川', Proprietor: 2, ProprietorId: 8 };
  const entity = { ...toEntity('supplier', { role, manager }), userName, ...more };
  dns.set({ proprietor: 2, proprietorId: 8, fkId: 8, fkFlag: 2 }, false, true);
  user.set(entity);
  expect(await asked((done) => UserService.saveUser(entity, done))).toBe(true);
}

beforeEach(async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new Error('lost')));
  await StorageUtils.init();
  await SqliteDatabase.initialize();
  await new Promise<void>((done) => SqliteDatabase.delete({ sql: 'DELETE FROM users' }, { success: done }));
  host('a.test');
  flags.isAlone = false;
});

test('an account has one row on each server; the last one used is restored there', async () => {
  await remember('li');
  await remember('wang');
  await remember('wang');
  host('b.test');
  await remember('wang');
  expect((await accounts()).map((row) => [row.name, row.siteName, row.domain, row.lasted])).toEqual([
    ['经理li', '百川', 'a.test', 0],
    ['经理wang', '百川', 'a.test', 0],
    ['经理wang', '百川', 'b.test', 1],
  ]);

  user.clear();
  host('a.test');
  StorageUtils.setItem('global_app_config_key', { apiDomain: 'http://a.test' });
  expect(await asked(UserService.autoLogin)).toBe(true);
  expect([user.userName, user.token, ApiConfig.apiDomain]).toEqual(['wang', 'token-wang', 'http://b.test']);
  expect([flags.isLogin, flags.isRememberMe]).toEqual([true, true]);

  await asked(UserService.leave);
  expect(await asked(UserService.autoLogin)).toBe(false);
  expect(await accounts()).toHaveLength(3);

  await asked((done) => UserService.deleteUser(2, 8, 'wang', done));
  expect((await accounts()).map((row) => row.userName)).toEqual(['li']);
  expect(await asked(UserService.autoLogin)).toBe(false);
});

test('an app that is bound to one site restores an account at its own server, wherever that was kept', async () => {
  await remember('li');
  host('b.test');
  flags.isAlone = true;
  expect(await asked(UserService.autoLogin)).toBe(true);
  expect([user.userName, ApiConfig.apiDomain]).toEqual(['li', 'http://b.test']);
});

test('the site`s name comes later, and not for an account that has been forgotten', async () => {
  const replies: ((reply: Response) => void)[] = [];
  vi.stubGlobal('fetch', () => new Promise((resolve) => replies.push(resolve)));
  const answer = () => {
    for (const reply of replies.splice(0)) reply(Response.json({ Success: true, Content: { SiteName: '百川商城' } }));
  };
  const names = async () => (await accounts()).map((row) => `${row.userName} ${row.siteName}`);
  await remember('li', { fkFlag: 1, siteName: '百川' });
  expect(await names()).toEqual(['li 百川']);
  answer();
  await vi.waitFor(async () => expect(await names()).toEqual(['li 百川商城']), 20_000);

  await remember('li', { fkFlag: 1 });
  await asked((done) => UserService.deleteUser(1, 8, 'li', done));
  answer();
  await new Promise((later) => setTimeout(later, 20));
  expect(await names()).toEqual([]);
});

test('a login outlasts an app that closes before its row is written, unless it is forgotten', async () => {
  const insert = vi.spyOn(SqliteDatabase, 'insertOrUpdate').mockImplementation(() => {});
  const login = async () => {
    remember('li').catch(() => {});
    user.clear();
  };
  await login();
  expect(await asked(UserService.autoLogin)).toBe(true);
  expect(user.token).toBe('token-li');
  UserService.deleteUser(2, 8, 'li');
  expect(await asked(UserService.autoLogin)).toBe(false);

  await login();
  insert.mockRestore();
  await asked(UserService.autoLogin);
  await vi.waitFor(async () => expect((await accounts()).map((row) => row.userName)).toEqual(['li']), 20_000);
});

test('a remembered login comes back though the table can not be opened', async () => {
  await remember('li');
  const lost = vi
    .spyOn(SqliteDatabase, 'query')
    .mockImplementation((_, told) => told?.({ success: false, message: '' }));
  expect(await asked(UserService.autoLogin)).toBe(true);
  expect(user.token).toBe('token-li');
  lost.mockRestore();
});

test('who makes way for another login while the table does not answer is asked for at the next start', async () => {
  await remember('li');
  const unheard = vi.spyOn(SqliteDatabase, 'executeSql').mockImplementation((_, __, told) => told?.failed?.(''));
  await asked(UserService.leave);
  unheard.mockRestore();
  expect(await asked(UserService.autoLogin)).toBe(false);
  expect((await accounts()).map((row) => row.userName)).toEqual(['li']);
});

test('who logs out while the table does not answer is not logged in at the next start', async () => {
  const leaveUnheard = async () => {
    const unheard = vi.spyOn(SqliteDatabase, 'delete').mockImplementation((_, told) => told?.failed?.(''));
    expect(await asked((done) => UserService.deleteUser(2, 8, 'li', done))).toBe(false);
    unheard.mockRestore();
  };
  await remember('li');
  await leaveUnheard();
  await remember('li');
  expect(await asked(UserService.autoLogin)).toBe(true);
  await leaveUnheard();
  expect(await asked(UserService.autoLogin)).toBe(false);
  expect(await accounts()).toEqual([]);
});

test('a login whose time is over is not restored', async () => {
  await remember('li', { expireTime: Date.now() - 1 });
  expect(await asked(UserService.autoLogin)).toBe(false);
});

test('tokens do not lie open on the phone', async () => {
  await remember('li');
  const rows = await new Promise((done) => SqliteDatabase.query({ sql: 'SELECT * FROM users' }, done));
  expect(JSON.stringify(rows)).not.toContain('token-li');
});

test.each([
  ['https://a.test/v1/x', undefined, 'a.test', 'https://a.test'],
  ['a.test/v1', undefined, 'a.test', 'https://a.test'],
  ['127.0.0.1:8300/v1', undefined, '127.0.0.1:8300', 'http://127.0.0.1:8300'],
  ['a.test', 'https://api.a.test:8443/Route.axd', 'api.a.test:8443', 'https://api.a.test:8443'],
])('the server of %s and %s', (domain, apiDomain, host, address) => {
  expect(readDomain(domain, apiDomain)).toEqual({ domain: host, apiDomain: address });
});
