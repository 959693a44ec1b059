import type { Data } from '../answer';

/** The build's own configuration, from the native host's start-up properties. */
export interface AppConfig {
  app_name: string;
  app_bundleId: string;
  app_buildNumber: number;
  app_version: string;
  app_id: string;
  app_secret: string;
  app_terminalId: string;
  app_domain: string;
  app_theme: string;
  isRead: boolean;
}

/** A picture over the app's start, and the link that it opens. */
export interface StartPicture {
  ImageUrl?: string;
  LinkUrl?: string;
}

/** The server's app configuration. */
export interface ServerConfig {
  terminalId: string;
  appId: string;
  appName: string;
  bundleId: string;
  version: string;
  nowVersion: string;
  minVersion: string;
  apiVersion: string;
  iosVersion: string;
  androidVersion: string;
  buildNumber: number;
  aboutUs: string;
  serviceText: string;
  agreement: string;
  isAlone: boolean;
  androidUrl: string;
  iosUrl: string;
  config: Record<string, string>;
  proprietor: number;
  proprietorId: number;
  status: number;
  modifyTime: string;
  startPictures: StartPicture[];
  copyRight: string;
  copyRights: string[];
  databaseId: number;
  dtsDomain: string;
  dasDomain: string;
  domain: string;
  h5Domain: string;
  apiDomain: string;
  imgDomain: string;
  videoDomain: string;
  uploadDomain: string;
  serviceTel: string;
  showServiceTel: boolean;
  mustLogin: boolean;
  upgradeStatus: number;
  /** The server could not be asked: the record is that of an earlier load. */
  isKept: boolean;
}

const defaults: AppConfig = {
  app_name: 'Tessaly',
  app_bundleId: '',
  app_buildNumber: 1,
  app_version: '1.0.0',
  app_id: '',
  app_secret: '',
  app_terminalId: '',
  app_domain: '',
  app_theme: 'default',
  isRead: false,
};

/** Both configuration records; replaced as a whole, read at each use. */
export const configState: { appConfig: AppConfig; apiConfig: Partial<ServerConfig> } = {
  appConfig: { ...defaults },
  apiConfig: {
    appName: '',
    bundleId: '',
    buildNumber: 1,
    version: '',
    upgradeStatus: 0,
    copyRight: '',
    copyRights: [],
    startPictures: [],
  },
};

/** Turns the host's start-up properties into the app configuration; what is missing, empty or 0 takes its default. */
export function readStartProperties(properties: Data): AppConfig {
  const text = (name: string, fallback: string) => String(properties[name] || fallback);
  return {
    app_name: text('app_name', defaults.app_name),
    app_bundleId: text('bundle_id', ''),
    app_buildNumber: Number(properties.version_code) || 1,
    app_version: text('version_name', defaults.app_version),
    app_id: text('appid', ''),
    app_secret: text('appsecret', ''),
    app_terminalId: text('terminal_id', ''),
    app_domain: text('app_domain', ''),
    app_theme: text('app_theme', defaults.app_theme),
    isRead: true,
  };
}
