import type { Data } from './answer';
import { ApiConfig } from './config/apiConfig';
import { configState, readStartProperties } from './config/state';
import { user } from './context/account';
import { flags } from './context/flags';
import { dns } from './context/site';
import { wholesale } from './context/wholesale';
import { pushCommander } from './events';
import { gifts } from './life/gifts';
import { log } from './life/log';
import { appInitialize, loginOut } from './life/loginOut';
import { getApprovalNewMessage, getHasNewMessage, getMentionNewMessage } from './life/messages';
import { codePushCheckUpdate, getNetWorkConnected, monitorNetWorkStatus } from './life/network';
import { loadConfig } from './site/appConfig';
import { loadCartCount } from './site/cartCount';

/** The editions of the app, each with the ids in the stores that it goes by (`EXPO_PUBLIC_BUNDLE_ID` when it is built). */
const editions = {
  /** The storage edition: staff also say from which depot the goods of an order leave, and how. */
  hasStorage: ['com.quor.soka', 'com.Brovel.soka'],
  /** A new store is given the nearest dealer and needs no invitation code. */
  locRegister: ['com.quor.rimu', 'com.Brovel.rimu'],
  /** The login is for stores alone: nothing there leads to that of staff. */
  hiddenManager: ['com.quor.pel', 'com.Brovel.pel', 'com.Dravin.mall'],
};

/** A bottom-bar item as the server sends it. */
export interface FootbarItem extends Data {
  Keyword?: string;
}

const footbars = {
  sources: [] as FootbarItem[],
  check: (keyword: string): boolean => footbars.sources.some((item) => item.Keyword === keyword),
};

/** The app's context in one place, for pages and components; modules below them import its parts. */
export const GlobalContext = {
  dns,
  user,
  flags,
  wholesale,
  gifts,
  dblogger: log,
  footbars,
  pushCommander,

  /** Takes the native host's start-up properties. */
  writeConfig(properties: Data, selectTheme: (name: string) => void, done?: () => void): void {
    const config = readStartProperties(properties);
    configState.appConfig = config;
    ApiConfig.appName = config.app_name;
    ApiConfig.appVersion = config.app_version;
    ApiConfig.apiDomain = config.app_domain;
    flags.themeName = config.app_theme;
    selectTheme(config.app_theme);
    for (const name of Object.keys(editions) as (keyof typeof editions)[]) {
      flags[name] = editions[name].includes(config.app_bundleId);
    }
    done?.();
  },

  refreshCartCount: (userId?: number): void => loadCartCount(userId || user.fkId),
  loadConfig,
  appInitialize,
  loginOut,
  getNetWorkConnected,
  monitorNetWorkStatus,
  codePushCheckUpdate,
  getHasNewMessage,
  getMentionNewMessage,
  getApprovalNewMessage,
};
