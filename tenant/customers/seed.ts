import { day } from '../dates.ts';
import { REGIONS } from '../places/regions.ts';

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
  /** Of `LEVELS`, `TYPES`, `CARE` and `TAGS`. */
  LevelId: number;
  LevelName: string;
  TypeId: number;
  TypeName: string;
  TagId: number;
  TagIds: number[];
  Logo: string;
  AddTime: string;
  /** Staff member who looks after the store. */
  ClerkId: number;
  /** 1 a customer, 0 waits to be let in, -1 turned away. */
  Passed: 1 | 0 | -1;
  /** 1: its accounts may log in. */
  Status: 0 | 1;
  IsInvoice: 0 | 1;
}

const named = (names: string) => names.split(' ').map((Name, at) => ({ Id: at + 1, Name }));

/** Prices follow the level. */
export const LEVELS = named('普通客户 银牌客户 金牌客户');
export const TYPES = named('便利店 超市 烟酒店 母婴店 餐饮店 生鲜店 校园店');

/** How many days may pass without a visit and without an order before staff are warned. */
export const CARE = [
  { Id: 1, Name: '重点维护', Status: 1, VisitFrequency: 7, OrderFrequency: 7 },
  { Id: 2, Name: '常规维护', Status: 1, VisitFrequency: 15, OrderFrequency: 15 },
  { Id: 3, Name: '低频客户', Status: 1, VisitFrequency: 30, OrderFrequency: 30 },
];

/** Tags by which staff tell stores apart, in groups. */
export const TAGS = [
  { name: '合作阶段', data: ['新客户', '稳定合作', '待激活'] },
  { name: '门店位置', data: ['社区', '商圈', '校园', '景区', '园区'] },
  { name: '采购偏好', data: ['酒水为主', '乳品为主', '零食为主', '粮油为主'] },
].map((group, at) => ({ ...group, data: group.data.map((Name, i) => ({ Id: (at + 1) * 10 + i + 1, Name })) }));

