import type { PickedFile, PictureOptions } from './picker';
import { chooseFiles, pickVideo, toPictures } from './picker.web';

/** A phone's browser opens its camera; a desktop browser asks for a file. */
export async function takePicture(options: PictureOptions & { front?: boolean }): Promise<PickedFile[]> {
  const files = await chooseFiles('image/*', false, options.front ? 'user' : 'environment');
  return toPictures(files, options, 0.3);
}

/** A browser hands a photo over or has none. */
export const rescuePhoto = async (): Promise<boolean> => false;

/** The browser's file dialog for videos offers the camera itself. */
export const takeVideo = pickVideo;
