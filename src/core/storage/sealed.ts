import { xchacha20poly1305 } from '@noble/ciphers/chacha';
import { bytesToHex, bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils';
import { keptSecret, randomBytes } from '@/platform/secure';

const NONCE = 24;
let key: Uint8Array | null = null;

/** Loads the key that seals login tokens on this phone; awaited once at start. */
export async function loadSealKey(): Promise<void> {
  if (key) return;
  const fresh = randomBytes(32);
  try {
    key = hexToBytes(await keptSecret('tessaly_seal_key', bytesToHex(fresh)));
  } catch {
    // Without a secure store a login lasts until the app closes.
    key ??= fresh;
  }
}

/** The text as it may lie on the phone; empty while the key is not loaded. */
export function sealText(text: string): string {
  if (!key) return '';
  const nonce = randomBytes(NONCE);
  return bytesToHex(nonce) + bytesToHex(xchacha20poly1305(key, nonce).encrypt(utf8ToBytes(text)));
}

/** The text that was sealed on this phone, or null when it can't be opened. */
export function openText(sealed: unknown): string | null {
  if (!key || typeof sealed !== 'string') return null;
  try {
    const bytes = hexToBytes(sealed);
    return bytesToUtf8(xchacha20poly1305(key, bytes.subarray(0, NONCE)).decrypt(bytes.subarray(NONCE)));
  } catch {
    return null;
  }
}
