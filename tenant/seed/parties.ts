import { day } from '../dates.ts';
import type { Account } from '../state.ts';

/** A store that buys from the wholesaler. */
export interface Store {
  Id: number;
  Code: string;
  Name: string;
  Contact: string;
  Tel: string;
  Province: string;
  City: string;
  Area: string;
  AreaCode: number;
  Address: string;
  Latitude: number;
  Longitude: number;
  LevelId: number;
  LevelName: string;
  Logo: string;
  AddTime: string;
  /** Staff member who looks after the store. */
  ClerkId: number;
}

const store = (
  Id: number,
  [Name, Contact, Tel]: [string, string, string],
  [Area, AreaCode, Address, Longitude, Latitude]: [string, number, string, number, number],
  LevelId: number,
  ClerkId: number,
  age: number,
): Store => ({
  Id,
  Code: `KH${String(Id).padStart(5, '0')}`,
  Name,
  Contact,
  Tel,
  Province: '浙江省',
  City: '杭州市',
  Area,
  AreaCode,
  Address,
  Latitude,
  Longitude,
  LevelId,
  LevelName: ['', '普通客户', '银牌客户', '金牌客户'][LevelId] ?? '',
  Logo: '/images/convenience-store.png',
  AddTime: day(-age),
  ClerkId,
});

export const seedStores = (): Store[] => [
  store(
    101,
    ['林溪便利店', '王女士', '13800002046'],
    ['余杭区', 330110, '五常大道168号1幢底商', 120.0362, 30.2563],
    3,
    12,
    420,
  ),
  store(102, ['老街坊超市', '赵国强', '13800002103'], ['西湖区', 330106, '文三路259号', 120.1236, 30.2781], 2, 12, 365),
  store(103, ['阿明杂货铺', '陈明', '13800002117'], ['拱墅区', 330105, '湖墅南路88号', 120.1531, 30.2874], 1, 12, 210),
  store(
    104,
    ['小满生活馆', '李小满', '13800002125'],
    ['滨江区', 330108, '江南大道3688号', 120.2103, 30.2088],
    1,
    13,
    30,
  ),
  store(105, ['城西烟酒行', '孙建国', '13800002138'], ['西湖区', 330106, '古墩路701号', 120.0937, 30.3091], 2, 13, 500),
  store(106, ['禾苗母婴店', '周婷', '13800002142'], ['上城区', 330102, '庆春路135号', 120.1729, 30.2587], 1, 13, 95),
  store(
    107,
    ['学府路小卖部', '吴师傅', '13800002159'],
    ['钱塘区', 330114, '学林街391号', 120.3526, 30.3164],
    1,
    12,
    12,
  ),
  store(108, ['鲜又多生鲜', '郑海燕', '13800002166'], ['临平区', 330113, '南大街112号', 120.3019, 30.4197], 3, 13, 640),
];

const account = (
  role: Account['role'],
  flag: Account['flag'],
  partyId: number,
  managerId: number,
  [login, password, name, title]: [string, string, string, string],
  manager: Account['manager'] = {},
): Account => ({ role, flag, partyId, managerId, login, password, name, title, round: 1, manager });

/** The demo accounts; the desktop page lists them. */
export const seedAccounts = (): Account[] => [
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
];
