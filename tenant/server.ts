/** The stand-in tenant: the app's protocol, pictures, uploads, outside services and the built web app on one port. */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import { gzipSync } from 'node:zlib';
import { Call, Refusal } from './call.ts';
import { Control } from './control.ts';
import { inDialect } from './dialect.ts';
import { joinBundler, sendFile } from './files.ts';
import { loadOperations } from './operations.ts';
import { outside } from './outside.ts';
import { codePicture, picture } from './pictures.ts';
import { isSigned, readMessage } from './protocol.ts';
import { sendBytes } from './ranges.ts';
import { settings } from './settings.ts';
import { page } from './site/pages.ts';
import type { State } from './state.ts';
import { AS_PICTURE, upload, uploaded, uploadToken } from './uploads.ts';

const operations = await loadOperations();
const control = new Control();

const OPEN = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*',
  'access-control-allow-methods': '*',
  'access-control-expose-headers': 'codetoken, date',
  'access-control-max-age': '86400',
};

const JSON_TYPE = 'application/json; charset=utf-8';

function send(response: ServerResponse, body: string | Buffer, type: string, headers: Record<string, string> = {}) {
  const all: Record<string, string> = { ...OPEN, 'content-type': type, ...headers };
  if (typeof body !== 'string') return sendBytes(response, body, all);
  const isLong = body.length > 1000;
  if (!isLong || !/gzip/.test(String(response.req.headers['accept-encoding']))) {
    return void response.writeHead(200, all).end(body);
  }
  response.writeHead(200, { ...all, 'content-encoding': 'gzip' }).end(gzipSync(body));
}

const sendJson = (response: ServerResponse, value: unknown) => send(response, JSON.stringify(value), JSON_TYPE);

async function bodyOf(request: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = [];
  for await (const part of request) parts.push(part as Buffer);
  return Buffer.concat(parts);
}

/** Spoils the reply when a test asked for it; true when nothing more is to be said. */
async function spoiled(operation: string, response: ServerResponse, isHeld = false): Promise<boolean> {
  const fault = control.strike(operation, isHeld);
  if (!fault) return false;
  if (fault.ms) await wait(fault.ms);
  else if (fault.kind === 'delay') await new Promise<void>((resolve) => control.waiting.push(resolve));
  if (fault.kind === 'delay') return spoiled(operation, response, true);
  if (fault.kind === 'drop') response.destroy();
  else if (fault.kind === 'garble') send(response, '<html>502 Bad Gateway', JSON_TYPE);
  else
    sendJson(response, { Success: false, Code: fault.code ?? '', Message: fault.message ?? '操作失败', Content: null });
  return true;
}

const refusal = (Message: string, Code: string) => ({ Success: false, Code, Message, Content: null });

/** One call of the tenant's API, answered in its envelope. */
async function answer(name: string, fields: Record<string, string>, signed: boolean, origin: string, state: State) {
  const operation = operations.get(name.toLowerCase());
  if (!operation) {
    control.unknown.add(name);
    console.error(`unknown operation: ${name} ${Object.keys(fields).join(',')}`);
    return refusal('系统暂不支持该操作', '4040');
  }
  if (!signed) return refusal('签名错误', '4001');
  const call = new Call(fields, state, origin);
  try {
    const Content = (await operation(call)) ?? null;
    return { Success: true, Code: '200', Message: '', Content, ...call.extra };
  } catch (error) {
    if (error instanceof Refusal) {
      return { ...refusal(error.message, error.code), Content: error.content, ...call.extra };
    }
    console.error(name, error);
    control.unknown.add(`${name}: ${error instanceof Error ? error.message : error}`);
    return refusal('系统繁忙，请稍后重试', '500');
  }
}

/** Two store queries and the reports of wallets travel unsigned; their method stands among the fields like any other. */
const UNSIGNED = /^(wxgroup\.store\.|payment\.notice$)/i;

/** Pictures that are asked for by names of their own: the site's mark and its WeChat code. */
const PICTURES: Record<string, string> = {
  'favicon.ico': '/images/site.png',
  'wx-ewm.jpg': '/images/wechat-code.png',
};

