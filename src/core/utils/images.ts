import { ApiConfig } from '../config/apiConfig';
import { safeUrl } from '../config/build';
import { ids } from './read';

export interface ImageSource {
  uri: string;
}

// Pictures of the server are relative to its image domain; chosen ones (file:, blob:, data: ...) are complete.
const COMPLETE = /^(\.\.\/|http|[a-z]+:)/i;
const SMALLEST = 80;
/** A picture just chosen on the phone: no image service makes it smaller. */
const LOCAL = /^(?!http)[a-z]+:/i;

/** The full address of a server picture; a picture that has been resolved already stays as it is. */
export const parseImageDomain = <T>(path: T): T | string =>
  typeof path !== 'string' || !path ? path : COMPLETE.test(path) ? safeUrl(path) : ApiConfig.imgDomain + path;

/** The full addresses of pictures whose paths are joined by ",". */
export const pictureUrls = (paths: unknown): string[] => ids(paths).map((path) => String(parseImageDomain(path)));

/** The address under which the image service makes a picture smaller. */
export const smallerPicture = (path: string, width: number, height: number): string =>
  `${path}?x-oss-process=image/resize,m_lfit,h_${height},w_${width}`;

/** The source of a server picture, as a thumbnail when both sizes are given. */
export function getImageUrl(path: string | null | undefined, width = 0, height = 0): ImageSource {
  if (!path) return { uri: 'ic_default' };
  if (width <= 0 || height <= 0 || LOCAL.test(path)) return { uri: parseImageDomain(path) };
  const small = smallerPicture(path, Math.max(SMALLEST, width), Math.max(SMALLEST, height));
  return { uri: parseImageDomain(small) };
}

/** The picture as it is stored, whatever size is asked for. */
export const thumbImage = (path: string | null | undefined, _width?: number, _height?: number): ImageSource =>
  getImageUrl(path);
