import type { Data } from '@/core/answer';
import { type Login, type Manager, user } from '@/core/context/account';
import { ekeys } from '@/core/context/ekeys';
import { flags } from '@/core/context/flags';
import { readLogin } from '@/core/context/loginStore';
import { dns } from '@/core/context/site';
import { Setting } from '@/core/site/settings';
import { StorageUtils } from '@/core/storage/storage';
import { toFloat } from '@/core/utils/numbers';
import { text } from '@/core/utils/read';
import { UserService } from './savedAccounts';

/** A login as the app keeps it, whichever of the three kinds of account it is. */
export interface LoginEntity extends Omit<Login, 'source'> {
  siteName: string;
  zoneId: number;
  tokenKey: string;
  managerId: number;
  /** The site's mobile web domain. */
  url: string;
  /** The moment at which the login ends, in milliseconds; 0: never. */
  expireTime: number;
  /** The site's invitation code. */
  virtualDir: string;
  softwareVersion: number;
}

export type LoginRole = 'store' | 'supplier' | 'clerk';

/** What a login operation answers with. */
export interface LoginContent extends Data {
  role?: Data;
  manager?: Data;
  url?: string;
  expiretime?: number;
  virtualDir?: string;
  softwareVersion?: number;
}

export interface Refusal {
  success: false;
  message: string;
}

const whole = (value: unknown) => toFloat(value, 0, 0);

const getModel = (): LoginEntity => ({
  name: '',
  userName: '',
  siteName: '',
  proprietor: 0,
  proprietorId: 0,
  zoneId: 0,
  fkFlag: 0,
  fkId: 0,
  token: '',
  tokenKey: '',
  levelId: 0,
  managerId: 0,
  role: { Id: 0 },
  manager: { Token: '' },
  url: '',
  expireTime: 0,
  virtualDir: '',
  softwareVersion: 1,
});

/** The entity of a store's or a supplier's login. */
function toModel(fkFlag: number, content: LoginContent): LoginEntity {
  const role = content.role ?? { Id: 0 };
  const manager = { Token: '', ...content.manager } as Manager;
  return {
    name: text(role.Name),
    userName: text(manager.UserName),
    siteName: text(role.SiteName),
    proprietor: whole(role.Proprietor),
    proprietorId: whole(role.ProprietorId),
    zoneId: whole(role.ZoneId),
    fkFlag: fkFlag || 1,
    fkId: whole(role.Id),
    token: text(manager.Token),
    tokenKey: text(manager.TokenKey),
    levelId: whole(role.LevelId),
    managerId: whole(manager.ManagerId),
    role,
    manager,
    url: text(content.url),
    expireTime: Number(content.expiretime) || 0,
    virtualDir: text(content.virtualDir),
    softwareVersion: content.softwareVersion || 1,
  };
}

/** A clerk's login is one flat record. */
const toClerk = (clerk: Data): LoginEntity => ({
  ...getModel(),
  name: text(clerk.Name),
  userName: text(clerk.UserName),
  proprietor: whole(clerk.Proprietor),
  proprietorId: whole(clerk.ProprietorId),
  fkFlag: 7,
  fkId: whole(clerk.Id),
  token: text(clerk.Token),
  tokenKey: text(clerk.TokenKey),
  levelId: whole(clerk.LevelId),
  role: clerk,
  manager: { Token: text(clerk.Token) },
  url: text(clerk.Url),
  expireTime: Number(clerk.expiretime) || 0,
  virtualDir: text(clerk.virtualDir),
});

export const pushAlias = (entity: Pick<LoginEntity, 'proprietor' | 'proprietorId' | 'fkId' | 'fkFlag'>): string =>
  [entity.proprietor, entity.proprietorId, entity.fkId, entity.fkFlag, entity.fkId].join('_');

export const toEntity = (role: LoginRole, content: LoginContent): LoginEntity =>
  role === 'clerk' ? toClerk(content) : toModel(role === 'supplier' ? 2 : 1, content);

/** Makes the entity the current user and site; nothing changes when it is refused. */
function saveUser(entity: LoginEntity): Refusal | undefined {
  const refuse = (message: string): Refusal => ({ success: false, message });
  if (entity.proprietor < 1 || entity.proprietorId < 1) return refuse('获取平台网关信息失败！请稍后重试');
  if (entity.fkFlag < 1 || entity.fkId < 1 || !entity.token) return refuse('用户登录信息无效！请重新登录');
  const { proprietor, proprietorId, fkFlag, fkId, zoneId, url, virtualDir } = entity;
  const site = { proprietor, proprietorId, fkWay: 2, fkFlag, fkId, zoneId, h5Domain: url, invitationCode: virtualDir };
  // Read it first: pages that are told of the new user may change it.
  const { isRememberMe } = flags;
  dns.set(site, false, true);
  user.set(entity);
  flags.isRememberMe = isRememberMe;
  if (isRememberMe) UserService.saveUser(entity);
  else UserService.passOver(entity);
  Setting.setJPushAlias(1, pushAlias(entity));
  setting.write(ekeys.login_flag_key, fkFlag);
  return undefined;
}

const setting = {
  read: (key: string): unknown => StorageUtils.getItem(key),
  write: (key: string, value: unknown): void => StorageUtils.setItem(key, value, 0),
};
const printKey = (type = 1) => `${ekeys.bluetooth_print_key}_${type}`;

export const AuthorizeService = {
  /** Installs a login reply; answers only when it is refused. */
  setEntity: (role: LoginRole, content: LoginContent): Refusal | undefined => saveUser(toEntity(role, content)),

  /** Takes the new keys of the login that is in use. */
  renew(role: LoginRole, content: LoginContent): void {
    const entity = toEntity(role, content);
    if (!entity.token) return;
    user.renew(entity);
    if (flags.isRememberMe) UserService.saveUser(entity);
  },

  /** Who is logged in; an empty entity when nobody is. */
  getEntity: (): Login | LoginEntity => readLogin() ?? getModel(),
  checkLogin: (fkFlag: number): boolean => AuthorizeService.getEntity().fkFlag === fkFlag,
  getFKFlag: (): number => AuthorizeService.getEntity().fkFlag,
  getFKId: (): number => AuthorizeService.getEntity().fkId,
  getToken: (): string => AuthorizeService.getEntity().token,

  // Small settings of this device that outlast a logout.
  setUserBluetoothPrint: (type: number, template: unknown): void => setting.write(printKey(type), template),
  getUserBluetoothPrint: (type?: number): unknown => setting.read(printKey(type)),
  setUserBluetoothPrintSpec: (width: '58' | '80'): void => setting.write(ekeys.bluetooth_print_spec_key, width),
  getUserBluetoothPrintSpec: (): unknown => setting.read(ekeys.bluetooth_print_spec_key),
  setManagerRetailIsShowImage: (on: boolean): void => setting.write(ekeys.retail_isshowimage_key, on),
  getManagerRetailIsShowImage: (): unknown => setting.read(ekeys.retail_isshowimage_key),
  setManagerStockIsZeroDepot: (on: boolean): void => setting.write(ekeys.stock_iszerodepot_key, on),
  getManagerStockIsZeroDepot: (): unknown => setting.read(ekeys.stock_iszerodepot_key),
};
