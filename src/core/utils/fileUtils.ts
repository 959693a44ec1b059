import { saveToAlbum } from '@/platform/album';
import { fileName } from '@/platform/fileName';
import { type DownloadResult, download, type FileStatus, fileStatus, upload } from '@/platform/files';
import { flags } from '../context/flags';
import { debugRequest } from '../http/debug';
import { getFileNameByPath } from './text';

/** One picture of an upload grid. */
export interface SelectImage {
  /** What the grid shows. */
  imageUri: { uri: string };
  /** A new picture's local file, or the stored path of one that the server has. */
  imageUrl: string;
  /** Key of the upload's result. */
  idKey: string;
  /** The server has it already. */
  exist: boolean;
  size?: number;
  /** The picture as a data address, when the grid was asked for it. */
  base64?: string;
}

export interface UploadReply {
  statusCode: number;
  body: string;
}

/** Gets "begin" once, then "progress" with the fraction done: 0 while the file's length is unknown. */
export type TransferProgress = (step: 'begin' | 'progress', value: number) => void;

/** The name under which a download is stored: one plain name, whatever the address holds. */
export function downloadName(url: string): string {
  let name = getFileNameByPath(url.split(/[?#]/)[0]);
  try {
    name = decodeURIComponent(name);
  } catch {}
  name = name.replace(/[/\\]/g, '_');
  return name && name !== '.' && name !== '..' ? name : `${Date.now()}`;
}

/** Moves files between the network, the app's folder and the album. */
export const FileUtils = {
  /** Loads a picture and puts it into the album; done only when it lies there. */
  downloadImage(url: string): Promise<DownloadResult> | undefined {
    if (!url) return undefined;
    return download(url, fileName('jpg')).then(async (result) => {
      await saveToAlbum(result.uri);
      return result;
    });
  },

  /** Loads a file into the app's folder; `keepFile` lets the user keep it elsewhere. */
  downloadFile(url: string, progress?: TransferProgress): Promise<DownloadResult> | undefined {
    if (!url) return undefined;
    let told = -1;
    progress?.('begin', 0);
    return download(url, downloadName(url), (written, total) => {
      const done = total > 0 ? Math.min(written / total, 1) : 0;
      if (done - told < 0.05 && (done < 1 || told === 1)) return;
      told = done;
      progress?.('progress', done);
    });
  },

  uploadFiles(url: string, headers: Record<string, string>, paths: string[]): Promise<UploadReply> | undefined {
    if (!paths.length) return undefined;
    const parts = paths.map((uri, i) => ({
      field: `file${i + 1}`,
      uri,
      name: getFileNameByPath(uri),
      type: `image/${uri.slice(uri.lastIndexOf('.') + 1)}`,
    }));
    const debug = flags.isDebugger ? debugRequest('POST', 'upload', url, {}) : undefined;
    return upload(url, headers, parts).then((reply) => {
      debug?.reply(reply.body);
      return reply;
    });
  },

  statFilePath: (path: string): Promise<FileStatus> => fileStatus(path),
};
