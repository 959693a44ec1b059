import type { SelectImage } from '@/core/utils/fileUtils';
import type { PictureRecord } from './PhotoPicker';

/** The held pictures and the new ones, under keys that no other has. */
export function addPictures(
  held: readonly SelectImage[],
  records: readonly PictureRecord[],
  idKey: string,
): SelectImage[] {
  const images = [...held];
  for (const { uri, size, base64, enableBase64 } of records) {
    if (!(size > 0)) continue;
    let number = images.length;
    while (images.some((image) => image.idKey === `${idKey}_${number}`)) number++;
    images.push({
      imageUri: { uri: enableBase64 ? base64 : uri },
      imageUrl: uri || '',
      idKey: `${idKey}_${number}`,
      exist: false,
      size,
      base64: base64 || '',
    });
  }
  return images;
}
