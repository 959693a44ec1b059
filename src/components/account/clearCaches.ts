import { Toast } from '@/kit/overlays/Toast';
import { clearDownloads, clearImageCache, clearNetworkCache } from '@/platform/caches';
import type { CacheKind } from './CacheClearOptions';

const names = { 0: '所有', 1: '图片', 2: '网络', 3: '文件' };
const jobs: Record<CacheKind, (() => Promise<void>)[]> = {
  0: [clearImageCache, clearNetworkCache, clearDownloads],
  1: [clearImageCache],
  2: [clearNetworkCache],
  3: [clearDownloads],
};

/** Clears, says how it ended, and answers whether everything has gone. */
export async function clearCaches(kind: CacheKind): Promise<boolean> {
  const results = await Promise.allSettled(jobs[kind].map((job) => job()));
  const failed = results.find((result) => result.status === 'rejected');
  if (!failed) Toast.success(`清除${names[kind]}缓存成功！`);
  else {
    const reason = failed.reason instanceof Error ? failed.reason.message : '';
    Toast.error(`清除${names[kind]}缓存失败！${kind === 0 ? '' : reason}`);
  }
  return !failed;
}
