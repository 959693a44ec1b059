import { existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { request as ask, type IncomingMessage, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import { extname, join, normalize } from 'node:path';
import type { Duplex } from 'node:stream';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { sendBytes } from './ranges.ts';
import { settings } from './settings.ts';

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
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.ttf': 'font/ttf',
};

const packed = new Map<string, Buffer>();

const isFile = (file: string) => existsSync(file) && statSync(file).isFile();

const PHONE = /Mobi|Android|iPhone|iPad/i;

/** What stands behind an address: `/` is the app on a phone and the page around it on a desktop, `/app` the app. */
function fileOf(path: string, agent: string): string {
  if (path === '/' && !PHONE.test(agent)) return join(own, 'host.html');
  if (path === '/clip.mp4' || path === '/report.pdf') return join(own, path);
  const wanted = normalize(path).replace(/^([/\\]|\.\.)+/, '');
  return join(settings.app, extname(wanted) ? wanted : 'index.html');
}

const bundler = /^http/.test(settings.app) ? new URL(settings.app) : null;

/** The bundler answers calls from its own address only. To it, calls from ours are such; web pages of others stay refused. */
function forwarded(request: IncomingMessage) {
  const { origin, ...headers } = request.headers;
  const isOurs = origin === `http://${headers.host}`;
  return { ...headers, host: bundler?.host, ...(origin && !isOurs && { origin }) };
}

function askBundler(request: IncomingMessage, response: ServerResponse, { hostname, port }: URL): void {
  const { method, url } = request;
  const path = url === '/app' ? '/' : url;
  const onward = ask({ hostname, port, method, path, headers: forwarded(request) }, (answer) => {
    response.writeHead(answer.statusCode ?? 502, answer.headers);
    answer.pipe(response);
  });
  onward.on('error', () => response.writeHead(503, { refresh: '1' }).end('The bundler is starting …'));
  request.pipe(onward);
}

/** The bundler's news about changed sources travel over a socket. */
export function joinBundler(request: IncomingMessage, socket: Duplex, head: Buffer): void {
  if (!bundler) return void socket.destroy();
  const onward = connect(Number(bundler.port), bundler.hostname, () => {
    const headers = Object.entries(forwarded(request)).map(([name, value]) => `${name}: ${value}\r\n`);
    onward.write(`GET ${request.url} HTTP/1.1\r\n${headers.join('')}\r\n`);
    onward.write(head);
    onward.pipe(socket).pipe(onward);
  });
  onward.on('error', () => socket.destroy());
  socket.on('error', () => onward.destroy());
}

export async function sendFile(path: string, request: IncomingMessage, response: ServerResponse): Promise<void> {
  const file = fileOf(path, String(request.headers['user-agent']));
  if (bundler && !file.startsWith(own)) return askBundler(request, response, bundler);
  if (!settings.app || !isFile(file)) {
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' });
    response.end(extname(file) === '.html' ? 'The app is not built yet: npm start builds it.' : 'Not found');
    return;
  }
  const type = TYPES[extname(file)] ?? 'application/octet-stream';
  const named = file.includes('_expo') || file.includes(join(settings.app, 'assets'));
  const headers: Record<string, string> = {
    'content-type': type,
    'access-control-allow-origin': '*',
    // The built files' names change with their content.
    'cache-control': named ? 'max-age=31536000, immutable' : 'no-cache',
  };
  let body: Buffer = await readFile(file);
  if (isFile(`${file}.br`) && /\bbr\b/.test(String(request.headers['accept-encoding']))) {
    body = await readFile(`${file}.br`);
    headers['content-encoding'] = 'br';
  } else if (/text|json|wasm|svg/.test(type) && /gzip/.test(String(request.headers['accept-encoding']))) {
    const key = `${file} ${statSync(file).mtimeMs}`;
    const small = packed.get(key) ?? gzipSync(body);
    packed.set(key, small);
    body = small;
    headers['content-encoding'] = 'gzip';
  }
  sendBytes(response, body, headers);
}
