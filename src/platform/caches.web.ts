/** The browser keeps pictures and replies by itself and lets no page measure or drop them; what pages keep is here. */
export const imageCacheSize = async (): Promise<number> => 0;
export const networkCacheSize = async (): Promise<number> => 0;
export const clearImageCache = async (): Promise<void> => {};
export const clearDownloads = async (): Promise<void> => {};
export async function clearNetworkCache(): Promise<void> {
  if (!('caches' in globalThis)) return;
  for (const name of await caches.keys()) await caches.delete(name);
}
