import { refuse } from './call.ts';
import { ago, stamp } from './dates.ts';
import { enrol } from './distribution/enrol.ts';
import { noteView } from './figures/pageViews.ts';
import type { State } from './state.ts';

/** Services outside the tenant's API that the app asks too: map, parcels, wallet login. They answer in their own forms. */
export type Outside = (fields: Record<string, string>, state: State) => unknown;

const DISTRICTS: [name: string, code: string, lng: number, lat: number, township: string][] = [
  ['余杭区', '330110', 120.0362, 30.2563, '五常街道'],
  ['西湖区', '330106', 120.1236, 30.2781, '文新街道'],
  ['拱墅区', '330105', 120.1531, 30.2874, '湖墅街道'],
  ['滨江区', '330108', 120.2103, 30.2088, '浦沿街道'],
  ['上城区', '330102', 120.1729, 30.2587, '湖滨街道'],
  ['钱塘区', '330114', 120.3526, 30.3164, '白杨街道'],
  ['临平区', '330113', 120.3019, 30.4197, '临平街道'],
];

const place = (fields: Record<string, string>) => {
  const [lng = 0, lat = 0] = (fields.location ?? '').split(',').map(Number);
  const far = (row: (typeof DISTRICTS)[number]) => (row[2] - lng) ** 2 + (row[3] - lat) ** 2;
  const nearest = [...DISTRICTS].sort((a, b) => far(a) - far(b))[0] ?? refuse('no district');
  return { lng, lat, nearest };
};

const PARCEL = ['已揽收', '已到达杭州转运中心', '已从杭州转运中心发出', '派送员正在派送'];

export const outside: Record<string, Outside> = {
  '/common/enrol': enrol,
  '/v3/geocode/regeo': (fields) => {
    const [district, adcode, , , township] = place(fields).nearest;
    const number = `${(Math.round(place(fields).lng * 10000) % 300) + 1}号`;
    return {
      status: '1',
      regeocode: {
        formatted_address: `浙江省杭州市${district}${township}文一西路${number}`,
        addressComponent: {
          country: '中国',
          province: '浙江省',
          city: '杭州市',
          citycode: '0571',
          district,
          adcode,
          township,
          towncode: `${adcode}002000`,
          streetNumber: { street: '文一西路', number },
        },
      },
    };
  },
  '/v5/place/around': (fields) => {
    const { lng, lat, nearest } = place(fields);
    const names = [
      '社区服务中心',
      '农贸市场',
      '邮政支局',
      '文化广场',
      '第二小学',
      '地铁站B口',
      '便民超市',
      '创业园3幢',
    ];
    return {
      status: '1',
      pois: names.map((name, i) => ({
        id: `P${i + 1}`,
        name: nearest[4].replace('街道', '') + name,
        address: `文一西路${120 + i * 16}号`,
        location: `${(lng + (i - 3) * 0.0011).toFixed(6)},${(lat + ((i * 5) % 7) * 0.0008).toFixed(6)}`,
      })),
    };
  },
  '/bis/api/v1': ({ number = '' }, state) => {
    const sent = state.orders.flatMap((order) => order.Dispatchs).find((one) => one.LogisticsOdd === number);
    // What stands on no order, such as a return, left two days ago.
    const { DeliveryTime, UpTime } = sent ?? { DeliveryTime: ago(2), UpTime: ago(1) };
    const at = (i: number) => stamp(new Date(Date.parse(DeliveryTime) + i * 5 * 3_600_000));
    const until = UpTime || stamp(new Date());
    const Traces = PARCEL.map((AcceptStation, i) => ({ AcceptStation, AcceptTime: at(i) })).filter(
      ({ AcceptTime }) => AcceptTime <= until,
    );
    if (UpTime) Traces.push({ AcceptStation: '已签收，感谢使用', AcceptTime: UpTime });
    return { code: 0, content: { Traces: number ? Traces : [] } };
  },
  '/sns/userinfo': () => ({
    openid: 'openid-demo',
    unionid: 'unionid-demo',
    nickname: '微信用户小林',
    sex: 2,
    province: '浙江',
    city: '杭州',
    country: '中国',
    headimgurl: '',
  }),
  '/visit.do': (fields, state) => {
    noteView(state, fields);
    return { status: 'ok' };
  },
};
