import type { RefObject } from 'react';
import type { View } from 'react-native';
import { fileName } from './fileName';
import { blobUri } from './files.web';

export async function captureView(view: RefObject<View | null>): Promise<string> {
  const { default: html2canvas } = await import('html2canvas');
  const card = view.current as unknown as HTMLElement;
  // The pages beneath would be copied and laid out too: with long lists there the app stood still for many seconds.
  const ignoreElements = (one: Element) => !one.contains(card) && !card.contains(one) && !document.head.contains(one);
  const canvas = await html2canvas(card, { useCORS: true, logging: false, ignoreElements });
  const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.8));
  if (!picture) throw new Error('图片生成失败');
  return blobUri(picture, fileName('jpg'));
}
