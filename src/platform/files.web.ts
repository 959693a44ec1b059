import type { DownloadResult, FileStatus, Progress, UploadPart } from './files';

/** The kind of each file by its address: read from the file itself, it would come too late to open a tab, see `openFile`. */
const kinds = new Map<string, string>();

/** A blob's address says nothing of the file, so the name follows behind a "#". */
export function blobUri(blob: Blob, name: string): string {
  const uri = `${URL.createObjectURL(blob)}#/${encodeURIComponent(name)}`;
  kinds.set(uri, blob.type);
  return uri;
}

async function readBlob(uri: string): Promise<Blob> {
  const reply = await fetch(uri.split('#')[0]);
  if (!reply.ok) throw new Error('文件不存在');
  return reply.blob();
}

/** Some servers give leave to read only where it is asked for: the copy that a picture has left in the cache came without. */
export const fetchOpen = (url: string): Promise<Response> => fetch(url).catch(() => fetch(url, { cache: 'reload' }));

export async function download(url: string, name: string, progress?: Progress): Promise<DownloadResult> {
  const reply = await fetchOpen(url);
  if (!reply.ok) throw new Error(`HTTP ${reply.status}`);
  // Of a packed reply the header tells the packed length, which the bytes read here would pass.
  const total = reply.headers.get('content-encoding') ? 0 : Number(reply.headers.get('content-length'));
  const pieces: BlobPart[] = [];
  let written = 0;
  const reader = reply.body?.getReader();
  while (reader) {
    const { done, value } = await reader.read();
    if (done) break;
    pieces.push(value);
    written += value.length;
    progress?.(written, total);
  }
  // Some servers name the kind twice, the second time perhaps with its letters' code.
  const type = reply.headers.get('content-type')?.split(',').at(-1)?.trim();
  const blob = new Blob(pieces, { type });
  return { statusCode: reply.status, bytesWritten: written, uri: blobUri(blob, name) };
}

export async function upload(
  url: string,
  headers: Record<string, string>,
  parts: UploadPart[],
): Promise<{ statusCode: number; body: string }> {
  const form = new FormData();
  for (const { field, uri, name, type } of parts) {
    form.append(field, new File([await readBlob(uri)], name, { type }));
  }
  const reply = await fetch(url, { method: 'POST', headers, body: form });
  return { statusCode: reply.status, body: await reply.text() };
}

export const fileStatus = async (path: string): Promise<FileStatus> => ({
  size: (await readBlob(path)).size,
  originalFilepath: path,
});

/**
 * Other kinds may hold scripts, which would run as the app's own and see what it keeps. So may "image/svg+xml" and its like,
 * and of kinds joined by "," the last one counts.
 */
const SHOWN = /^(image\/|video\/|audio\/|application\/pdf|text\/plain)[^+,]*$/;

/**
 * Shows a file in a tab, or keeps it once more where browsers show none of its kind. Safari opens tabs during a press only,
 * so nothing is waited for.
 */
export async function openFile(uri: string): Promise<void> {
  if (SHOWN.test(kinds.get(uri) ?? '')) window.open(uri.split('#')[0]);
  else await keepFile(uri);
}

export async function keepFile(uri: string): Promise<boolean> {
  const [href, name = ''] = uri.split('#/');
  const link = Object.assign(document.createElement('a'), { href, download: decodeURIComponent(name) });
  link.click();
  return true;
}
