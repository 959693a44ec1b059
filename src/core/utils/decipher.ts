import DES from 'des.js/lib/des/des.js';

/** Opens a value that the server enciphered (DES, ECB, Base64); empty text when it can't be read. */
export function decipher(text: string, key: string): string {
  try {
    const cipher = DES.create({ type: 'decrypt', key: new TextEncoder().encode(key) });
    const sealed = Uint8Array.from(atob(text), (c) => c.charCodeAt(0));
    const bytes = [...cipher.update(sealed), ...cipher.final()];
    return new TextDecoder().decode(Uint8Array.from(bytes));
  } catch {
    return '';
  }
}
