import type { ServerResponse } from 'node:http';

/** Sends a file, or the part of it that is asked for: players of videos seek so. */
export function sendBytes(response: ServerResponse, body: Buffer, headers: Record<string, string>): void {
  const all = { ...headers, 'accept-ranges': 'bytes' };
  const [asked, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(response.req.headers.range ?? '') ?? [];
  if (!asked || !(from || to)) return void response.writeHead(200, all).end(body);
  const last = body.length - 1;
  const start = from ? Number(from) : Math.max(0, body.length - Number(to));
  const end = from && to ? Math.min(Number(to), last) : last;
  if (start > end) return void response.writeHead(416, { ...all, 'content-range': `bytes */${body.length}` }).end();
  response
    .writeHead(206, { ...all, 'content-range': `bytes ${start}-${end}/${body.length}` })
    .end(body.subarray(start, end + 1));
}
