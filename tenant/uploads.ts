import type { IncomingHttpHeaders } from 'node:http';
import { extname } from 'node:path';
import { readForm } from './protocol.ts';

const kept = new Map<string, { body: Buffer; type: string }>();
let count = 0;

export const uploaded = (path: string) => kept.get(path);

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
    files.map(async (file) => ({
      success: 1,
      name: file.name.replace(/\.[^.]*$/, ''),
      path: keep(file.name, Buffer.from(await file.arrayBuffer()), file.type || 'image/jpeg'),
    })),
  );
}
