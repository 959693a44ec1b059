import * as Application from 'expo-application';

type Data = Record<string, unknown>;

/** What the installed app says of itself. */
export const startProperties = (): Data => ({
  app_name: Application.applicationName,
  bundle_id: Application.applicationId,
  version_name: Application.nativeApplicationVersion,
  version_code: Application.nativeBuildVersion,
});

/** Opens a page of the app by its route name. */
export type OpenPage = (route: string, params?: Data) => void;

/** Native hosts open pages through notifications, not through this. */
export const hostReady = (_open: OpenPage): void => {};
