import { beforeEach, expect, test, vi } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { setFeedback } from '@/core/feedback';
import { SqliteDatabase } from '@/core/storage/database';
import { StorageUtils } from '@/core/storage/storage';
import { LoginService, PasswordService, renewLogin } from './account';
import { AuthorizeService } from './authorize';
import { MessageService } from './messages';
import { type SavedAccount, UserService } from './savedAccounts';

type Fields = Record<string, string>;
type Answers = Record<string, (fields: Fields) => object | undefined>;

let sent: [operation: string, fields: Fields][] = [];
const told: string[] = [];

/** Answers operations by name; one that gives nothing is a lost reply. */
function tenant(answers: Answers) {
  sent = [];
  vi.stubGlobal('fetch', async (url: string, { body }: { body?: string } = {}) => {
    const fields = Object.fromEntries(new URLSearchParams(body ?? url.split('?')[1]));
    const name = (fields.method ?? '').replace('ketu.', '');
    sent.push([name, fields]);
    const reply = answers[name]?.(fields);
    if (!reply) throw new Error('lost');
    return new Response(JSON.stringify({ Success: true, Code: '', Message: '', Content: null, ...reply }));
  });
}

const loginOf = (userName: string) => ({
  Content: {
    role: { Id: 8, Name: '百川', Proprietor: 2, ProprietorId: 8 },
    manager: { UserName: userName, Token: `token-${userName}`, ManagerId: 1 },
  },
});
const refuse =
  (Message: string, Code = '') =>
  () => ({ Success: false, Code, Message });

const answer = <A extends unknown[]>(ask: (done: (...answer: A) => void) => void) =>
  new Promise<A>((resolve) => ask((...given) => resolve(given)));
const remembered = async () => (await answer<[SavedAccount[]]>(UserService.getUsers))[0].map((row) => row.userName);

beforeEach(async () => {
  await StorageUtils.init();
  await SqliteDatabase.initialize();
  ApiConfig.apiDomain = 'http://tenant.test';
  setFeedback({ message: (text) => void told.push(text) });
  told.length = 0;
});

test('a remembered account is forgotten when its login is refused, not when the server is away', async () => {
  const clerk = { fkFlag: 7, fkId: 8, userName: 'wang', token: 'old' };
  flags.isRememberMe = true;
  tenant({
    'account.supplier.exchangefor.token': ({ token }) => ({ Content: `pass-${token}` }),
    'account.supplier.token.login': ({ PassportToken }) => (PassportToken === 'pass-old' ? loginOf('wang') : undefined),
    'core.proprietor.wholesale.get': () => ({ Content: { SiteName: '百川' } }),
  });
  expect((await answer((done) => LoginService.updateToken(clerk, done)))[0]).toBe(true);
  await vi.waitFor(async () => expect(await remembered()).toEqual(['wang']), 20_000);

  const staff = { ...clerk, fkFlag: 2 };
  tenant({});
  expect((await answer((done) => LoginService.updateToken(staff, done)))[0]).toBe(false);
  tenant({ 'account.supplier.exchangefor.token': refuse('系统维护中') });
  expect(await answer((done) => LoginService.updateToken(staff, done))).toEqual([false, '系统维护中']);
  expect(await remembered()).toEqual(['wang']);
  tenant({ 'account.supplier.exchangefor.token': refuse('登录信息已过期', '4004') });
  expect(await answer((done) => LoginService.updateToken(staff, done))).toEqual([false, '登录信息已过期']);
  expect(await remembered()).not.toContain('wang');
});

test('a login that runs out is renewed, and nothing that it began ends', async () => {
  const goesOn = { ...loginOf('li').Content, expiretime: Date.now() + 60_000 };
  tenant({
    'account.supplier.exchangefor.token': ({ token }) => ({ Content: `pass-${token}` }),
    'account.supplier.token.login': ({ PassportToken }) => ({
      Content: { ...goesOn, manager: { ...goesOn.manager, Token: PassportToken }, expiretime: Date.now() + 3_600_000 },
    }),
  });
  AuthorizeService.setEntity('supplier', goesOn);
  user.serve(5);
  const { loginCount } = flags;
  renewLogin();
  renewLogin();
  await vi.waitFor(() => expect(AuthorizeService.getToken()).toBe('pass-token-li'));
  renewLogin();
  expect(sent.filter(([name]) => name === 'account.supplier.exchangefor.token')).toHaveLength(1);
  expect([user.token, user.manager.Token, user.buyerId]).toEqual(['pass-token-li', 'pass-token-li', 5]);
  expect(flags.loginCount).toBe(loginCount);
});

