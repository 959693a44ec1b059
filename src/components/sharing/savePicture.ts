import { isAndroid } from '@/core/utils/device';
import { Toast } from '@/kit/overlays/Toast';
import { saveToAlbum } from '@/platform/album';
import { PermissionManager } from '@/services/account/permission';

/** Puts a picture's file into the phone's album and tells how that went. */
export function savePicture(uri: string): void {
  const save = () =>
    saveToAlbum(uri).then(
      () => void Toast.message('图片保存相册成功', 2),
      () => void Toast.message('图片保存相册失败', 2),
    );
  if (isAndroid) PermissionManager.checkWrite(save);
  else void save();
}
