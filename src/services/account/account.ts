import { type Data, type Done, IN_DOUBT_TEXT, isLost, NO_REPLY_TEXT, reading, reasonOf } from '@/core/answer';
import { BuildSettings, safeUrl } from '@/core/config/build';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { feedback } from '@/core/feedback';
import { lookFirst } from '@/core/flow/lookFirst';
import { thisLogin } from '@/core/flow/thisLogin';
import { writeAction } from '@/core/flow/write';
import { call, callCheck, callRecord, callReply, callText, ENDS_LOGIN, HttpUtils, WRITES } from '@/core/http/http';
import { getUploadToken } from '@/core/http/upload';
import { loginOut } from '@/core/life/loginOut';
import { Setting } from '@/core/site/settings';
import { now } from '@/core/utils/clock';
import { managerToken, partyFields, userToken } from '@/services/identity';
import { type Form, type FormField, forms } from '@/services/orders/forms';
import { orElse, worded } from '@/services/refusals';
import { AuthorizeService, type LoginContent, type LoginEntity } from './authorize';
import { MessageService } from './messages';
import { UserService } from './savedAccounts';
import { TaskManager } from './tasks';

/** The two kinds of login; clerk accounts come in as suppliers. */
export type AccountRole = 'store' | 'supplier';

export const roleOf = (fkFlag: unknown): AccountRole => ([2, 7].includes(Number(fkFlag)) ? 'supplier' : 'store');

/** One account that the checked name and password open. */
export interface PassportAccount {
  /** The passport for `tokenLogin`. */
  Token: string;
  Name?: string;
  pic?: string;
  /** 1: an SMS code is needed too. */
  LoginSmsValidate?: number;
  /** The API server on which the account lives, where it is another one. */
  MasterDomain?: string;
  Domain?: string;
}

export interface WeChatUser {
  openid: string;
  unionid?: string;
  nickname?: string;
  sex?: number;
  province?: string;
  city?: string;
  country?: string;
  headimgurl?: string;
}

/** How the platform knows a WeChat user to whom no store account is bound yet. */
export interface WeChatRecord {
  OfficialUserId?: number;
  WxUserId?: number;
  Name?: string;
}

/** What WeChat answers to an authorization code. */
interface WeChatPass {
  access_token?: string;
  openid?: string;
  errmsg?: string;
}

/** A record of WeChat's, which travels as its text. */
function fromWeChat<T>(given: unknown): Partial<T> {
  try {
    return (typeof given === 'string' ? JSON.parse(given) : given) ?? {};
  } catch {
    return {};
  }
}

const NOT_BOUND = '201';
const LOGIN_FAILED = '登录失败，请稍后再试！';

const siteOfWeChat = () => ({
  ProprietorId: dns.proprietorId,
  Proprietor: dns.proprietor,
  ZoneId: dns.zoneId,
  FkId: dns.fkId,
  FkFlag: dns.fkFlag,
  FkWay: dns.fkWay,
});

/** A clerk account enters with the staff, and gets one flat record. */
const kindOf = (role: AccountRole, content: LoginContent) => (role === 'supplier' && !content.role ? 'clerk' : role);

/** The accounts in a password check's reply: a list, one record, or the bare passport. */
function toAccounts(content: unknown): PassportAccount[] {
  if (Array.isArray(content)) return content as PassportAccount[];
  if (!content || typeof content !== 'object') return [{ Token: String(content ?? '') }];
  const record = content as PassportAccount & { token?: string };
  return [{ ...record, Token: record.Token || record.token || '' }];
}

