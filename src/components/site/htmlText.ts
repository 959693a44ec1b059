/** A piece of text with the elements that it stands in, the outermost first. */
export interface HtmlRun {
  text: string;
  tags: string[];
}

const BLOCK = /^(p|div|li|ul|ol|h[1-6]|tr|table|blockquote)$/;
const EMPTY = /^(img|hr|input|wbr)$/;
const UNSEEN = /<(script|style)\b[\s\S]*?<\/\1\s*>|<!--[\s\S]*?-->/gi;
const PIECE = /<(\/?)([a-z][a-z0-9]*)(?:"[^"]*"|'[^']*'|[^'">])*>|[^<]+|</gi;

/** The characters that editors write by name, each behind its name. */
const NAMED =
  'amp& lt< gt> quot" apos\' nbsp\u00a0 ensp\u2002 emsp\u2003 yen¥ euro€ pound£ cent¢ hellip… mdash— ndash– ldquo“ rdquo” ' +
  'lsquo‘ rsquo’ laquo« raquo» middot· bull• times× divide÷ plusmn± minus− ne≠ le≤ ge≥ asymp≈ infin∞ deg° permil‰ prime′ ' +
  'Prime″ frac12½ frac14¼ frac34¾ sup2² sup3³ micro\u00b5 copy© reg® trade™ sect§ larr← rarr→ uarr↑ darr↓';
const named = new Map(NAMED.split(' ').map((entry) => [entry.slice(0, -1), entry.slice(-1)]));

const plain = (text: string): string =>
  text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|([a-z]+\d*));/gi, (whole, decimal, hex, name) => {
    if (name) return named.get(name) ?? named.get(name.toLowerCase()) ?? whole;
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    return code <= 0x10ffff ? String.fromCodePoint(code) : whole;
  });

/** Reads a fragment of HTML as paragraphs of text. What is no element stays text, as in "3 < 5". */
export function readHtml(html: string): HtmlRun[][] {
  const blocks: HtmlRun[][] = [[]];
  let tags: string[] = [];
  for (const [piece, slash, name] of html.replace(UNSEEN, '').matchAll(PIECE)) {
    const tag = name?.toLowerCase();
    if (!tag) blocks.at(-1)?.push({ text: plain(piece.replace(/[ \t\r]+/g, ' ')), tags });
    else if (tag === 'br') blocks.at(-1)?.push({ text: '\n', tags });
    else if (slash) tags = tags.slice(0, tags.includes(tag) ? tags.lastIndexOf(tag) : undefined);
    else if (!EMPTY.test(tag)) tags = [...tags, tag];
    if (tag && BLOCK.test(tag)) blocks.push([]);
  }
  return blocks.flatMap((runs) => {
    const [first, last] = [0, -1].map((place) => runs.at(place));
    if (first) first.text = first.text.trimStart();
    if (last) last.text = last.text.trimEnd();
    return runs.some(({ text }) => text.trim()) ? [runs] : [];
  });
}

/** What a fragment of HTML says, without its markup. */
export const plainText = (html: string): string =>
  readHtml(html)
    .map((runs) => runs.map(({ text }) => text).join(''))
    .join('\n');
