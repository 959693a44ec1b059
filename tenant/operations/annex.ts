import type { Call, Operations } from '../call.ts';
import { day } from '../dates.ts';
import { SITE } from '../state.ts';

const startPictures = (call: Call) =>
  call.state.scenario === 'startPicture' ? [{ ImageUrl: '/images/party-popper-1.png', LinkUrl: '' }] : [];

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
    ServiceText: '<p>欢迎使用本应用订货。下单前请核对商品、数量与收货地址。</p>',
    Agreement: '<p>我们只收集办理订货所需的信息，并妥善保管。</p>',
    IsAlone: 1,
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
  'annex.depot.list': (call) => call.state.depots,
};