export const LoginService = {
  /** Hands on the login server that the sites share, if they do. */
  getLoginDomain: (found: (domain: string) => void): void =>
    callRecord<{ IsOpenUniteAccount?: number; UniteAccountDomain?: string }>(
      'core.role.config.get',
      {
        FKFlag: 0,
        FKId: 0,
        GroupName: 'Overall',
        ModuleKey: 'Website',
        Contain: 'IsOpenUniteAccount,UniteAccountDomain',
      },
      (ok, site) => {
        if (ok && Number(site.IsOpenUniteAccount) === 1) found(safeUrl(site.UniteAccountDomain ?? ''));
      },
      { version: '2.0' },
    ),

  /** Checks name and password. An invalid form has shown its message already and answers with an empty one. */
  verifyLogin(url: string, role: AccountRole, form: Form, done: Done<PassportAccount[]>): void {
    if (!forms.formValidate(form)) return done(false, '');
    const fields = {
      ...forms.getValues(form),
      proprietorId: dns.proprietorId,
      proprietor: dns.proprietor,
      ...(role === 'supplier' && { ManagerIsClerk: 1 }),
    };
    callCheck(
      `account.${role}.verify.login`,
      fields,
      (ok, content) => (ok ? done(true, toAccounts(content)) : done(false, reasonOf(content) || LOGIN_FAILED)),
      { version: '3.1', url },
    );
  },

  /** Logs in with a passport and makes the account the current user, unless it has been given up meanwhile. */
  tokenLogin(role: AccountRole, passport: string, done: Done<LoginContent>, isWanted = () => true): void {
    callRecord<LoginContent>(
      `account.${role}.token.login`,
      { PassportToken: passport, forceLogin: false },
      (ok, content) => {
        if (!isWanted()) return done(false, '');
        if (!ok) return done(false, reasonOf(content) || LOGIN_FAILED);
        const refused = AuthorizeService.setEntity(kindOf(role, content), content);
        if (refused) return done(false, refused.message);
        getUploadToken(user.proprietorId, user.fkId);
        TaskManager.injectSettingsTask();
        TaskManager.injectCartTask();
        done(true, content);
      },
      { version: '3.1' },
    );
  },

  /** Logs a remembered account in again. When the server refuses the login itself, the account is forgotten. */
  updateToken(account: Partial<LoginEntity>, done: Done<LoginContent>): void {
    const { fkFlag = 1, fkId = 0, userName = '', token = '' } = account;
    const role = roleOf(fkFlag);
    const fields = { PassportToken: token, token, forceLogin: false };
    const isWanted = thisLogin();
    callReply(`account.${role}.exchangefor.token`, fields, (reply) => {
      if (!isWanted()) return done(false, '');
      if (reply.Success) return LoginService.tokenLogin(role, String(reply.Content ?? ''), done, isWanted);
      const message = reasonOf(reply.Message) || '登录信息已过期，请重新登录！';
      if (!ENDS_LOGIN.includes(String(reply.Code))) return done(false, message);
      UserService.deleteUser(fkFlag, fkId, userName, () => done(false, message));
    });
  },

  /** Has the server exchange WeChat's authorization code. */
  getAccessToken: (code: string, done: Done<WeChatPass>): void =>
    callCheck('account.store.app.accesstoken', { code }, reading(fromWeChat<WeChatPass>, done)),

  getUserInfo(access_token: string, openid: string, done: Done<WeChatUser>): void {
    HttpUtils.get({
      url: `${BuildSettings.weChatDomain}/sns/userinfo`,
      data: { access_token, openid },
      isApi: false,
      success(text) {
        const found = fromWeChat<WeChatUser>(text);
        if (found.openid) done(true, found as WeChatUser);
        else done(false, '获取微信用户信息失败，请联系客服处理');
      },
      error: () => done(false, '获取微信用户信息失败，请联系客服处理'),
    });
  },

  /** The store accounts of a WeChat user; without any, what is needed to bind one. */
  wxLogin(wxUser: WeChatUser, done: Done<{ accounts: { Token: string }[]; unbound?: WeChatRecord }>): void {
    // Missing values must be sent as empty text, or users without them would count as the same person.
    const { openid, unionid = '', nickname = '', sex = 0, province = '', city = '', country = '' } = wxUser;
    const person = { openid, unionid, nickname, sex, province, city, country, headimgurl: wxUser.headimgurl ?? '' };
    callReply('account.store.app.verifylogin', { ...person, ...siteOfWeChat() }, (reply) => {
      if (reply.Success) return done(true, { accounts: (reply.Content as { Token: string }[] | null) ?? [] });
      if (String(reply.Code) !== NOT_BOUND) return done(false, reply.Message);
      done(true, { accounts: [], unbound: { ...(reply.Content as WeChatRecord | null), Name: nickname ?? '' } });
    });
  },

  /** Binds a store account to a WeChat user; answers with the fields sent. */
  wxBind(form: Form, wxUser: WeChatRecord, done: Done<Data>): void {
    const { Name, OfficialUserId, WxUserId } = wxUser;
    const fields: Data = { ...forms.getValues(form), ...siteOfWeChat(), Name, OfficialUserId, WxUserId };
    call('account.store.wxbind.phone', fields, (ok, answer) => (ok ? done(true, fields) : done(false, answer)));
  },

  smsValidate: (fields: { mobile: string; code: string; proprietorId: number }, done: Done<unknown>): void =>
    callCheck('info.smscode.validate', fields, done),

  /** Moves the app to the API server of the account's site. */
  changeLoginDomain: (domain: string, done: () => void): void => UserService.changeDomain(domain, domain, done),

  /** Tells the server; the device stays as it is. */
  storeLogout: (done?: Done<unknown>): void => call('store.logout', { Token: userToken() }, done, { version: '3.1' }),
};

