import { Platform } from 'react-native';
import type { Data, Reply } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { BuildSettings, safeUrl, serverUrl } from '../config/build';
import { configState, type ServerConfig, type StartPicture } from '../config/state';
import { flags } from '../context/flags';
import { callReply } from '../http/http';
import { StorageUtils } from '../storage/storage';
import { decipher } from '../utils/decipher';

const KEY = 'global_app_config_key';
const isOne = (value: unknown) => value === true || String(value) === '1';

/** Client domains that the build names are opened over HTTPS, on phones nearly all. */
const forceHttps = (url: string) =>
  BuildSettings.httpsDomains.some((domain: string) => url.includes(domain))
    ? url.replace('http://', 'https://')
    : safeUrl(url);

function uploadBase(upload: string, images: string): string {
  if (!upload || upload.startsWith('http')) return safeUrl(upload);
  const at = images.indexOf('//');
  return at > 0 ? safeUrl(images.slice(0, at + 2) + upload) : serverUrl(upload);
}

/** The server's record under the names that the app reads. */
export function toServerConfig(content: Data, terminalId: string): Partial<ServerConfig> {
  const text = (name: string, fallback = '') => String(content[name] || fallback);
  const outside = { ...(content.Config as Record<string, string> | undefined) };
  for (const name of ['WXAPPSECRET', 'ALIPAYSECRET']) {
    if (outside[name]) outside[name] = decipher(outside[name], BuildSettings.configKey);
  }
  const copyRight = text('CopyRight');
  return {
    terminalId,
    appId: text('AppId'),
    appName: text('AppName', 'Tessaly'),
    nowVersion: text(Platform.OS === 'ios' ? 'IosVersion' : 'AndroidVersion', '0'),
    minVersion: text('MinVersion', '0'),
    apiVersion: text('ApiVersion', '3.0'),
    iosVersion: text('IosVersion', '0'),
    androidVersion: text('AndroidVersion', '0'),
    buildNumber: Number(content.Build) || 0,
    aboutUs: text('AboutUs'),
    serviceText: text('ServiceText'),
    agreement: text('Agreement'),
    isAlone: isOne(content.IsAlone),
    androidUrl: text('AndroidUrl', BuildSettings.appDownload),
    iosUrl: text('IosUrl', BuildSettings.appDownload),
    config: outside,
    proprietor: Number(content.Proprietor) || 0,
    proprietorId: Number(content.ProprietorId) || 0,
    status: Number(content.Status) || 0,
    modifyTime: text('ModifyTime'),
    startPictures: Array.isArray(content.StartupPicture) ? (content.StartupPicture as StartPicture[]) : [],
    copyRight,
    copyRights: copyRight ? copyRight.split('|') : [],
    databaseId: Number(content.DataBaseId) || 0,
    dtsDomain: safeUrl(text('dtsDomain')),
    dasDomain: safeUrl(text('dasDomain')),
    domain: text('domain'),
    h5Domain: forceHttps(text('h5Domain')),
    apiDomain: forceHttps(text('host')),
    imgDomain: safeUrl(text('imgDomain')),
    videoDomain: safeUrl(text('videoDomain')),
    uploadDomain: uploadBase(text('uploadDomain'), text('imgDomain')),
    serviceTel: text('SERVICETEL'),
    showServiceTel: isOne(content.SHOWSERVICETEL),
    mustLogin: isOne(content.mustLogin),
  };
}

/** Versions compare part by part as numbers; what is missing counts as 0. */
export function compareVersions(a: string, b: string): number {
  const [x, y] = [a, b].map((version) => version.split('.').map((part) => Number(part) || 0));
  for (let i = 0; i < Math.max(x.length, y.length); i += 1) {
    const difference = (x[i] ?? 0) - (y[i] ?? 0);
    if (difference) return Math.sign(difference);
  }
  return 0;
}

/** 0: up to date, 1: an upgrade is offered, 2: it is required. */
export function checkUpgrade(server: Partial<ServerConfig> = configState.apiConfig): 0 | 1 | 2 {
  // A browser loads the newest scripts by itself: no store has a newer app for it.
  if (Platform.OS === 'web') return 0;
  const { app_version: mine, app_buildNumber: build } = configState.appConfig;
  const offered = (Platform.OS === 'ios' ? server.iosVersion : server.androidVersion) || '0';
  if (mine === '0' || offered === '0') return 0;
  if (compareVersions(server.minVersion || '0', mine) > 0) return 2;
  return compareVersions(offered, mine) > 0 || (server.buildNumber || 0) > build ? 1 : 0;
}

function install(config: Partial<ServerConfig>): void {
  flags.isAlone = config.isAlone === true;
  if (flags.isAlone) flags.mustLogin = config.mustLogin === true;
  configState.apiConfig = config;
}

const keptConfig = () => StorageUtils.getItem(KEY) as Partial<ServerConfig> | null;

type ConfigLoaded = (...answer: [ok: true, config: Partial<ServerConfig>] | [ok: false, reply: Reply | null]) => void;

/** Takes the copy kept from an earlier load. */
export function getAppConfig(done?: ConfigLoaded, reply: Reply | null = null): void {
  const kept = keptConfig();
  if (!kept) {
    done?.(false, reply);
    return;
  }
  const config = { ...kept, upgradeStatus: 0, isKept: true };
  install(config);
  done?.(true, config);
}

/** Loads the server's app configuration; when that fails, the kept copy serves. */
export function loadConfig(done?: ConfigLoaded): void {
  const { app_terminalId: terminalId, app_bundleId: packageName, app_id: appid } = configState.appConfig;
  const url = `${ApiConfig.apiDomain || ApiConfig.defaultDomain}/route.axd`;
  const fields = { appid, terminalId, packageName, platform: Platform.OS === 'ios' ? 'ios' : 'android', cacheDate: '' };
  callReply(
    'annex.app.config.get',
    fields,
    (reply) => {
      if (!reply.Success) return getAppConfig(done, reply);
      const content = reply.Content as Data | number | null;
      const changed = content && typeof content === 'object' ? toServerConfig(content, terminalId) : null;
      const config: Partial<ServerConfig> = changed ?? keptConfig() ?? { terminalId };
      if (changed) {
        const { WXAPPSECRET: _wx, ALIPAYSECRET: _ali, ...open } = changed.config ?? {};
        StorageUtils.setItem(KEY, { ...changed, config: open }, 3600000);
      }
      config.upgradeStatus = checkUpgrade(config);
      install(config);
      done?.(true, config);
    },
    { url },
  );
}
