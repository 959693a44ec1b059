const KEY = 'tessaly_device';
let id = '';

export async function initDevice(): Promise<void> {}

/** A browser has no identifier of its own: a random one, kept for as long as the browser keeps it. */
export function deviceId(): string {
  if (id) return id;
  try {
    id = localStorage.getItem(KEY) ?? '';
  } catch {}
  if (!id) {
    id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (b) => b.toString(16).padStart(2, '0')).join('');
    try {
      localStorage.setItem(KEY, id);
    } catch {}
  }
  return id;
}