/** How long before its end a login is renewed, in milliseconds. */
const SOON = 600_000;
const renewing = writeAction();

/**
 * Exchanges a login that is about to run out for a new one, while its owner works on. One that the server refuses to
 * renew ends there and then.
 */
export function renewLogin(): void {
  const { token, expireTime, fkFlag } = user;
  if (!flags.isLogin || expireTime <= 0 || expireTime - now() > SOON) return;
  const role = roleOf(fkFlag);
  const isSameLogin = thisLogin();
  renewing.run((end) =>
    callText(`account.${role}.exchangefor.token`, { PassportToken: token, token }, (ok, PassportToken) => {
      if (!ok || !isSameLogin()) return end(false);
      const renewed: Done<LoginContent> = (entered, content) => {
        end(false);
        if (entered && isSameLogin()) AuthorizeService.renew(kindOf(role, content), content);
      };
      callRecord(`account.${role}.token.login`, { PassportToken }, renewed, { version: '3.1' });
    }),
  );
}

/** Registration. `url` is the registration server that an invitation code leads to; empty for the app's own. */
export const RegistrationService = {
  /** The server of the site that issued an invitation code. */
  getRegisterDomain: (url: string, invitationCode: string, done: Done<string>): void =>
    callText('account.virtual.parse', { virtual: invitationCode }, worded(done, orElse('校验邀请码失败')), { url }),

  /** The site's own wishes for the company's name field. */
  getRegisterConfig: (
    url: string,
    done: Done<{ Name?: string; Placeholder?: string; Status?: number; Required?: number }>,
  ): void =>
    callRecord('core.customize.config.get', { proprietor: dns.proprietor, proprietorId: dns.proprietorId }, done, {
      url,
      method: 'GET',
    }),

  /** Has the SMS code sent. */
  getSmsVerifyCode: (url: string, role: AccountRole, fields: Data, done: Done<unknown>): void =>
    call(`account.${role}.register.validatecode.get`, fields, worded(done, orElse('获取验证码失败')), {
      url,
      version: '3.1',
    }),

  /** The role's settings on the site: who may join, and whether someone checks it. */
  getProtocol(role: AccountRole, done: Done<Data>): void {
    const loaded = (settings: Data, ok: boolean) => (ok ? done(true, settings) : done(false, NO_REPLY_TEXT));
    if (role === 'store') Setting.getStoreConfig(dns.proprietor, dns.proprietorId, loaded);
    else Setting.getSupplierConfig(3, dns.zoneId, loaded);
  },

  /** Answers with "…|web domain|…|profile status|profile token"; with nothing when only the new login tells of it. */
  submitRegister(url: string, role: AccountRole, fields: Data, done: Done<string>): void {
    lookFirst<object, string>({
      name: `register ${fields.Mobile}`,
      find: (_, found) =>
        openedBy(
          { url, role, name: fields.Mobile, password: fields.Password },
          reading((accounts) => (accounts.length ? '' : null), found),
        ),
    }).write({}, (sent) => callText(`account.${role}.register`, fields, sent, { url, ...WRITES }), done);
  },

  /** Whether a mobile number is free; answers with the token that stands for it from then on. */
  validateUserName: (url: string, role: AccountRole, fields: Data, done: Done<string>): void =>
    callText(`account.${role}.mobile.isexists`, fields, done, { url }),
};

type PasswordForm = Form & Record<'Password' | 'RepPassword' | 'LoginPwd' | 'PicVerifyCode', FormField>;

