import type { RefObject } from 'react';
import type { View } from 'react-native';
import { fileName } from './fileName';
import { blobUri } from './files.web';

export async function captureView(view: RefObject<View | null>): Promise<string> {
  const { captureRef } = await import('react-native-view-shot');
  const picture = await captureRef(view, { format: 'jpg', quality: 0.8, result: 'data-uri' });
  return blobUri(await (await fetch(picture)).blob(), fileName('jpg'));
}