test('who has logged in stays so when the reply to a login given up before comes late', async () => {
  tenant({ 'account.store.token.login': () => loginOf('wang') });
  const late = answer((done) => LoginService.tokenLogin('store', 'pass', done, () => false));
  AuthorizeService.setEntity('store', loginOf('zhao').Content);
  expect(await late).toEqual([false, '']);
  expect(user.userName).toBe('zhao');
});

test.each([
  ['store', { Token: 'a' }, [{ Token: 'a' }], undefined],
  ['supplier', 'a', [{ Token: 'a' }], '1'],
  ['supplier', { token: 'a' }, [{ Token: 'a', token: 'a' }], '1'],
  ['store', [{ Token: 'a' }, { Token: 'b' }], [{ Token: 'a' }, { Token: 'b' }], undefined],
] as const)('the accounts that a %s opens with %j', async (role, content, accounts, clerk) => {
  tenant({ [`account.${role}.verify.login`]: () => ({ Content: content }) });
  const form = { UserName: { value: 'wang' }, Password: { value: 'secret' } };
  expect(await answer((done) => LoginService.verifyLogin('', role, form, done))).toEqual([true, accounts]);
  expect(sent[0][1].ManagerIsClerk).toBe(clerk);
});

test('accounts are checked and kept at encrypted addresses where the app came encrypted, whatever the server calls them', async () => {
  vi.stubGlobal('location', { protocol: 'https:' });
  tenant({
    'core.role.config.get': () => ({ Content: { IsOpenUniteAccount: 1, UniteAccountDomain: 'http://sso.test' } }),
  });
  expect(await answer(LoginService.getLoginDomain)).toEqual(['https://sso.test']);
  await answer((done) => LoginService.changeLoginDomain('http://own.test', done));
  expect(ApiConfig.apiDomain).toBe('https://own.test');
  vi.stubGlobal('location', undefined);
});

test('a refused reset leaves the login alone, a new password ends it', async () => {
  flags.isAlone = true;
  dns.set({ proprietor: 2, proprietorId: 8 }, false, true);
  flags.isLogin = true;
  tenant({ 'account.store.password.forget': refuse('验证码错误') });
  expect(await answer((done) => PasswordService.forget('store', {}, done))).toEqual([false, '验证码错误']);
  expect(flags.isLogin).toBe(true);
  tenant({ 'account.store.password.forget': () => ({}) });
  expect((await answer((done) => PasswordService.forget('store', {}, done)))[0]).toBe(true);
  expect(flags.isLogin).toBe(false);
});

test('a new password needs a fresh picture code and another text than the old one', async () => {
  const field = (value: string) => ({ value });
  const form = (now: string, again = now) => ({
    LoginPwd: field('old123'),
    Password: field(now),
    RepPassword: field(again),
    PicVerifyCode: field('1234'),
  });
  const change = (now: string, again?: string) =>
    answer((done) => PasswordService.updateLoginPassword('store', form(now, again), done));
  tenant({ 'account.store.password.modify': () => ({}) });
  expect(await change('new123', 'new124')).toEqual([false, '']);
  expect(await change('old123')).toEqual([false, '']);
  expect(await change('new123')).toEqual([false, '']);
  expect(told).toEqual(['两次输入不一致', '新密码与旧密码不能相同!', '图片验证码过期']);
  expect(sent).toEqual([]);

  vi.stubGlobal('fetch', async () => new Response('iVBORw0KGgo=', { headers: { codetoken: 'pic1234' } }));
  expect(await answer(MessageService.getPicVerifyCode)).toEqual([
    true,
    { codeBase64: 'iVBORw0KGgo=', codeToken: 'pic1234' },
  ]);
  tenant({ 'account.store.password.modify': () => ({}) });
  expect((await change('new123'))[0]).toBe(true);
  expect(sent[0][1]).toMatchObject({ CodeToken: 'pic1234', oldpassword: 'old123', password: 'new123' });
});