/** The checks before a password is changed; each has said what is wrong. */
function mayChange(form: PasswordForm, differs = false): string {
  if (!forms.formValidate(form) || !forms.compare(form.Password, form.RepPassword)) return '';
  if (differs && form.Password.value === form.LoginPwd.value) {
    feedback.message('新密码与旧密码不能相同!');
    return '';
  }
  return MessageService.pictureToken();
}

interface Keys {
  url: string;
  role: AccountRole;
  name: unknown;
  password: unknown;
}

/** The accounts that a name and a password open. */
function openedBy({ url, role, name, password }: Keys, done: Done<PassportAccount[]>): void {
  const form = { UserName: { value: name }, Password: { value: password } };
  LoginService.verifyLogin(url, role, form, (ok, answer) => {
    if (ok) done(true, answer);
    else if (isLost(answer)) done(false, answer);
    else done(true, []);
  });
}

/** Whether a password opens the account that is logged in. */
function opens(role: AccountRole, password: unknown, done: Done<true | null>): void {
  const { name, userName } = user;
  // One name may have several accounts, each with a password of its own.
  const own = (accounts: PassportAccount[]) => accounts.some(({ Name }) => !Name || Name === name) || null;
  openedBy({ url: '', role, name: userName, password }, reading(own, done));
}

export const PasswordService = {
  /** Finds the account of a mobile number; its `ForgetToken` names it in the requests that follow. */
  validateUserName: (role: AccountRole, fields: Data, done: Done<{ ForgetToken: string }>): void =>
    callRecord(`account.${role}.mobile.getmanager`, fields, worded(done, orElse('校验手机号码失败'))),

  getSmsCode: (role: AccountRole, fields: Data, done: Done<unknown>): void =>
    call(`account.${role}.forget.validatecode.get`, fields, worded(done, orElse('获取验证码失败')), { version: '3.1' }),

  verify: (role: AccountRole, fields: Data, done: Done<unknown>): void =>
    callCheck(`account.${role}.forget.validatecode.check`, fields, done, { version: '3.1' }),

  /** Sets a new password. A user who is logged in is logged out and has to log in with it. */
  forget: (role: AccountRole, fields: Data, done: Done<unknown>): void =>
    call(`account.${role}.password.forget`, fields, (ok, answer) => {
      if (!ok) return done(false, answer);
      loginOut(true, () => done(true, answer));
    }),

  /** Changes the login password. If the reply gets lost, it finds out whether that has succeeded. */
  updateLoginPassword(role: AccountRole, form: PasswordForm, done: Done<unknown>): void {
    const CodeToken = mayChange(form, true);
    if (!CodeToken) return done(false, '');
    const fields = {
      Token: managerToken(),
      password: form.Password.value,
      oldpassword: form.LoginPwd.value,
      VerifyCode: form.PicVerifyCode.value,
      CodeToken,
    };
    lookFirst<object, unknown>({
      name: 'password',
      find: (_, found) => opens(role, form.Password.value, found),
    }).write({}, (sent) => call(`account.${role}.password.modify`, fields, sent), done);
  },

  /** Changes the payment password. If the reply gets lost, it finds out whether that has succeeded. */
  updatePayPassword(role: AccountRole, form: PasswordForm & { OldPassword: FormField }, done: Done<unknown>): void {
    const CodeToken = mayChange(form);
    if (!CodeToken) return done(false, '');
    const fields = {
      Token: userToken(),
      FKId: user.fkId,
      password: form.Password.value,
      loginPassword: form.LoginPwd.value,
      VerifyCode: form.PicVerifyCode.value,
      CodeToken,
    };
    const change = (oldPassword: unknown, changed: Done<unknown>) =>
      call(`account.${role}.paypwd.modify`, { ...fields, oldPassword }, changed);
    change(form.OldPassword.value, (...answer) => {
      if (answer[0] || !isLost(answer[1])) return done(...answer);
      // Had it arrived, the new password would be the old one now.
      change(form.Password.value, (ok, _) => (ok ? done(true, null) : done(false, IN_DOUBT_TEXT)));
    });
  },

  /** Sets a new pay password once an SMS code has proved the user. */
  findPayPassword: (role: AccountRole, payPassword: string, done: Done<unknown>): void =>
    call(
      `account.${role}.paypassword.update`,
      { Token: userToken(), ...partyFields(), ContextString: JSON.stringify({ PayPassword: payPassword }) },
      done,
    ),
};
