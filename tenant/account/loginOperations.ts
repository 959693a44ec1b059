import { type Call, type Operations, refuse, tokenOf } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { SITE } from '../site/site.ts';
import { type Account, isStaff } from './seed.ts';

/** A passport opens one login: what the check of a password hands out and the token login takes. */
export const passportOf = (account: Account) => `pass.${tokenOf(account)}`;
const holder = (call: Call, passport: string) => call.accountOf(passport.replace(/^pass\./, ''));

/** What keeps an account out; who has another store goes on to that. */
function faultOf(call: Call, { manager, partyId }: Account): string {
  if (manager.Status === 0) return '该账号已停用，请联系店主';
  const { Passed = 1, Status = 1 } = call.state.stores.find((one) => one.Id === partyId) ?? {};
  if (Passed !== 1) return Passed ? '您的账号未通过审核，请联系供应商' : '您的账号正在审核，请耐心等待';
  return Status ? '' : '该账号已停用，请联系供应商';
}

/** One record for each account that the password opens; a single one comes without a list. */
function verify(call: Call, staff: boolean) {
  const { accounts, scenario } = call.state;
  const login = accounts.filter((one) => isStaff(one) === staff && one.login === call.text('UserName'));
  const opened = login.filter((one) => one.password === call.text('Password'));
  if (!opened.length) refuse('用户名或密码错误');
  const faults = opened.map((one) => faultOf(call, one));
  const usable = opened.filter((_, at) => !faults[at]);
  if (!usable.length) refuse(faults[0]);
  const found = usable.map((account) => ({
    Token: passportOf(account),
    Name: partyOf(call, account).Name,
    pic: partyOf(call, account).Logo,
    LoginSmsValidate: scenario === 'smsLogin' ? 1 : 0,
    // The same server under its other name.
    MasterDomain: scenario === 'platform' ? call.origin.replace('127.0.0.1', 'localhost') : '',
    Domain: call.origin,
  }));
  return found.length > 1 ? found : found[0];
}

/** The record of the party that an account belongs to. */
function partyOf(call: Call, account: Account) {
  const site = { Proprietor: SITE.Proprietor, ProprietorId: SITE.ProprietorId, ZoneId: 0, SiteName: SITE.name };
  const store = call.state.stores.find((one) => one.Id === account.partyId);
  if (account.flag === 1 && store) return { ...store, ...site };
  return {
    ...site,
    Id: SITE.ProprietorId,
    Name: SITE.company,
    Tel: '0571-88001234',
    Logo: '/images/site.png',
    LevelId: 0,
    IsOpenPredict: 1,
    Province: '浙江省',
    City: '杭州市',
    Area: '余杭区',
    Address: '良渚物流园6号库',
    Latitude: 30.3791,
    Longitude: 120.0418,
    AddTime: day(-1200),
  };
}

/** What a successful login hands over; a clerk account gets one flat record. */
function loginOf(call: Call, account: Account) {
  const { managerId, name, login, softwareVersion = 1 } = account;
  const keys = { Token: tokenOf(account), TokenKey: `key${managerId}` };
  const end = { expiretime: 0, virtualDir: SITE.code };
  if (account.flag === 7) {
    const site = { Proprietor: SITE.Proprietor, ProprietorId: SITE.ProprietorId, Url: call.origin };
    return { Id: managerId, Name: name, UserName: login, ...keys, ...site, ...end };
  }
  return {
    role: partyOf(call, account),
    manager: {
      ManagerId: managerId,
      ManagerName: name,
      UserName: login,
      ...keys,
      DutyType: 0,
      Face: '',
      Mobile: login,
      Initiator: 1,
      LastLoginTime: stamp(new Date()),
      ProfileStatus: 3,
      ProfileToken: '',
      ...account.manager,
    },
    url: call.origin,
    ...end,
    softwareVersion,
  };
}

const enter = (call: Call) => {
  const account = holder(call, call.text('PassportToken'));
  return account ? loginOf(call, account) : refuse('登录信息已过期，请重新登录！', '4004');
};

const exchange = (call: Call) => {
  const account = call.account;
  return account ? passportOf(account) : refuse('登录信息已过期，请重新登录！', '4004');
};

export const operations: Operations = {
  'account.clerk.parsetoken': ({ caller }) => ({
    Name: caller.name,
    UserName: caller.login,
    Face: caller.manager.Face ?? '',
  }),
  'account.store.verify.login': (call) => verify(call, false),
  'account.supplier.verify.login': (call) => verify(call, true),
  'account.store.token.login': enter,
  'account.supplier.token.login': enter,
  'account.store.exchangefor.token': exchange,
  'account.supplier.exchangefor.token': exchange,
  'store.logout': () => null,
};
