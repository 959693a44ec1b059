import { Platform } from 'react-native';

/**
 * Values fixed when the app is built. `EXPO_PUBLIC_…` variables of the build replace them;
 * what stands here serves development against the stand-in tenant.
 */
const origin = (() => {
  const page = (globalThis as { location?: { origin?: string } }).location?.origin;
  return page?.startsWith('http') ? page : 'http://127.0.0.1:8300';
})();

const host = (url: string) => url.replace(/^\w+:\/\//, '').replace(/\/.*$/, '');
/** Paths follow with a slash of their own: with two, servers find nothing. */
const bare = (url = '') => url.replace(/\/+$/, '');

const server = bare(process.env.EXPO_PUBLIC_API) || process.env.EXPO_PUBLIC_TEST_API || origin;
const images = bare(process.env.EXPO_PUBLIC_IMAGES) || server;
/** The stand-in tenant plays the outside services, too. */
const service = (address: string) => (process.env.EXPO_PUBLIC_API ? address : server);

export const BuildSettings = {
  /** What the app starts with, unless its host knows better. */
  start: {
    bundle_id: process.env.EXPO_PUBLIC_BUNDLE_ID,
    version_name: process.env.EXPO_PUBLIC_VERSION,
    terminal_id: process.env.EXPO_PUBLIC_TERMINAL_ID,
    app_domain: server,
  },
  appId: process.env.EXPO_PUBLIC_APP_ID || '7e55a1f000000001',
  appSecret: process.env.EXPO_PUBLIC_APP_SECRET || '7e55a1f07e55a1f07e55a1f07e55a1f0',
  /** Opens the two enciphered values of the server's app configuration. */
  configKey: process.env.EXPO_PUBLIC_CONFIG_KEY || '7e55a1f0',
  defaultDomain: server,
  /** Where the server's configuration names no others. */
  servers: {
    domain: host(server),
    apiDomain: server,
    h5Domain: bare(process.env.EXPO_PUBLIC_MALL) || server,
    imgDomain: images,
    videoDomain: bare(process.env.EXPO_PUBLIC_VIDEOS) || images,
    uploadDomain: bare(process.env.EXPO_PUBLIC_UPLOADS) || images,
    dtsDomain: bare(process.env.EXPO_PUBLIC_REPORTS) || server,
  },
  expressDomain: process.env.EXPO_PUBLIC_EXPRESS || server,
  universalLink: process.env.EXPO_PUBLIC_UNIVERSAL_LINK || '',
  mapWebKey: process.env.EXPO_PUBLIC_MAP_WEB_KEY || '7e55a1f07e55a1f07e55a1f07e55a1f1',
  mapWebDomain: process.env.EXPO_PUBLIC_MAP_WEB || service('https://restapi.amap.com'),
  /** The way to a place in outside map apps: how we name ourselves there, and their web pages. */
  mapApps: {
    tencentKey: process.env.EXPO_PUBLIC_TENCENT_MAP_KEY || '7E55A-1F000-00000-00000-00000-00001',
    baiduApp: process.env.EXPO_PUBLIC_BAIDU_MAP_APP || 'andr.tessaly.tessaly',
    baiduWeb: process.env.EXPO_PUBLIC_BAIDU_MAP_WEB || 'webapp.tessaly.tessaly',
    amapHost: process.env.EXPO_PUBLIC_AMAP_HOST || 'https://uri.amap.com',
    baiduHost: process.env.EXPO_PUBLIC_BAIDU_MAP_HOST || 'https://api.map.baidu.com',
    tencentHost: process.env.EXPO_PUBLIC_TENCENT_MAP_HOST || 'https://apis.map.qq.com',
  },
  weChatDomain: process.env.EXPO_PUBLIC_WECHAT || service('https://api.weixin.qq.com'),
  weChatDownload: process.env.EXPO_PUBLIC_WECHAT_DOWNLOAD || 'https://weixin.qq.com/',
  /** Where new customers get the app. */
  appDownload: process.env.EXPO_PUBLIC_APP_DOWNLOAD || `${server}/download`,
  /** Customer service, where the server's configuration names none. */
  serviceTel: process.env.EXPO_PUBLIC_SERVICE_TEL || '4000000000',
  /** Opens the developers' pages inside the app; where users are, only with a key of one's own. */
  developerKey: process.env.EXPO_PUBLIC_DEVELOPER_KEY || (process.env.EXPO_PUBLIC_API ? undefined : 'dev.tess'),
  /** Payments for trying out the cashier: online, cash on delivery, credit, remittance. */
  debugRecordTokens: (
    process.env.EXPO_PUBLIC_DEBUG_TOKENS || [1, 2, 3, 4].map((kind) => `${'7E55A1F0'.repeat(7)}0000000${kind}`).join()
  ).split(','),
  /** The payment password that new stores have to change before they can pay with it. */
  initialPayPassword: process.env.EXPO_PUBLIC_INITIAL_PAY_PASSWORD || '482915',
  /** Client domains whose addresses are always opened over HTTPS. */
  httpsDomains: (process.env.EXPO_PUBLIC_HTTPS_DOMAINS || '').split(',').filter(Boolean),
};

const nameOf = (url: string) => host(url).replace(/:\d+$/, '');
/** The servers that this build names with "http://"; a phone lets it talk to no other without encryption. */
const plain = new Set(
  JSON.stringify(BuildSettings)
    .match(/http:[^"]+/g)
    ?.map(nameOf),
);

/** The address of a server that was named without its scheme. */
export const serverUrl = (server: string): string => `${plain.has(nameOf(server)) ? 'http' : 'https'}://${server}`;

/** An address as this device may open it: a page that came encrypted loads nothing that does not. */
export const safeUrl = (url: string): string => {
  const isOpen = Platform.OS === 'web' ? !globalThis.location?.protocol.startsWith('https') : plain.has(nameOf(url));
  return isOpen ? url : url.replace(/^http:/, 'https:');
};
