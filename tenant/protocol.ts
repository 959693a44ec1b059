import { createHash } from 'node:crypto';
import { settings } from './settings.ts';

/** A request's fields, decoded, with the pair texts that its signature covers. */
export interface Message {
  fields: Record<string, string>;
  pairs: string[];
}

const encode = (value: unknown) => encodeURIComponent(String(value));

function fromPairs(text: string): Message {
  const pairs = text.split('&').filter(Boolean);
  const fields = pairs.map((pair) => {
    const at = `${pair}=`.indexOf('=');
    return [decodeURIComponent(pair.slice(0, at)), decodeURIComponent(pair.slice(at + 1).replace(/\+/g, ' '))];
  });
  return { fields: Object.fromEntries(fields), pairs };
}

const toText = (value: unknown) => (value && typeof value === 'object' ? JSON.stringify(value) : String(value));

function fromRecord(record: Record<string, unknown>): Message {
  const names = Object.keys(record);
  return {
    fields: Object.fromEntries(names.map((name) => [name, toText(record[name])])),
    pairs: names.map((name) => `${name}=${encode(record[name])}`),
  };
}

/** The parts of a multipart body. */
export async function readForm(body: Buffer, type: string): Promise<[name: string, part: string | File][]> {
  const form: unknown = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData();
  return [...(form as Iterable<[string, string | File]>)];
}

export async function readMessage(method: string, query: string, type: string, body: Buffer): Promise<Message> {
  if (method === 'GET') return fromPairs(query);
  if (type.includes('json')) return fromRecord(JSON.parse(body.toString() || '{}'));
  if (type.includes('multipart')) {
    return fromRecord(Object.fromEntries(await readForm(body, type)));
  }
  return fromPairs(body.toString());
}

/**
 * MD5 over the non-empty pairs in the order of their lower-cased texts, then the application's secret. Written apart
 * from the app's own signature on purpose: the two check each other.
 */
export function signature(pairs: string[], secret = settings.appSecret): string {
  const signed = pairs
    .filter((pair) => !pair.endsWith('=') && !pair.startsWith('sign='))
    .sort((a, b) => a.toLowerCase().localeCompare(b.toLowerCase(), 'en'));
  return createHash('md5')
    .update(`${signed.join('&')}&secret=${secret}`, 'latin1')
    .digest('hex');
}

export function isSigned({ fields, pairs }: Message): boolean {
  return fields.appid === settings.appId && fields.sign === signature(pairs);
}
