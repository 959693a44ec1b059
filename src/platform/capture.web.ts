import type { RefObject } from 'react';
import type { View } from 'react-native';
import { fileName } from './fileName';
import { blobUri, fetchOpen } from './files.web';

/** Without the leave of their server, pictures that can be seen are missing in what is drawn, and nobody is told. */
async function checkPictures(card: HTMLElement): Promise<void> {
  const seen = [...card.querySelectorAll('img')].filter((picture) => picture.naturalWidth > 0);
  const isOpen = ({ src }: HTMLImageElement) =>
    fetchOpen(src).then(
      ({ ok }) => ok,
      () => false,
    );
  if ((await Promise.all(seen.map(isOpen))).includes(false)) throw new Error('图片不允许保存，请截屏');
}

export async function captureView(view: RefObject<View | null>): Promise<string> {
  const { default: html2canvas } = await import('html2canvas');
  const card = view.current as unknown as HTMLElement;
  await checkPictures(card);
  // The pages beneath would be copied and laid out too: with long lists there the app stood still for many seconds.
  const ignoreElements = (one: Element) => !one.contains(card) && !card.contains(one) && !document.head.contains(one);
  // As sharp as on a phone: a poster from a PC is looked at there.
  const canvas = await html2canvas(card, {
    scale: Math.max(3, devicePixelRatio),
    useCORS: true,
    logging: false,
    ignoreElements,
  });
  const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.8));
  if (!picture) throw new Error('图片生成失败');
  return blobUri(picture, fileName('jpg'));
}
