import type { OfficeState } from '../office/seed.ts';
import type { Row } from '../records.ts';
import { SITE } from '../site/site.ts';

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
    | 'officeManager'
    | 'officeClerk'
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
  /** 2: staff whose home holds the office, the work circle and the feed too. */
  softwareVersion?: 2;
  /** Further fields of the login reply's manager record. */
  manager: Row;
}

type Login = [login: string, password: string, name: string, title: string];

const store = (
  role: Account['role'],
  partyId: number,
  managerId: number,
  [login, password, name, title]: Login,
  manager: Row = {},
): Account => ({
  role,
  flag: 1,
  partyId,
  managerId,
  login,
  password,
  name,
  title,
  round: 1,
  manager,
});

export const isStaff = (account?: Account): boolean => !!account && account.flag !== 1;

/** The demo accounts; the desktop page lists them. */
export function seedAccounts({ staff }: OfficeState): AccountState {
  const member = (role: Account['role'], id: number, password: string, title: string): Account => {
    const found = staff.find((one) => one.Id === id);
    const { Name: name = '', Mobile: login = '', DutyType = 0, Face } = found ?? {};
    const kind = { flag: 2, partyId: SITE.ProprietorId, manager: { DutyType, Face } } as const;
    return { ...kind, role, managerId: id, login, password, name, title, round: 1 };
  };
  return {
    accounts: [
      store('store', 101, 1, ['13800002046', 'linxi888', '王女士', '店主 · 林溪便利店']),
      store('otherStore', 102, 2, ['13800002103', 'laojie888', '赵国强', '店主 · 老街坊超市']),
      store('newStore', 107, 3, ['13800002159', 'xuefu888', '吴师傅', '新店主 · 资料待完善'], {
        ProfileStatus: 0,
        ProfileToken: 'profile.107',
      }),
      store('subAccount', 101, 4, ['13800002047', 'xiaolin888', '王小林', '店员 · 林溪便利店'], {
        Initiator: 0,
        Status: 1,
        NickName: '小林',
      }),
      // One password opens both of his stores.
      store('chainStore', 105, 5, ['13800002138', 'chengxi888', '孙建国', '连锁店主 · 城西烟酒行']),
      store('chainStore', 106, 6, ['13800002138', 'chengxi888', '孙建国', '连锁店主 · 禾苗母婴店']),
      member('manager', 11, 'guanli888', '经理 · 百川食品批发'),
      member('clerk', 12, 'yewu888', '业务员 · 百川食品批发'),
      { ...member('officeManager', 14, 'xiaoshou888', '销售经理 · 新版首页'), softwareVersion: 2 },
      { ...member('officeClerk', 15, 'xinban888', '业务员 · 新版首页'), softwareVersion: 2 },
      { ...member('fieldClerk', 13, 'waiqin888', '外勤账号 · 百川食品批发'), flag: 7 },
    ],
  };
}
