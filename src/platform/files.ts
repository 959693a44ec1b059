import { Directory, DownloadTask, File, Paths } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { Platform, Share } from 'react-native';

export interface DownloadResult {
  statusCode: number;
  bytesWritten: number;
  /** Where the file lies now. */
  uri: string;
}

export interface UploadPart {
  /** Name of the form field. */
  field: string;
  uri: string;
  name: string;
  type: string;
}

export interface FileStatus {
  size: number;
  /** The address that an upload can read. */
  originalFilepath: string;
}

/** Bytes so far and in all; in all is 0 or less while unknown. */
export type Progress = (written: number, total: number) => void;

/** Users and the system may clear it: what is to stay is kept elsewhere. */
export const downloads = () => new Directory(Paths.cache, 'downloads');

/** Loads a file into the app's folder, over a file of the same name; any status but 2xx is an error. */
export async function download(url: string, name: string, progress?: Progress): Promise<DownloadResult> {
  const task = new DownloadTask(url, new File(downloads(), name), {
    // In the background an iPhone would wait for a network without a word.
    sessionType: 'foreground',
    onProgress: ({ bytesWritten, totalBytes }) => progress?.(bytesWritten, totalBytes),
  });
  const file = await task.downloadAsync();
  if (!file) throw new Error('下载已中断');
  return { statusCode: 200, bytesWritten: file.size ?? 0, uri: file.uri };
}

/** One multipart POST. The older request object streams files from the disk, which fetch does not. */
export function upload(
  url: string,
  headers: Record<string, string>,
  parts: UploadPart[],
): Promise<{ statusCode: number; body: string }> {
  return new Promise((resolve, reject) => {
    const form = new FormData();
    for (const { field, uri, name, type } of parts) form.append(field, { uri, name, type } as unknown as Blob);
    const request = new XMLHttpRequest();
    request.open('POST', url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.onload = () => resolve({ statusCode: request.status, body: request.responseText });
    request.onerror = () => reject(new Error(request.responseText || '网络连接失败'));
    request.send(form);
  });
}

export async function fileStatus(path: string): Promise<FileStatus> {
  const file = new File(path);
  if (!file.exists) throw new Error('文件不存在');
  return { size: file.size ?? 0, originalFilepath: file.uri };
}

/** Lets the user say where a loaded file is kept, to find it again there; false when the user thinks better of it. */
export async function keepFile(uri: string): Promise<boolean> {
  if (Platform.OS === 'ios') return (await Share.share({ url: uri })).action !== Share.dismissedAction;
  const loaded = new File(uri);
  // From Android 11 on nobody may choose the whole folder of downloads, but a place in it.
  const { data: place } = await startActivityAsync('android.intent.action.CREATE_DOCUMENT', {
    type: loaded.type || 'application/octet-stream',
    category: 'android.intent.category.OPENABLE',
    extra: { 'android.intent.extra.TITLE': loaded.name },
  });
  if (place) new File(place).write(await loaded.bytes());
  return !!place;
}

const MAY_READ = 1;

/** Shows a file in the app that the phone has for its kind; an iPhone also offers to keep it elsewhere. */
export async function openFile(uri: string): Promise<void> {
  if (Platform.OS === 'ios') await Share.share({ url: uri });
  else await startActivityAsync('android.intent.action.VIEW', { data: new File(uri).contentUri, flags: MAY_READ });
}
