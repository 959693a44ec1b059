import { getImageUrl as getSource, type ImageSource } from '@/core/utils/common';
import { ConvertUtils } from '@/core/utils/convert';

const SMALLEST = 80;
/** A picture just chosen on the phone (file:, blob:, data: ...): no image service makes it smaller. */
const LOCAL = /^(?!http)[a-z]+:/i;

/** The full address of a server picture; a picture that has been resolved already stays as it is. */
export const parseImageDomain = <T>(path: T): T | string =>
  typeof path === 'string' && path ? getSource(path).uri : path;

/** The source of a server picture, as a thumbnail when both sizes are given. */
export function getImageUrl(path: string | null | undefined, width = 0, height = 0): ImageSource {
  if (!path || width <= 0 || height <= 0 || LOCAL.test(path)) return getSource(path);
  return getSource(ConvertUtils.thumbImage(path, Math.max(SMALLEST, width), Math.max(SMALLEST, height), true));
}
