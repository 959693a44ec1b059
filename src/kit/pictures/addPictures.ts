import type { SelectImage } from '@/core/utils/fileUtils';
import type { PictureRecord } from './PhotoPicker';

/** Adds the new pictures under keys that no held picture has. */
export function addPictures(images: SelectImage[], records: readonly PictureRecord[], idKey: string): void {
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
}
