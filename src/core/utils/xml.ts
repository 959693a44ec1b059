/** Text that is XML already and is written as it stands. */
export class Markup {
  constructor(readonly text: string) {}
}

export type XmlValue = string | number | boolean | null | undefined | Markup | XmlFields | XmlFields[];

/** Elements in the order of their keys; a list repeats its element. */
export interface XmlFields {
  [name: string]: XmlValue;
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&apos;' };

/** No XML may hold the others, not even coded. They come along unseen in what is pasted from other programs. */
const allowed = (text: string): string => text.replace(/[^\t\n\r -\uFFFD]/g, '');

export const escapeXml = (text: string): string => allowed(text).replace(/[&<>"']/g, (sign) => entities[sign]);

/** A text as a CDATA section; `cdata(text).text` is the section itself, for fields that consist of nothing else. */
export const cdata = (text: string | number | null | undefined): Markup =>
  new Markup(`<![CDATA[${allowed(String(text ?? '')).replaceAll(']]>', ']]]]><![CDATA[>')}]]>`);

/** A number in its shortest plain decimal form: 0.1 + 0.2 is 0.3, and nothing is ever written with an exponent. */
export function plainNumber(value: number): string {
  if (!Number.isFinite(value)) return '';
  if (Number.isSafeInteger(value)) return String(value || 0);
  const text = String(Number(value.toPrecision(15)));
  if (!text.includes('e')) return text;
  return Math.abs(value) < 1
    ? value
        .toFixed(20)
        .replace(/\.?0+$/, '')
        .replace(/^-0$/, '0')
    : String(BigInt(value));
}

function content(value: XmlValue, indent: string | null): string {
  if (value === null || value === undefined) return '';
  if (value instanceof Markup) return value.text;
  if (typeof value === 'number') return plainNumber(value);
  if (typeof value !== 'object') return escapeXml(String(value));
  return elements(value as XmlFields, indent === null ? null : `${indent}  `) + (indent ?? '');
}

function elements(fields: XmlFields, indent: string | null): string {
  let text = '';
  for (const name of Object.keys(fields)) {
    const value = fields[name];
    for (const one of Array.isArray(value) ? value : [value]) {
      text += `${indent ?? ''}<${name}>${content(one, indent)}</${name}>`;
    }
  }
  return text;
}

/** Writes a run of elements; with `lines`, each on a line of its own. */
export const toXml = (fields: XmlFields, lines = false): string => elements(fields, lines ? '\n' : null);
