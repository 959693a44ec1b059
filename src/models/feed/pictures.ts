import type { SelectImage } from '@/core/utils/fileUtils';

export const MOST_PICTURES = 9;
const LARGEST = 2_097_152;

/** Why pictures can't be shared; nothing when they can. Stored ones bear no size. */
export function pictureFault(images: readonly SelectImage[]): string {
  if (images.length > MOST_PICTURES) return '最多允许上传9张图片！';
  return images.some(({ size = 0 }) => size > LARGEST) ? '图片文件大小不能超过2M！' : '';
}
