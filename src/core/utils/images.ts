import { ApiConfig } from '../config/apiConfig';

export interface ImageSource {
  uri: string;
}

// Pictures of the server are relative to its image domain; chosen ones (file:, blob:, data: ...) are complete.
const COMPLETE = /^(\.\.\/|http|[a-z]+:)/i;

/** The source of a picture; both sizes are accepted, but the picture comes as it is stored. */
export function getImageUrl(path: string | null | undefined, _width?: number, _height?: number): ImageSource {
  if (!path) return { uri: 'ic_default' };
  return { uri: COMPLETE.test(path) ? path : ApiConfig.imgDomain + path };
}

export const thumbImage = getImageUrl;
