import type { AlertSelected } from '@/kit/overlays/AlertSelected';
import { galleryOffersCamera } from '@/platform/picker';

/** Lets the user choose between camera and gallery where the gallery has no camera of its own. */
export function askSource(
  menu: AlertSelected | null,
  title: string,
  fromCamera: () => void,
  fromGallery: () => void,
): void {
  if (galleryOffersCamera) fromGallery();
  else menu?.show(title, ['拍摄', '从相册选择'], '', (index) => (index ? fromGallery() : fromCamera()));
}
