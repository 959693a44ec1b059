export type Text = string | null | undefined;

/** Puts the arguments into the placeholders {0}, {1} ...; one without an argument stays. */
export function format(template: Text, ...args: unknown[]): string {
  return (template ?? '').replace(/\{(\d+)\}/g, (place, i) => (args[i] === undefined ? place : String(args[i] ?? '')));
}

const character = (digits: string, radix: number): string => {
  const code = Number.parseInt(digits, radix);
  return code > 0xffff ? String.fromCodePoint(code) : String.fromCharCode(code);
};

export const deUnicode = (text: Text): string =>
  (text ?? '')
    .replace(/\\u([\da-f]{1,4})/gi, (_, code) => character(code, 16))
    .replace(/&#x([\da-f]{1,4});/gi, (_, code) => character(code, 16))
    .replace(/&#(\d{1,6});/g, (_, code) => character(code, 10));

const ENTITIES = [
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  [' ', '&nbsp;'],
  ["'", '&#39;'],
  ['"', '&quot;'],
  ['\n', '<br/>'],
];

export const encodeHtml = (text: Text): string =>
  ENTITIES.reduce((coded, [plain, entity]) => coded.replaceAll(plain, entity), text ?? '');

/**
 * Since "&amp;" goes first, a doubly escaped reference ends as its character. `isShown` as HTML, a text keeps the tags of its
 * line breaks.
 */
export const decodeHtml = (text: Text, isShown = false): string =>
  ENTITIES.slice(0, isShown ? -1 : undefined).reduce(
    (plain, [character, entity]) => plain.replaceAll(entity, character),
    text ?? '',
  );

/** Half a character or a stray "%" can't be coded: such a text stays as it is. */
export const coded =
  (code: (text: string) => string) =>
  <T>(text: T): T => {
    if (typeof text !== 'string') return text;
    try {
      return code(text) as T;
    } catch {
      return text;
    }
  };

export const urlDecodeComponent = coded(decodeURIComponent);

/** A mobile number as contacts and browsers write it: +86 138 0000 2046. iPhones put unseen marks around a copied one. */
const WRITTEN_MOBILE = /^[\u202a-\u202d]?(?:(?:\+|00)86[\s-]?)?(1[3-9]\d)[\s-]?(\d{4})[\s-]?(\d{4})\u202c?$/;

/** Without the blanks that keyboards and copies put around a name, and into a mobile number. */
export const tidied = (text: string): string => text.trim().replace(WRITTEN_MOBILE, '$1$2$3');

/** The path of an address, without scheme, host and query. */
export function getUrlRelativePath(url: string): string {
  const host = url.indexOf('//');
  const path = host < 0 ? url : url.slice(host + 2).replace(/^[^/]*/, '');
  return path.split('?')[0];
}

/** The background pictures of an HTML text; a single one counts as none. */
export function getBackgroundImages(html: Text): string[] {
  const found = [...(html ?? '').matchAll(/background-image:url\(([^)]*)/g)].map((match) => match[1]);
  if (found.length < 2) return [];
  return found.map((address) => (/https?:/.test(address) ? address : `http:${address}`));
}

export const getFileNameByPath = (path: string): string => path.slice(path.lastIndexOf('/') + 1);

/** A text as the Base64 of its UTF-8 bytes. */
export const toBase64 = (text: string): string =>
  btoa(Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''));

/** The text behind a Base64 text; empty when it holds none. */
export function fromBase64(base64: string): string {
  try {
    const bytes = Array.from(atob(base64), (byte) => `%${byte.charCodeAt(0).toString(16).padStart(2, '0')}`);
    return decodeURIComponent(bytes.join(''));
  } catch {
    return '';
  }
}
