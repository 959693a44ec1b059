import * as Application from 'expo-application';
import { Directory, Paths } from 'expo-file-system';
import { Image } from 'expo-image';
import { Platform } from 'react-native';
import { downloads } from './files';

// Where the picture loader and the HTTP client of each system keep their files.
const places = Platform.select({
  ios: { images: 'com.hackemist.SDImageCache', network: `${Application.applicationId}/fsCachedData` },
  default: { images: 'image_manager_disk_cache', network: 'http-cache' },
});

const folder = (name: string) => new Directory(Paths.cache, name);
const sizeOf = (name: string): number => (folder(name).exists ? (folder(name).size ?? 0) : 0);

/** Sizes in bytes. */
export const imageCacheSize = async (): Promise<number> => sizeOf(places.images);
export const networkCacheSize = async (): Promise<number> => sizeOf(places.network);

/** All three fail with an error when something stays behind. */
export async function clearImageCache(): Promise<void> {
  const cleared = await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]);
  if (cleared.includes(false)) throw new Error('图片正在使用中');
}

export async function clearDownloads(): Promise<void> {
  const loaded = downloads();
  if (loaded.exists) loaded.delete();
}

export async function clearNetworkCache(): Promise<void> {
  const cache = folder(places.network);
  if (cache.exists) cache.delete();
}
