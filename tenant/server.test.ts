import { Agent, request } from 'node:http';
import { setTimeout } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startTenant } from '../scripts/lib.mjs';
import { signature } from './protocol.ts';
import { settings } from './settings.ts';

let tenant: Awaited<ReturnType<typeof startTenant>>;
beforeAll(async () => {
  tenant = await startTenant({ TENANT_PORT: '0', TENANT_APP: 'tenant' });
});
afterAll(() => void tenant.child.kill());

function ask(
  path: string,
  { body = '', headers = {}, agent }: { body?: string; headers?: object; agent?: Agent } = {},
) {
  return new Promise<{ status: number; text: string }>((resolve, reject) => {
    const method = body ? 'POST' : 'GET';
    const options = { method, agent: agent ?? false, headers: { ...headers } };
    const asked = request(tenant.url + path, options, async (reply) => {
      let text = '';
      for await (const part of reply.setEncoding('latin1')) text += part;
      resolve({ status: reply.statusCode ?? 0, text });
    });
    asked.on('error', reject).end(body);
  });
}

/** A new address for a store; the answer is its id. */
function address(): string {
  const sent = {
    method: 'ketu.store.address.add',
    appid: settings.appId,
    timestamp: 1,
    StoreId: 103,
    Name: 'A',
    Address: 'B',
  };
  const pairs = Object.entries(sent).map(([name, value]) => `${name}=${value}`);
  return [...pairs, `sign=${signature(pairs)}`].join('&');
}

test('a request that comes again after its connection broke off is done once', async () => {
  const agent = new Agent({ keepAlive: true, maxSockets: 1 });
  const add = async () => (await ask('/route.axd', { body: address(), agent })).text;
  const first = await add();
  expect(first).toContain('"Success":true');
  const second = await add();
  expect(second, 'the same wish on a connection that stands').not.toBe(first);
  agent.destroy();
  await setTimeout(50);
  expect(await add()).toBe(second);
  agent.destroy();
});

test('a video is sent in the parts that a player asks for', async () => {
  const whole = await ask('/clip.mp4');
  const part = (range: string) => ask('/clip.mp4', { headers: { range: `bytes=${range}` } });
  expect(whole.status).toBe(200);
  expect(await part('4-11')).toEqual({ status: 206, text: whole.text.slice(4, 12) });
  expect(await part('-3')).toEqual({ status: 206, text: whole.text.slice(-3) });
  expect(await part(`${whole.text.length}-`)).toEqual({ status: 416, text: '' });
});
