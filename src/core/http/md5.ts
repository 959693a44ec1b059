import { md5 } from '@noble/hashes/legacy';
import { bytesToHex } from '@noble/hashes/utils';
import type { Data } from '../answer';
import { ApiConfig } from '../config/apiConfig';

/** A value as it travels: its text, percent-encoded. Half of a cut-off emoji has no code of its own. */
export function encodeValue(value: unknown): string {
  return encodeURIComponent(String(value).replace(/[\ud800-\udfff]/gu, '\ufffd'));
}

// Field names compare without letter case: "_" first, then the end of the name, digits, letters.
const rank = (name: string) => `${name.toLowerCase()}=`.replace(/[_=]/g, (c) => (c === '_' ? '\u0001' : '\u0002'));

function sortedPairs(record: Data): string[] {
  return Object.keys(record)
    .filter((name) => record[name] !== '')
    .map((name) => ({ order: rank(name), text: `${name}=${encodeValue(record[name])}` }))
    .sort((a, b) => (a.order < b.order ? -1 : a.order > b.order ? 1 : 0))
    .map((pair) => pair.text);
}

export const Md5Utils = {
  /** MD5 of a text whose characters count as single bytes, in lower-case hexadecimal digits. */
  toMd5(text: string): string {
    return bytesToHex(md5(Uint8Array.from(text, (c) => c.charCodeAt(0))));
  },

  /** The signature of a request: its non-empty fields in order, then the application's secret. */
  getSign(record: Data): string {
    return Md5Utils.toMd5(`${sortedPairs(record).join('&')}&secret=${ApiConfig.appSecret}`);
  },
};
