import * as Updates from 'expo-updates';

export const hasUpdate = async (): Promise<boolean> =>
  Updates.isEnabled && (await Updates.checkForUpdateAsync()).isAvailable;

/**
 * Looks for new scripts of the app and keeps them for the next start. The update service installs only what matches
 * the hashes (and the signature, where the build has one) of its manifest.
 */
export async function syncUpdate(): Promise<'none' | 'installed'> {
  if (!(await hasUpdate())) return 'none';
  await Updates.fetchUpdateAsync();
  return 'installed';
}

export const restartApp = (_place?: object): Promise<void> => Updates.reloadAsync();

/** A phone has all its scripts with it. */
export const isLeftBehind = async (): Promise<boolean> => false;
export const keepRelease = async (): Promise<void> => {};
export const placeBefore = (): unknown => null;
