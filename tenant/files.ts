import { existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';

const app = fileURLToPath(new URL('../dist/web/', import.meta.url));
const own = fileURLToPath(new URL('./web/', import.meta.url));

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
};

const packed = new Map<string, Buffer>();

const isFile = (file: string) => existsSync(file) && statSync(file).isFile();

/** A file of the built app. Addresses without an extension are the app itself; `/desktop` is the page around it. */
export async function sendFile(path: string, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const wanted = normalize(path).replace(/^([/\\]|\.\.)+/, '');
  const desktop = wanted === 'desktop' || wanted === 'desktop/';
  const file = desktop ? join(own, 'host.html') : join(app, extname(wanted) ? wanted : 'index.html');
  if (!isFile(file)) {
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' });
    response.end(extname(wanted) ? 'Not found' : 'The app is not built yet: npm start builds it.');
    return;
  }
  const type = TYPES[extname(file)] ?? 'application/octet-stream';
  const named = file.includes('_expo') || file.includes(join(app, 'assets'));
  const headers: Record<string, string> = {
    'content-type': type,
    'access-control-allow-origin': '*',
    // The built files' names change with their content.
    'cache-control': named ? 'max-age=31536000, immutable' : 'no-cache',
  };
  let body: Buffer = await readFile(file);
  if (/text|json|wasm|svg/.test(type) && /gzip/.test(String(request.headers['accept-encoding']))) {
    const key = `${file} ${statSync(file).mtimeMs}`;
    const small = packed.get(key) ?? gzipSync(body);
    packed.set(key, small);
    body = small;
    headers['content-encoding'] = 'gzip';
  }
  response.writeHead(200, headers).end(body);
}
