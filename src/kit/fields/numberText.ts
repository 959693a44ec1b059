/** Chinese keyboards write digits and points of their own. */
export const plainDigits = (text: string): string =>
  text
    .replace(/[０-９．]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')
    .trim();

/** The text to show for what has been typed; nothing when it is no number, nor on its way to one. */
export function numberText(typed: string, digits: number): string | undefined {
  const text = plainDigits(typed)
    .replace(/^0+(?=\d)/, '')
    .replace(/^\./, '0.');
  const [whole, decimals] = text.split('.');
  const fits = /^\d*\.?\d*$/.test(text) && (decimals === undefined || (digits > 0 && decimals.length <= digits));
  return fits && whole.length < 16 ? text : undefined;
}

/** "12." is 12; an empty field holds nothing. */
export const readNumberText = (text: string): number | null => (text === '' ? null : Number(text));