async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const method = request.method ?? 'GET';
  const origin = `http://${request.headers.host ?? '127.0.0.1'}`;
  const url = new URL(request.url ?? '/', origin);
  const path = decodeURIComponent(url.pathname);
  const lower = path.toLowerCase();
  if (method === 'OPTIONS') return void response.writeHead(204, OPEN).end();

  const image = /^\/images\/([\w-]+?)(?:_\d+X\d+)?\.png$/.exec(PICTURES[path.split('/').at(-1) ?? ''] ?? path);
  if (image) {
    const [, most] = /w_([1-9]\d{0,3})/.exec(url.searchParams.get('x-oss-process') ?? '') ?? [];
    const png = picture(image[1] ?? '', Number(most ?? Infinity));
    if (!png) return void response.writeHead(404, OPEN).end(`There is no picture ${image[1]}.`);
    return send(response, png, 'image/png', { 'cache-control': 'max-age=604800' });
  }
  const file = uploaded(path);
  if (file) return send(response, file.body, file.type, AS_PICTURE);

  const api = lower === '/route.axd' || lower === '/sso/v1';
  const known = api || lower === '/verifycode.axd' || lower === '/api' || lower === '/upload' || lower in outside;
  if (!known && !lower.startsWith('/test/')) {
    const html = page(path);
    if (html) return send(response, html, 'text/html; charset=utf-8');
    return sendFile(path, request, response);
  }

  const body = await bodyOf(request);
  const type = request.headers['content-type'] ?? '';
  if (lower === '/upload') {
    control.note(lower, {});
    if (await spoiled(lower, response)) return;
    return sendJson(response, await upload(body, type, request.headers));
  }
  const message = await readMessage(method, url.search.slice(1), type, body);
  if (lower.startsWith('/test/')) {
    const data = type.includes('json') && body.length ? JSON.parse(body.toString()) : message.fields;
    const { operation = '' } = data;
    // Under a wrong name it spoils nothing, and its journey could not fail.
    if (lower === '/test/fault' && /^\w/.test(operation) && !operations.has(operation.toLowerCase())) {
      control.unknown.add(operation);
    }
    const told = control.answer(lower, data);
    return told === undefined ? void response.writeHead(404, OPEN).end() : sendJson(response, told);
  }
  const name = api ? (message.fields.method ?? '').replace(/^ketu\./i, '') : lower;
  control.note(name, message.fields);
  const [late, ...lateOnes] = settings.late;
  if (lateOnes.includes(name)) await wait(Number(late));
  if (await spoiled(name, response)) return;
  if (api) {
    const signed = isSigned(message) || UNSIGNED.test(name);
    const { sign } = message.fields;
    const act = () => inDialect(control.state, (state) => answer(name, message.fields, signed, origin, state));
    return sendJson(response, await control.repeats.answer(signed ? sign : undefined, response, act));
  }
  if (lower === '/api') return sendJson(response, uploadToken(message.fields));
  if (lower === '/verifycode.axd') {
    const covered = message.pairs.filter((pair) => pair !== 'base64=1');
    if (!isSigned({ ...message, pairs: covered })) return sendJson(response, refusal('签名错误', '4001'));
    // The code that belongs to a token is its last four digits: nothing to keep, and tests can read it.
    const codetoken = `pic${Date.now()}`;
    return send(response, codePicture(codetoken.slice(-4)).toString('base64'), 'text/plain', { codetoken });
  }
  sendJson(response, outside[lower]?.(message.fields, control.state));
}

const server = createServer((request, response) => {
  handle(request, response).catch((error) => {
    console.error(request.method, request.url, error);
    if (!response.headersSent) response.writeHead(500, OPEN);
    response.end();
  });
});

server.on('upgrade', joinBundler);
// A busy client may send on a connection at the moment in which it would be closed.
server.keepAliveTimeout = 0;

const FIRST = 8300;
let port = settings.port ?? FIRST;
server.on('error', (error: NodeJS.ErrnoException) => {
  if (error.code === 'EADDRINUSE' && settings.port === undefined && port < FIRST + 50) {
    port += 1;
    server.listen(port, settings.host);
    return;
  }
  console.error(error.message);
  process.exit(1);
});
server.on('listening', () => {
  port = (server.address() as AddressInfo).port;
  if (process.send) process.send({ port });
  else console.log(`http://127.0.0.1:${port}`);
});
server.listen(port, settings.host);
// A tenant that a script started ends with that script.
process.on('disconnect', () => process.exit(0));
