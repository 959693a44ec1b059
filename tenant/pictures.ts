import { existsSync, readFileSync } from 'node:fs';
import { Resvg } from '@resvg/resvg-js';
import qrcode from 'qrcode-generator';

const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${body}</svg>`;

function drawCode(text: string): string {
  const code = qrcode(0, 'M');
  code.addData(text);
  code.make();
  const side = code.getModuleCount();
  const dark = Array.from({ length: side * side }, (_, at) => [at % side, Math.floor(at / side)] as const)
    .filter(([x, y]) => code.isDark(y, x))
    .map(([x, y]) => `M${x + 2} ${y + 2}h1v1h-1z`);
  return svg(side + 4, side + 4, `<path fill="#fff" d="M0 0h99v99H0z"/><path d="${dark.join('')}"/>`);
}

const render = (source: string, width: number) =>
  new Resvg(source, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render().asPng();

const files = new URL('./pictures/', import.meta.url);
const read = (name: string) => {
  const file = new URL(`${name}.svg`, files);
  return existsSync(file) ? readFileSync(file, 'utf8') : undefined;
};

/** A picture by its name; `milk-near` is the one of milk, looked at closely. */
function sourceOf(name: string): string | undefined {
  if (name === 'wechat-code') return drawCode('https://weixin.qq.com/');
  const near = 'viewBox="140 170 320 320"';
  return read(name) ?? read(name.replace(/-near$/, ''))?.replace('viewBox="0 0 600 600"', near);
}

const drawn = new Map<string, Buffer>();

/** The PNG behind `/images/<name>.png`, at most so wide; nothing when there is no such picture. */
export function picture(name: string, most: number): Buffer | undefined {
  const width = Math.min(most, name === 'start' ? 1170 : name.startsWith('banner-') ? 1053 : 720);
  const key = `${name} ${width}`;
  const known = drawn.get(key);
  if (known) return known;
  const source = sourceOf(name);
  if (!source) return undefined;
  const png = render(source, width);
  drawn.set(key, png);
  return png;
}

const STROKES: Record<string, string> = {
  0: 'M2 2h6v12H2z',
  1: 'M5 2v12',
  2: 'M2 2h6v6H2v6h6',
  3: 'M2 2h6v12H2M3 8h5',
  4: 'M2 2v6h6M8 2v12',
  5: 'M8 2H2v6h6v6H2',
  6: 'M8 2H2v12h6V8H2',
  7: 'M2 2h6L4 14',
  8: 'M2 2h6v12H2zM2 8h6',
  9: 'M8 8H2V2h6v12H2',
};

/** A picture verification code: four digits drawn as strokes, a little crooked. */
export function codePicture(digits: string): Buffer {
  const marks = [...digits].map(
    (digit, place) =>
      `<path d="${STROKES[digit]}" transform="translate(${8 + place * 17} ${5 + (place % 2) * 4}) rotate(${place % 2 ? 7 : -6})"/>`,
  );
  const lines = `<g fill="none" stroke="#2B4C8C" stroke-width="2" stroke-linejoin="round" stroke-linecap="round">${marks.join('')}</g>`;
  const noise = '<path d="M0 22C24 4 48 32 80 8" fill="none" stroke="#B9CBEB"/>';
  return render(svg(80, 30, `<rect width="80" height="30" fill="#EAF1FD"/>${lines}${noise}`), 240);
}
