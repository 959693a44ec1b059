import { sha256 } from '@noble/hashes/sha2';
import * as SecureStore from 'expo-secure-store';

/** Random bytes, at most 32. The phone's secure generator is reached through its random identifiers. */
export function randomBytes(length: number): Uint8Array {
  const { uuidv4 } = globalThis.expo;
  return sha256(new TextEncoder().encode(uuidv4() + uuidv4() + uuidv4())).slice(0, length);
}

/** The secret kept under this name in the phone's secure store; the first call keeps the fresh one. */
export async function keptSecret(name: string, fresh: string): Promise<string> {
  const kept = await SecureStore.getItemAsync(name).catch(() => null);
  if (kept) return kept;
  await SecureStore.setItemAsync(name, fresh, {
    keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  });
  return fresh;
}
