import { round } from '@/core/utils/numbers';

/** A number of likes: above ten thousand in units of it, as in "1.23万". */
export function likeText(count: number | undefined): string {
  const likes = count || 0;
  return likes > 10_000 ? `${round(likes / 10_000, 2).toFixed(2)}万` : String(likes);
}
