import type { Data } from '../answer';
import { getNowTime } from '../utils/dates';

const SECRET = /pass|pwd|token|secret|code|modifycontent/i;
/** The same inside a text that holds a record of its own, as JSON, XML or a query. */
const HOLDS_SECRET = /(pass|pwd|token|secret)\w*["']?\s*[:=>]/i;

/** The bare text that a reply consists of may itself be a token. */
const isSecret = (name: string, value: unknown) =>
  (name !== 'Code' && SECRET.test(name)) || (name === 'Content' && typeof value === 'string');

/** A copy for the developer's console without passwords, codes, tokens and secrets, however deep they lie. */
export function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (typeof value === 'string' && HOLDS_SECRET.test(value)) return '…';
  if (!value || typeof value !== 'object') return value;
  const record = value as Data;
  return Object.fromEntries(
    Object.keys(record).map((name) => [name, isSecret(name, record[name]) ? '…' : withoutSecrets(record[name])]),
  );
}

/** Prints a request, and its reply when there is one; only called in debug mode. */
export function debugRequest(method: string, apiName: string, url: string, data: Data) {
  const print = (what: string, ...rest: unknown[]) =>
    console.log(`${getNowTime()} HTTP-${method}-${what}:${apiName}`, ...rest);
  print('request', url.split('?')[0], withoutSecrets(data));
  return {
    reply(text: string): void {
      try {
        print('response', withoutSecrets(JSON.parse(text)));
      } catch {
        print('response', `${text.length} characters`);
      }
    },
    failed: (error: unknown): void => print('error', String(error)),
  };
}
