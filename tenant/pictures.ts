import { createRequire } from 'node:module';
import { Resvg } from '@resvg/resvg-js';

interface IconSet {
  icons: Record<string, { body: string }>;
}

let set: IconSet | undefined;
const icon = (name: string) => {
  set ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji/icons.json') as IconSet;
  return set.icons[name]?.body ?? set.icons.package?.body ?? '';
};

const GROUNDS = ['#F6F8FB', '#FFF4EC', '#EFF7F1', '#F3F1FB', '#FDF1F3'];

/** Banners are named `banner-<icon>-<ground>`; everything else is one icon on a light ground, `tea-2` on the second. */
function draw(name: string): { svg: string; width: number } {
  const banner = name.startsWith('banner-');
  const [, subject = '', tone = '0'] = /^(?:banner-)?(.*?)(?:-(\d))?$/.exec(name) ?? [];
  if (!banner) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 44 44"><rect width="44" height="44" fill="${GROUNDS[Number(tone) % GROUNDS.length]}"/><g transform="translate(6 6)">${icon(subject)}</g></svg>`;
    return { svg, width: 440 };
  }
  const [from, to] = [
    ['#FFE8D1', '#FFB9A3'],
    ['#E3F3FF', '#A9D3F5'],
    ['#E8F7E4', '#AEDDA5'],
    ['#FFF3C9', '#FFCF70'],
  ][Number(tone) % 4] as [string, string];
  const at = (x: number, y: number, scale: number) =>
    `<g transform="translate(${x} ${y}) scale(${scale})">${icon(subject)}</g>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 351 100"><defs><linearGradient id="ground"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs><rect width="351" height="100" fill="url(#ground)"/>${at(262, 18, 2)}${at(214, 46, 1.2)}</svg>`;
  return { svg, width: 1053 };
}

const drawn = new Map<string, Buffer>();

/** The PNG behind `/images/<name>.png`, drawn once. */
export function picture(name: string): Buffer {
  let png = drawn.get(name);
  if (!png) {
    const { svg, width } = draw(name);
    png = new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render().asPng();
    drawn.set(name, png);
  }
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
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 30"><rect width="80" height="30" fill="#EAF1FD"/><g fill="none" stroke="#2B4C8C" stroke-width="2" stroke-linejoin="round" stroke-linecap="round">${marks.join('')}</g><path d="M0 22C24 4 48 32 80 8" fill="none" stroke="#B9CBEB"/></svg>`;
  return new Resvg(svg, { fitTo: { mode: 'width', value: 240 }, font: { loadSystemFonts: false } }).render().asPng();
}
