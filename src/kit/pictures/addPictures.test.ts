import { expect, test } from 'vitest';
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
  const held = addPictures([], [picked('a'), picked('b'), picked('empty', 0)], 'upload_id');
  expect(held.map((image) => image.idKey)).toEqual(['upload_id_0', 'upload_id_1']);
  const images = addPictures(held.slice(1), [picked('c'), picked('d')], 'upload_id');
  expect(new Set(images.map((image) => image.idKey)).size).toBe(3);
  expect(images.map((image) => image.imageUrl)).toEqual(['b', 'c', 'd']);
});

test('a grid that asks for base64 shows and carries it', () => {
  const [image] = addPictures([], [picked('a', 5, true)], 'upload_id');
  expect(image).toMatchObject({ imageUri: { uri: 'data:a' }, imageUrl: 'a', base64: 'data:a', exist: false });
});
