import type { Call, Operations } from '../call.ts';
import { day } from '../dates.ts';
import { LOGISTICS } from '../orders/order.ts';
import { PICK_POINTS } from '../orders/orderBook.ts';
import { agreement } from './pages.ts';
import { SITE } from './site.ts';

const startPictures = (call: Call) =>
  call.state.scenario === 'startPicture' ? [{ ImageUrl: '/images/start.png', LinkUrl: '/#/supplier/sp-price' }] : [];

export const operations: Operations = {
  'annex.app.config.get': (call) => ({
    AppId: call.text('appid'),
    AppName: 'Tessaly',
    IosVersion: '1.0.0',
    AndroidVersion: '1.0.0',
    MinVersion: '1.0.0',
    ApiVersion: '3.0',
    Build: 1,
    AboutUs: `&lt;p&gt;${SITE.company}，服务杭州及周边千余家门店，整箱批发，次日送达。&lt;/p&gt;`,
    ServiceText: agreement('service'),
    Agreement: agreement('privacy'),
    IsAlone: call.state.scenario === 'platform' ? 0 : 1,
    mustLogin: call.state.mustLogin ? 1 : 0,
    IosUrl: `${call.origin}/app`,
    AndroidUrl: `${call.origin}/app`,
    // The secrets travel enciphered with the key of the app's build.
    Config: {
      WXAPPID: 'wx7e55a1f000000001',
      WXAPPSECRET: 'IvpthxZUU895SuMwgCsHj5nIYUrr103g',
      ALIPAYID: '2026000000000001',
      ALIPAYSECRET: 'B2kNVK+IWdSn4CCXXr3GeDYPYOSj9cV+',
      SERVICEQQ: '800001234',
      UniversalLink: '',
    },
    StartupPicture: startPictures(call),
    CopyRight: `${SITE.company}|© 2026 Tessaly`,
    Proprietor: SITE.Proprietor,
    ProprietorId: SITE.ProprietorId,
    Status: 1,
    ModifyTime: day(-10),
    DataBaseId: 1,
    domain: call.origin.replace(/^\w+:\/\//, ''),
    host: call.origin,
    h5Domain: call.origin,
    imgDomain: call.origin,
    videoDomain: call.origin,
    uploadDomain: call.origin,
    dtsDomain: call.origin,
    dasDomain: call.origin,
    SERVICETEL: '0571-88001234',
    SHOWSERVICETEL: 1,
  }),
  'annex.app.startup.picture': startPictures,
  'annex.delivery.getfeemode': () => ({ FeeMode: 1 }),
  'annex.logistics.list': () => LOGISTICS,
  'annex.pickpoint.page': (call) => {
    const away = ({ lng, lat }: (typeof PICK_POINTS)[number]) =>
      metres(lng - call.number('lng', lng), lat - call.number('lat', lat));
    const rows = PICK_POINTS.map((one) => ({ ...one, distance: away(one) })).sort((x, y) => x.distance - y.distance);
    return { count: rows.length, data: call.page(rows) };
  },
  'annex.privacyagreement.get': () => agreement('privacy'),
  'annex.serviceagreement.get': () => agreement('service'),
};

const metres = (lng: number, lat: number) => Math.round(Math.hypot(lng * 96_000, lat * 111_000));
