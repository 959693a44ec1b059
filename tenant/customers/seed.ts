import { day } from '../dates.ts';

export interface CustomerState {
  stores: Store[];
}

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

const seedStores = (): Store[] => [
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

export const seedCustomers = (): CustomerState => ({ stores: seedStores() });
