import type { RefObject } from 'react';
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** Draws a view into a JPEG file and gives its address. */
export const captureView = (view: RefObject<View | null>): Promise<string> =>
  captureRef(view, { format: 'jpg', quality: 0.8, result: 'tmpfile' });
