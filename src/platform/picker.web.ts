import { shortNotice } from './back.web';
import { fileName } from './fileName';
import { blobUri } from './files.web';
import type { PickedFile, PictureOptions } from './picker';

/** The browser's own file dialog offers the camera where there is one. */
export const galleryOffersCamera = true;

const LONGEST_SIDE = 1920;
const SMALL_ENOUGH = 100 * 1024;

/** Pictures or videos; the dialog can be told to offer all files. */
export function chooseFiles(accept: 'image/*' | 'video/*', multiple = false, capture = ''): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = multiple;
    if (capture) input.setAttribute('capture', capture);
    input.style.display = 'none';
    const end = () => {
      input.remove();
      const files = Array.from(input.files ?? []);
      // What the browser does not know has no type.
      const wanted = files.filter(({ type }) => !type || type.startsWith(accept.slice(0, -1)));
      if (wanted.length < files.length) shortNotice(accept === 'image/*' ? '只能选择图片' : '只能选择视频');
      resolve(wanted);
    };
    input.addEventListener('change', end);
    input.addEventListener('cancel', end);
    document.body.append(input);
    input.click();
  });
}

const asDataUrl = (blob: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });

/** Crops to the middle 3:4 and compresses; a picture that the browser cannot draw stays as it is. */
async function prepare(file: File, options: PictureOptions, quality: number): Promise<Blob> {
  if (!options.crop && (!options.compress || file.size <= SMALL_ENOUGH)) return file;
  try {
    const bitmap = await createImageBitmap(file);
    const width = options.crop ? Math.min(bitmap.width, (bitmap.height * 3) / 4) : bitmap.width;
    const height = options.crop ? Math.min(bitmap.height, (bitmap.width * 4) / 3) : bitmap.height;
    const scale = options.compress ? Math.min(1, LONGEST_SIDE / Math.max(width, height)) : 1;
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(width * scale);
    canvas.height = Math.round(height * scale);
    const pen = canvas.getContext('2d');
    if (!pen) return file;
    pen.fillStyle = '#fff';
    pen.fillRect(0, 0, canvas.width, canvas.height);
    const left = (bitmap.width - width) / 2;
    const top = (bitmap.height - height) / 2;
    pen.drawImage(bitmap, left, top, width, height, 0, 0, canvas.width, canvas.height);
    bitmap.close();
    const drawn = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
    return drawn && (options.crop || drawn.size < file.size) ? drawn : file;
  } catch {
    return file;
  }
}

async function toPicked(file: File, options: PictureOptions, quality: number): Promise<PickedFile> {
  const blob = await prepare(file, options, quality);
  const kind = blob.type.split('/')[1] || 'jpg';
  return {
    uri: blobUri(blob, fileName(kind === 'jpeg' ? 'jpg' : kind.split('+')[0])),
    size: blob.size,
    base64: options.base64 ? await asDataUrl(blob) : '',
  };
}

export function toPictures(files: File[], options: PictureOptions, quality: number): Promise<PickedFile[]> {
  if (files.length) options.onPreparing?.();
  return Promise.all(files.map((file) => toPicked(file, options, quality)));
}

export async function pickPictures(options: PictureOptions): Promise<PickedFile[]> {
  const files = await chooseFiles('image/*', (options.count ?? 1) > 1 && !options.crop);
  return toPictures(files, options, 0.6);
}

export async function pickVideo(): Promise<PickedFile[]> {
  const files = await chooseFiles('video/*');
  return files.map((file) => ({
    uri: blobUri(file, fileName(file.name.split('.').pop() || 'mp4')),
    size: file.size,
    base64: '',
  }));
}
