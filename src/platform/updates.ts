import * as Updates from 'expo-updates';

/**
 * Looks for new scripts of the app and keeps them for the next start. The update service installs only what matches
 * the hashes (and the signature, where the build has one) of its manifest.
 */
export async function syncUpdate(): Promise<'none' | 'installed'> {
  if (!Updates.isEnabled) return 'none';
  const found = await Updates.checkForUpdateAsync();
  if (!found.isAvailable) return 'none';
  await Updates.fetchUpdateAsync();
  return 'installed';
}

export const restartApp = (): Promise<void> => Updates.reloadAsync();
