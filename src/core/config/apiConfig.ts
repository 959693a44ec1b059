import { Dimensions } from 'react-native';
import { statusBarHeight } from '../utils/device';
import { BuildSettings } from './build';
import { configState } from './state';

/** Everything the app needs to reach the outside world: built in, then from the host, then from the server. */
export const ApiConfig = {
  appName: 'Tessaly',
  appVersion: '3.3.2.11',
  appId: BuildSettings.appId,
  appSecret: BuildSettings.appSecret,
  defaultDomain: BuildSettings.defaultDomain,
  ...BuildSettings.servers,
  expressDomain: BuildSettings.expressDomain,
  path: '/Route.axd',
  loginPath: '/sso/v1',
  version: '3.0',
  serviceKey: 'ketu',
  universalLink: BuildSettings.universalLink,
  wxAppId: '',
  wxAppSecret: '',
  serviceQQ: '',
  qqAppId: '',
  qqAppKey: '',
  alipayAppId: '',
  alipayRSAPrivate: '',
  qiyuyAppId: '',
  ksAppKey: '',
  ksCompId: '',
  amap_ios_key: '',
  amap_android_key: '',
  amap_web_key: BuildSettings.mapWebKey,
  serviceTel: '',
  showServiceTel: false,
  bottomNumber: 5,

  /** Takes the server's app configuration, once it has been loaded. */
  setConfig(): void {
    const { appConfig, apiConfig: server } = configState;
    const { servers } = BuildSettings;
    const outside = server.config ?? {};
    Object.assign(ApiConfig, {
      appName: appConfig.app_name,
      appVersion: appConfig.app_version,
      appId: appConfig.app_id || BuildSettings.appId,
      appSecret: appConfig.app_secret || BuildSettings.appSecret,
      domain: server.domain || servers.domain,
      apiDomain: server.apiDomain || servers.apiDomain,
      h5Domain: server.h5Domain || servers.h5Domain,
      imgDomain: server.imgDomain || servers.imgDomain,
      videoDomain: server.videoDomain || servers.videoDomain,
      uploadDomain: server.uploadDomain || servers.uploadDomain,
      dtsDomain: server.dtsDomain || servers.dtsDomain,
      serviceTel: server.serviceTel || '',
      showServiceTel: server.showServiceTel === true,
      universalLink: outside.UniversalLink || '',
      wxAppId: outside.WXAPPID || '',
      wxAppSecret: outside.WXAPPSECRET || '',
      serviceQQ: outside.SERVICEQQ || '',
      qqAppId: outside.QQAPPID || '',
      qqAppKey: outside.QQAPPKEY || '',
      alipayAppId: outside.ALIPAYID || '',
      alipayRSAPrivate: outside.ALIPAYSECRET || '',
      qiyuyAppId: outside.QiYuAppId || '',
      ksAppKey: outside.KSAppKey || '',
      ksCompId: outside.KSCompId || '',
      amap_ios_key: outside.AMAP_IOS_KEY || '',
      amap_android_key: outside.AMAP_ANDROID_KEY || '',
    });
  },

  /** Where the fly-to-cart animation ends: the middle of the cart's tab. */
  getCarPoint(): { x: number; y: number } {
    const { width, height } = Dimensions.get('window');
    return { x: (width / (2 * ApiConfig.bottomNumber)) * 7, y: height - 50 - statusBarHeight() };
  },
};
