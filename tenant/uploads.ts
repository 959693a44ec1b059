import type { IncomingHttpHeaders } from 'node:http';
import { extname } from 'node:path';
import { readForm } from './protocol.ts';

const kept = new Map<string, { body: Buffer; type: string }>();
let count = 0;

export const uploaded = (path: string) => kept.get(path);

/** What is uploaded is shown as a picture or video alone: opened as a page, it would be one of the app's own. */
const isShown = (type: string) => /^(image|video)\//.test(type);
export const AS_PICTURE = { 'x-content-type-options': 'nosniff', 'content-security-policy': 'sandbox' };

/** Keeps a picture in memory and tells the path under which it is served. */
export function keep(name: string, body: Buffer, type: string): string {
  count += 1;
  const path = `/upload/${count}${extname(name) || '.jpg'}`;
  kept.set(path, { body, type });
  return path;
}

/** The upload server answers in a form of its own. */
export function uploadToken(fields: Record<string, string>) {
  if (fields.method !== 'auth.token.generate') return { success: false, Message: '不支持的请求' };
  return { success: true, content: { token: `upload-${fields.proprietor_id}-${fields.user_id}` }, Message: '' };
}

export async function upload(body: Buffer, type: string, headers: IncomingHttpHeaders) {
  if (!String(headers.token ?? '').startsWith('upload-')) return { success: 0, name: '', path: '' };
  const files = (await readForm(body, type)).map(([, part]) => part).filter((part) => typeof part !== 'string');
  return Promise.all(
    files.map(async (file) => {
      const name = file.name.replace(/\.[^.]*$/, '');
      if (!isShown(file.type)) return { success: 0, name, path: '' };
      return { success: 1, name, path: keep(file.name, Buffer.from(await file.arrayBuffer()), file.type) };
    }),
  );
}
