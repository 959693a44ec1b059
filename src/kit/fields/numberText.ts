/**
 * What a field shows after a key or a paste. A point, comma or minus out of place ends the number, and nothing joins on
 * behind: where whole numbers count 12.5 is "12.", not 125, and -5 is no 5. A comma goes once three digits stand behind
 * it, as in 1,234.50. A point pressed twice is one. Any other sign is refused.
 */
export function numberText(typed: string, shown: string, digits: number): string {
  const text = typed
    // Chinese keyboards write signs of their own.
    .replace(/[０-９．－，]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')
    .replace(/\.\.$/, '.')
    .replace(/^\s*[¥￥]?\s*|\s+$/g, '')
    .replace(/^0+(?=\d)/, '')
    .replace(/^[1-9]\d*(,\d{3})+(?!\d)/, (whole) => whole.replaceAll(',', ''))
    .replace(/^\./, '0.');
  const [, whole, group = '', decimals = '', end] = /^(\d*)(,\d{0,2})?(\.\d*)?([.,-]?)$/.exec(text) ?? [];
  return whole === undefined || whole.length > 15 ? shown : whole + group + decimals.slice(0, digits + 1) + end;
}

/** Said of a text that is none. */
export const NO_NUMBER = '请输入正确的数据';

/** "12." is 12; an empty field holds nothing, nor does 12,50, which may be meant as 12.50 or be part of 12,500. */
export function readNumberText(text: string): number | null {
  const number = text.includes(',') ? Number.NaN : Number.parseFloat(text);
  return Number.isNaN(number) ? null : number;
}
