import type { Row } from '../records.ts';

export interface AccountState {
  accounts: Account[];
}

/** Someone who can log in. */
export interface Account {
  /** How tests name it. */
  role:
    | 'store'
    | 'otherStore'
    | 'newStore'
    | 'chainStore'
    | 'subAccount'
    | 'manager'
    | 'clerk'
    | 'fieldClerk'
    | 'registered';
  login: string;
  password: string;
  /** 1 a store, 2 the supplier's staff, 7 a clerk account. */
  flag: 1 | 2 | 7;
  /** The store's id, or the supplier's. */
  partyId: number;
  managerId: number;
  name: string;
  /** What the account is for, as the list of demo accounts says it. */
  title: string;
  /** Counts password changes; older tokens end. */
  round: number;
  /** Further fields of the login reply's manager record. */
  manager: Row;
}

const account = (
  role: Account['role'],
  flag: Account['flag'],
  partyId: number,
  managerId: number,
  [login, password, name, title]: [string, string, string, string],
  manager: Account['manager'] = {},
): Account => ({ role, flag, partyId, managerId, login, password, name, title, round: 1, manager });

/** The demo accounts; the desktop page lists them. */
export const seedAccounts = (): AccountState => ({
  accounts: [
    account('store', 1, 101, 1, ['13800002046', 'linxi888', '王女士', '店主 · 林溪便利店']),
    account('otherStore', 1, 102, 2, ['13800002103', 'laojie888', '赵国强', '店主 · 老街坊超市']),
    account('newStore', 1, 107, 3, ['13800002159', 'xuefu888', '吴师傅', '新店主 · 资料待完善'], {
      ProfileStatus: 0,
      ProfileToken: 'profile.107',
    }),
    account('subAccount', 1, 101, 4, ['13800002047', 'xiaolin888', '王小林', '店员 · 林溪便利店'], {
      Initiator: 0,
      Status: 1,
      NickName: '小林',
    }),
    // One password opens both of his stores.
    account('chainStore', 1, 105, 5, ['13800002138', 'chengxi888', '孙建国', '连锁店主 · 城西烟酒行']),
    account('chainStore', 1, 106, 6, ['13800002138', 'chengxi888', '孙建国', '连锁店主 · 禾苗母婴店']),
    account('manager', 2, 8, 11, ['13800001111', 'guanli888', '陈经理', '经理 · 百川食品批发']),
    account('clerk', 2, 8, 12, ['13800001122', 'yewu888', '刘洋', '业务员 · 百川食品批发'], { DutyType: 1 }),
    account('fieldClerk', 7, 8, 13, ['13800001133', 'waiqin888', '何伟', '外勤账号 · 百川食品批发'], { DutyType: 1 }),
  ],
});