/** name | contact | phone | district | address | longitude, latitude | level, type, care | tags | clerk | customer for so many days */
const STORES = `林溪便利店|王女士|13800002046|余杭区|五常大道168号1幢底商|120.0362,30.2563|3,1,1|12,21|12|420
老街坊超市|赵国强|13800002103|西湖区|文三路259号|120.1236,30.2781|2,2,1|12,22|12|365
阿明杂货铺|陈明|13800002117|拱墅区|湖墅南路88号|120.1531,30.2874|1,1,2|12,21|12|210
小满生活馆|李小满|13800002125|滨江区|江南大道3688号|120.2103,30.2088|1,1,2|11,25|13|30
城西烟酒行|孙建国|13800002138|西湖区|古墩路701号|120.0937,30.3091|2,3,2|12,31|13|500
禾苗母婴店|周婷|13800002142|上城区|庆春路135号|120.1729,30.2587|1,4,2|12,32|13|95
学府路小卖部|吴师傅|13800002159|钱塘区|学林街391号|120.3526,30.3164|1,7,3|11,23|12|12
鲜又多生鲜|郑海燕|13800002166|临平区|南大街112号|120.3019,30.4197|3,6,1|12,34|13|640
和睦里便利店|冯丽娟|13800002173|拱墅区|和睦路36号|120.1189,30.3102|2,1,1|12,21|15|330
翠苑烟酒茶|许国栋|13800002180|西湖区|文一路298号|120.1204,30.2893|3,3,1|12,31|15|710
三墩镇利民超市|沈利民|13800002197|西湖区|三墩街55号|120.0882,30.3268|2,2,2|12,34|15|452
良渚小食堂|胡春梅|13800002203|余杭区|良渚街道古墩路1899号|120.0529,30.3742|1,5,2|12,34|16|128
闲林优选|范志明|13800002210|余杭区|闲林中路12号|120.0067,30.2289|1,1,3|13,21|16|276
未来科技城便利|陆晨|13800002227|余杭区|文一西路1818号|119.9871,30.2801|2,1,1|12,25|16|190
乔司惠民超市|俞惠民|13800002234|临平区|乔司街道三卫路9号|120.2878,30.3591|2,2,2|12,21|17|388
临平南苑母婴|金晓燕|13800002241|临平区|南苑街道世纪大道160号|120.2984,30.4052|1,4,2|12,32|17|84
下沙大学城零食铺|丁凯|13800002258|钱塘区|学正街18号|120.3441,30.3127|2,7,1|12,23,33|17|233
金沙湖便利店|贾文静|13800002265|钱塘区|金沙大道560号|120.3217,30.3093|1,1,3|13,22|18|165
滨江星光超市|章伟民|13800002272|滨江区|星光大道207号|120.2076,30.2069|3,2,1|12,22|18|596
长河路烟酒|傅强|13800002289|滨江区|长河路475号|120.1941,30.1872|1,3,3|13,31|18|341
湖滨茶饮小铺|黎雨欣|13800002296|上城区|平海路27号|120.1648,30.2561|1,5,2|12,24|19|72
近江菜篮子|邵玉兰|13800002302|上城区|秋涛路98号|120.1902,30.2376|2,6,2|12,34|19|418
四季青便民店|宋佳|13800002319|上城区|钱江路1366号|120.2107,30.2489|1,1,2|12,22|19|149
萧山市心超市|施建军|13800002326|萧山区|市心中路298号|120.2701,30.1741|3,2,1|12,22|20|802
湘湖农家乐|来阿根|13800002333|萧山区|湘湖路3398号|120.2234,30.1583|1,5,3|13,24|20|260
富阳江滨烟酒|骆斌|13800002340|富阳区|江滨西大道57号|119.9488,30.0461|1,3,3|12,31|21|205
临安锦城超市|凌云|13800002357|临安区|钱王街855号|119.7201,30.2339|2,2,2|12,34|21|377
大关东便利|苗青|13800002364|拱墅区|大关路211号|120.1527,30.3058|1,1,2|12,21|22|58
半山校园超市|白露|13800002371|拱墅区|半山路131号|120.1796,30.3511|1,7,3|11,23|22|9
仓前热食站|祝小龙|13800002388|余杭区|仓前街道龙潭路20号|119.9962,30.2927|1,5,0|11|0|1
西溪鲜果店|甘露|13800002395|西湖区|天目山路398号|120.0768,30.2667|1,6,0|11|0|2
东站快购|邓辉|13800002401|上城区|天城路1号|120.2126,30.2906|1,1,0|11|0|4`;

export function seedCustomers(): CustomerState {
  const stores = STORES.split('\n').map((line, at): Store => {
    const [Name = '', Contact = '', Tel = '', Area = '', Address = '', place, kind, tags = '', clerk, age] =
      line.split('|');
    const Id = 101 + at;
    const [Longitude = 0, Latitude = 0] = (place ?? '').split(',').map(Number);
    const [LevelId = 1, TypeId = 1, TagId = 0] = (kind ?? '').split(',').map(Number);
    const ClerkId = Number(clerk);
    return {
      Id,
      Code: `KH${String(Id).padStart(5, '0')}`,
      Name,
      Contact,
      Tel,
      Province: '浙江省',
      City: '杭州市',
      Area,
      AreaCode: REGIONS.find((one) => one.Name === Area && one.ParentId === 330100)?.CodeId ?? 0,
      Address,
      Latitude,
      Longitude,
      LevelId,
      LevelName: LEVELS[LevelId - 1]?.Name ?? '',
      TypeId,
      TypeName: TYPES[TypeId - 1]?.Name ?? '',
      TagId,
      TagIds: tags.split(',').map(Number),
      Logo: '/images/convenience-store.png',
      AddTime: day(-Number(age)),
      ClerkId,
      Passed: ClerkId ? 1 : 0,
      Status: 1,
      IsInvoice: LevelId > 1 ? 1 : 0,
    };
  });
  return { stores };
}
