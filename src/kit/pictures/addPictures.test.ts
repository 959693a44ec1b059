import { expect, test } from 'vitest';
import type { SelectImage } from '@/core/utils/fileUtils';
import { addPictures } from './addPictures';

const picked = (uri: string, size = 5, enableBase64 = false) => ({
  uri,
  size,
  base64: enableBase64 ? `data:${uri}` : '',
  enableBase64,
  pickType: 'image' as const,
  idKey: 'upload_id_0',
});

test('new pictures never share the key of a held one', () => {
  const images: SelectImage[] = [];
  addPictures(images, [picked('a'), picked('b'), picked('empty', 0)], 'upload_id');
  expect(images.map((image) => image.idKey)).toEqual(['upload_id_0', 'upload_id_1']);
  images.shift();
  addPictures(images, [picked('c'), picked('d')], 'upload_id');
  expect(new Set(images.map((image) => image.idKey)).size).toBe(3);
  expect(images.map((image) => image.imageUrl)).toEqual(['b', 'c', 'd']);
});

test('a grid that asks for base64 shows and carries it', () => {
  const images: SelectImage[] = [];
  addPictures(images, [picked('a', 5, true)], 'upload_id');
  expect(images[0]).toMatchObject({ imageUri: { uri: 'data:a' }, imageUrl: 'a', base64: 'data:a', exist: false });
});
