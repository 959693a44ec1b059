import type { Data } from '../answer';
import { emit, pushCommander } from '../events';
import type { PageName } from '../navigation/pages';
import { ProductStorage } from '../storage/productStorage';
import { StorageUtils } from '../storage/storage';
import { ekeys } from './ekeys';
import { flags } from './flags';
import { removeLogin, writeLogin } from './loginStore';
import { wholesale } from './wholesale';

/** Where the app begins for somebody. */
type FirstPage = Extract<PageName, 'Home' | 'Login' | 'SupplierHome' | 'SupplierMain'>;

/** The server's record of the person who logged in. */
export interface Manager extends Data {
  Token: string;
  ManagerId?: number;
  ManagerName?: string;
  UserName?: string;
  /** 1 marks a sales clerk. */
  DutyType?: number;
  Face?: string;
}

/** The server's record of the party: a store or a supplier. */
export interface Role extends Data {
  Id?: number;
  LevelId?: number;
  Name?: string;
  Tel?: string;
  Logo?: string;
}

/** The account as it is kept on the phone and read by the services. */
export interface Login {
  proprietor: number;
  proprietorId: number;
  fkFlag: number;
  fkId: number;
  name: string;
  userName: string;
  token: string;
  levelId: number;
  manager: Manager;
  role: Role;
  source: Data;
  expireTime: number;
}

export interface Area {
  areaId: number;
  areaName: string;
  detailAddress: string;
  selectAddress: Data | null;
  selectArea: string[];
}

export interface UserRecord extends Partial<Omit<Login, 'source'>> {
  managerId?: number;
  softwareVersion?: number;
}

let loggedIn: () => void = () => {};
/** What starts with every login (the message poll) stands above this module and names itself here. */
export const onLogin = (start: () => void): void => {
  loggedIn = start;
};

const noArea = (): Area => ({ areaId: 0, areaName: '', detailAddress: '', selectAddress: null, selectArea: [] });

const sameAccount = (a: UserRecord, b: UserRecord) =>
  (['proprietorId', 'fkFlag', 'fkId', 'userName'] as const).every((key) => (a[key] || 0) === (b[key] || 0));

/** The logged-in account. */
export const user = {
  proprietor: 0,
  proprietorId: 0,
  /** 1 store, 2 supplier staff, 7 clerk account, 0 after a logout. */
  fkFlag: 1,
  fkId: 0,
  name: '',
  userName: '',
  token: '',
  levelId: 0,
  managerId: 0,
  manager: { Token: '' } as Manager,
  role: { LevelId: 0 } as Role,
  source: {} as Data,
  area: noArea(),
  /** The customer for whom staff order. */
  buyerId: 0,
  /** The moment at which the login ends, in milliseconds; 0: never. */
  expireTime: 0,
  softwareVersion: 1,

  set(record: UserRecord, clear = false): void {
    const from: UserRecord = clear ? {} : record;
    if (clear || !sameAccount(user, from)) {
      // Rights, settings and cart quantities belong to the account that loaded them.
      wholesale.functionConfig = {};
      wholesale.authorityConfig = {};
      ProductStorage.clear();
      StorageUtils.remove(ekeys.cart_count_key);
      emit('globalCartCount', 0);
    }
    flags.loginCount += 1;
    user.proprietor = from.proprietor || 0;
    user.proprietorId = from.proprietorId || 0;
    user.fkFlag = from.fkFlag || 0;
    ProductStorage.isBasket = user.isStaff();
    user.fkId = from.fkId || 0;
    user.levelId = from.levelId || 0;
    user.managerId = from.managerId || 0;
    user.name = from.name || '';
    user.userName = from.userName || '';
    user.token = from.token || '';
    user.manager = from.manager ?? { Token: '' };
    user.role = from.role ?? {};
    user.source = { ...from };
    user.expireTime = from.expireTime || 0;
    user.softwareVersion = Number(from.softwareVersion) || 1;
    user.buyerId = 0;
    user.setArea(0, '', '', null, []);
    if (clear) {
      flags.isLogin = false;
      removeLogin();
      return;
    }
    if (user.proprietorId <= 0 || user.fkFlag <= 0 || user.fkId <= 0) return;
    flags.isLogin = true;
    writeLogin(user.get());
    pushCommander('account_login_refresh');
    loggedIn();
  },

  get(): Login {
    return {
      proprietor: user.proprietor,
      proprietorId: user.proprietorId,
      fkFlag: user.fkFlag,
      fkId: user.fkId,
      name: user.name,
      userName: user.userName,
      token: user.token,
      levelId: user.levelId,
      manager: user.manager,
      role: user.role,
      source: user.source,
      expireTime: user.expireTime || -1,
    };
  },

  clear: (): void => user.set({}, true),

  isStore: (): boolean => user.fkFlag === 1,
  /** The supplier's own people; clerk accounts are none of them. */
  isSupplier: (): boolean => user.fkFlag === 2,
  /** The supplier's people and clerk accounts; everybody else buys. */
  isStaff: (): boolean => user.fkFlag === 2 || user.fkFlag === 7,

  isSame: (record: UserRecord): boolean => sameAccount(user, record),

  /** The same login goes on with new keys: what it has loaded and begun stays. */
  renew({ token = '', manager = { Token: token }, expireTime = 0 }: UserRecord): void {
    Object.assign(user, { token, manager, expireTime });
    user.source = { ...user.source, token, manager, expireTime };
    writeLogin(user.get());
  },

  /** Staff order for one customer after the other: goods are shown, and go, where that one is. */
  serve(buyerId: number): void {
    if (user.buyerId !== buyerId) user.area = noArea();
    user.buyerId = buyerId;
  },

  setArea(
    areaId: number,
    areaName: string,
    detailAddress: string,
    selectAddress: Data | null,
    selectArea: string[],
  ): void {
    user.area = { areaId, areaName, detailAddress, selectAddress, selectArea };
    pushCommander('area_update_refresh');
  },

  /** Where supplier staff are at home: those of the second version have tabs. */
  staffHome: (): 'SupplierHome' | 'SupplierMain' =>
    user.isSupplier() && user.softwareVersion === 2 ? 'SupplierHome' : 'SupplierMain',

  /** The first page after the start or a change of account. */
  initRoute(route?: 'Home'): FirstPage {
    if (user.isStaff()) return flags.isLogin ? user.staffHome() : 'Login';
    const mayEnter = !flags.mustLogin || (user.isStore() && flags.isLogin);
    if (!mayEnter) return 'Login';
    return (user.isStore() && route) || 'Home';
  },
};
