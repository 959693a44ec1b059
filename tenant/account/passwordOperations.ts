import { type Call, type Operations, refuse } from '../call.ts';
import { openStore } from '../customers/stores.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import { passportOf } from './loginOperations.ts';
import { type Account, isStaff } from './seed.ts';

/** A number that has been checked travels on as a token. */
const tokenFor = (mobile: string) => `mobile.${Buffer.from(mobile).toString('hex')}`;
const mobileOf = (token: string) =>
  token.startsWith('mobile.') ? Buffer.from(token.slice(7), 'hex').toString() : token;

/** The SMS code of a number is its last four digits: nothing to keep, and whoever tries the app knows it. */
function checkSms(mobile: string, code: string): void {
  if (!code || code !== mobile.slice(-4)) refuse('短信验证码错误');
}

export function checkPicture(call: Call): void {
  const [code, token] = [call.text('VerifyCode'), call.text('CodeToken')];
  if (!code || code !== token.slice(-4)) refuse('图片验证码错误');
}

export const byMobile = (call: Call, staff: boolean, mobile = mobileOf(call.text('Mobile'))) =>
  call.state.accounts.find((one) => one.login === mobile && isStaff(one) === staff);

const isFree = (staff: boolean) => (call: Call) => {
  if (!call.number('WxBind') && byMobile(call, staff)) refuse('该手机号码已注册');
  return tokenFor(call.text('Mobile'));
};

const register = (call: Call) => {
  const mobile = mobileOf(call.text('Mobile'));
  if (byMobile(call, false, mobile)) refuse('该手机号码已注册');
  checkSms(mobile, call.text('ValidateCode'));
  const name = call.text('Name', `${mobile.slice(-4)}的小店`);
  openStore(call, { login: mobile, password: call.text('Password'), name });
  return `${SITE.code}|${call.origin}|${SITE.ProprietorId}|3|`;
};

const forgotten = (staff: boolean) => (call: Call) => {
  const found = byMobile(call, staff) ?? refuse('该手机号码还没有注册');
  return { ForgetToken: tokenFor(found.login) };
};

const reset = (staff: boolean) => (call: Call) => {
  const account = byMobile(call, staff, mobileOf(call.text('ForgetToken'))) ?? refuse('请重新验证手机号码');
  change(call, account, call.text('Password'));
};

/** A new password ends the logins of the old one, in all stores that their owner opens with it. */
export function change(call: Call, { login, flag }: Account, password: string): void {
  for (const account of call.state.accounts.filter((one) => one.login === login && one.flag === flag)) {
    account.password = password || refuse('请输入新密码');
    account.round += 1;
  }
}

function modify(call: Call): void {
  const account = call.caller;
  checkPicture(call);
  if (call.text('OldPassword') !== account.password) refuse('旧密码错误');
  change(call, account, call.text('Password'));
}

/** Pay passwords by store. All begin as 482915, which a store has to change before it can pay with it. */
const payPasswords = records(() => new Map([[101, '888888']]));
export const payPassword = (call: Call, storeId = call.storeId): string => payPasswords(call).get(storeId) ?? '482915';
export const usesOwnPayPassword = (call: Call, storeId: number): boolean => payPasswords(call).has(storeId);
export const setPayPassword = (call: Call, storeId: number, password: string): void =>
  void payPasswords(call).set(storeId, password || refuse('请输入支付密码'));

function modifyPay(call: Call): void {
  const account = call.caller;
  checkPicture(call);
  if (call.text('LoginPassword') !== account.password) refuse('登录密码错误');
  if (call.text('OldPassword') !== payPassword(call)) refuse('旧支付密码错误');
  payPasswords(call).set(account.partyId, call.text('Password'));
}

/** WeChat users whose phone has been bound to a store account. */
const bound = records(() => new Map<string, string>());

export const operations: Operations = {
  'account.virtual.parse': (call) => (call.text('Virtual') === SITE.code ? call.origin : refuse('邀请码不存在')),
  'core.customize.config.get': () => ({ Name: '店铺名称', Placeholder: '请输入店铺名称', Status: 1, Required: 1 }),

  'supplier.supplier.getsupplierbyarea': () => [{ Id: SITE.ProprietorId, Name: SITE.name }],

  'account.store.mobile.isexists': isFree(false),
  'account.supplier.mobile.isexists': isFree(true),
  'account.store.register.validatecode.get': () => null,
  'account.supplier.register.validatecode.get': () => null,
  'account.store.register': register,
  'account.supplier.register': () => refuse('供应商暂不开放注册，请联系平台'),

  'account.store.mobile.getmanager': forgotten(false),
  'account.supplier.mobile.getmanager': forgotten(true),
  'account.store.forget.validatecode.get': () => null,
  'account.supplier.forget.validatecode.get': () => null,
  'account.store.forget.validatecode.check': (call) => checkSms(mobileOf(call.text('Mobile')), call.text('VerfiyCode')),
  'account.supplier.forget.validatecode.check': (call) =>
    checkSms(mobileOf(call.text('Mobile')), call.text('VerfiyCode')),
  'account.store.password.forget': reset(false),
  'account.supplier.password.forget': reset(true),
  'account.store.password.modify': modify,
  'account.supplier.password.modify': modify,
  'account.store.paypwd.modify': modifyPay,
  'account.store.paypassword.update': (call) => {
    const { PayPassword = '' } = JSON.parse(call.text('ContextString', '{}')) as { PayPassword?: string };
    payPasswords(call).set(call.caller.partyId, PayPassword || refuse('请输入支付密码'));
  },

  'account.store.validatecode.get': (call) => {
    if (call.text('VerifyCode')) checkPicture(call);
  },
  'account.store.validatecode.validate': (call) => checkSms(call.text('Mobile'), call.text('ValidateCode')),
  'info.smscode.get': (call) => {
    if (call.text('VerifyCode')) checkPicture(call);
  },
  'info.smscode.validate': (call) => checkSms(call.text('Mobile'), call.text('Code')),

  'account.store.app.accesstoken': (call) => {
    const code = call.text('Code');
    // WeChat's own words, handed on as they came.
    return JSON.stringify(code ? { access_token: `access-${code}`, openid: 'openid-demo' } : { errmsg: '授权码无效' });
  },
  'account.store.app.verifylogin': (call) => {
    const account = byMobile(call, false, bound(call).get(call.text('OpenId')));
    return account ? [{ Token: passportOf(account) }] : refuse('', '201', { OfficialUserId: 1, WxUserId: 1 });
  },
  'account.store.wxbind.phone': (call) => {
    const [mobile, password] = [call.text('Mobile'), call.text('Password')];
    checkSms(mobile, call.text('ValidateCode'));
    const account =
      byMobile(call, false, mobile) ?? openStore(call, { login: mobile, password, name: call.text('Name', mobile) });
    change(call, account, password);
    bound(call).set('openid-demo', mobile);
  },
};
