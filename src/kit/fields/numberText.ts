/**
 * What a field shows after a key or a paste. A sign that is no part of a number ends it, and nothing joins on behind:
 * where whole numbers count 12.5 is "12.", not 125, and -5 is no 5.
 */
export function numberText(typed: string, shown: string, digits: number): string {
  const text = typed
    // Chinese keyboards write signs of their own.
    .replace(/[０-９．－，]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')
    // A pasted "¥1,234.50" is a number too.
    .replace(/^[^\d.-]+|,(?=\d{3}(?!\d))/g, '')
    .replace(/^0+(?=\d)/, '')
    .replace(/^\./, '0.');
  const [, whole = '', decimals = '', rest = ''] = /^(\d*)(\.\d*)?(.*)/s.exec(text) ?? [];
  return whole.length > 15 || rest.length > 1 ? shown : whole + decimals.slice(0, digits + 1) + rest;
}

/** "12." is 12; an empty field holds nothing. */
export function readNumberText(text: string): number | null {
  const number = Number.parseFloat(text);
  return Number.isNaN(number) ? null : number;
}
