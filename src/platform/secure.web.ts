export const randomBytes = (length: number): Uint8Array => crypto.getRandomValues(new Uint8Array(length));

/** A browser has no secure store: the secret lies in a database of its own, apart from what it seals. */
export function keptSecret(name: string, fresh: string): Promise<string> {
  return new Promise((resolve, reject) => {
    const open = indexedDB.open('tessaly_secure', 1);
    open.onupgradeneeded = () => open.result.createObjectStore('secrets');
    open.onerror = () => reject(open.error);
    open.onsuccess = () => {
      // One transaction looks and keeps, so that two tabs opened at once agree.
      const change = open.result.transaction('secrets', 'readwrite');
      const secrets = change.objectStore('secrets');
      const kept = secrets.get(name);
      kept.onsuccess = () => {
        if (!kept.result) secrets.put(fresh, name);
      };
      change.onabort = () => reject(change.error);
      change.oncomplete = () => {
        open.result.close();
        resolve(kept.result || fresh);
      };
    };
  });
}
