import type { RefObject } from 'react';
import type { View } from 'react-native';
import { toldBy } from '@/core/feedback';
import { isAndroid } from '@/core/utils/device';
import { LoggerUtils } from '@/core/utils/logger';
import { Toast } from '@/kit/overlays/Toast';
import { saveToAlbum } from '@/platform/album';
import { captureView } from '@/platform/capture';
import { PermissionManager } from '@/services/account/permission';

/** Takes a picture of a view once it is `ready`, and gives its file; empty after it has said why there is none. */
export async function takePhoto(view: RefObject<View | null>, ready?: Promise<unknown>): Promise<string> {
  try {
    await ready;
    return view.current ? await captureView(view) : '';
  } catch (error) {
    LoggerUtils.write(String(error), 'photo');
    // Whoever has closed it waits for nothing.
    if (view.current) Toast.message(toldBy(error) || '图片生成失败', 2);
    return '';
  }
}

/** Puts a picture's file into the phone's album and tells how that went. */
export function savePicture(uri: string): void {
  const save = () =>
    saveToAlbum(uri).then(
      () => void Toast.message('图片保存相册成功', 2),
      (error) => void Toast.message(`图片保存相册失败${toldBy(error) && `，${toldBy(error)}`}`, 2),
    );
  if (isAndroid) PermissionManager.checkWrite(save);
  else void save();
}
