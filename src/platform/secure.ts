import { getRandomValues } from 'expo-crypto';
import * as SecureStore from 'expo-secure-store';

export const randomBytes = (length: number): Uint8Array => getRandomValues(new Uint8Array(length));

/** The secret kept under this name in the phone's secure store; the first call keeps the fresh one. */
export async function keptSecret(name: string, fresh: string): Promise<string> {
  const kept = await SecureStore.getItemAsync(name).catch(() => null);
  if (kept) return kept;
  await SecureStore.setItemAsync(name, fresh, {
    keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  });
  return fresh;
}
