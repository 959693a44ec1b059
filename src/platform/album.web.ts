import { fileName } from './fileName';

/** A browser has no album: the file goes where its downloads go. */
export async function saveToAlbum(uri: string): Promise<void> {
  const link = document.createElement('a');
  const [address, name] = uri.split('#/');
  link.href = address;
  link.download = name ? decodeURIComponent(name) : fileName('jpg');
  link.click();
}
