import { createRequire } from 'node:module';
import { Resvg } from '@resvg/resvg-js';
import qrcode from 'qrcode-generator';

interface IconSet {
  icons: Record<string, { body: string }>;
}

let set: IconSet | undefined;
const icon = (name: string) => {
  set ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji/icons.json') as IconSet;
  return set.icons[name]?.body ?? set.icons.package?.body ?? '';
};

const GROUNDS = ['#F6F8FB', '#FFF4EC', '#EFF7F1', '#F3F1FB', '#FDF1F3'];

/** Banners of the mall: picture, ground from and to, text colour, title, text, button. */
const BANNERS = [
  ['clinking-beer-mugs', '#FFE8D1', '#FFB9A3', '#8E1B0E', '年货节 · 整箱直降', '满500减30，满1000减80', '去凑单'],
  ['glass-of-milk', '#E3F3FF', '#A9D3F5', '#123F6B', '牛奶满件折扣', '满10箱九五折，满30箱九折', '去看看'],
  ['sheaf-of-rice', '#F1F6DC', '#C5DE9A', '#3B5210', '元宵粮油专场', '东北珍珠米 整袋直供', '去囤货'],
  ['roll-of-paper', '#FFF3C9', '#FFD27A', '#6B4300', '纸品常备', '整箱发货，次日送达', '去选购'],
];

const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${body}</svg>`;

function drawBanner(place: number): string {
  const [subject = '', from, to, ink, title, text, button] = BANNERS[(place - 1) % BANNERS.length] ?? [];
  return svg(
    351,
    100,
    `<defs><linearGradient id="ground"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
<rect width="351" height="100" fill="url(#ground)"/><g transform="translate(262 18) scale(2)">${icon(subject)}</g>
<g fill="${ink}"><text x="16" y="33" font-size="19" font-weight="bold">${title}</text><text x="16" y="53" font-size="13">${text}</text>
<rect x="16" y="64" width="58" height="23" rx="11.5"/></g><text x="45" y="80" font-size="12" fill="#fff" text-anchor="middle">${button}</text>`,
  );
}

/** The picture over the app's start, as tall as a phone. */
const drawStart = () =>
  svg(
    390,
    844,
    `<defs><linearGradient id="ground" x2="0" y2="1"><stop stop-color="#FFF0E3"/><stop offset="1" stop-color="#FFC2A8"/></linearGradient></defs>
<rect width="390" height="844" fill="url(#ground)"/><circle cx="195" cy="452" r="142" fill="#fff" opacity=".45"/>
<g transform="translate(99 356) scale(6)">${icon('wrapped-gift')}</g><g fill="#8E1B0E" text-anchor="middle">
<text x="195" y="214" font-size="46" font-weight="bold">年货节</text><text x="195" y="256" font-size="19">整箱直降，次日送达</text></g>`,
  );

/** One picture on a light ground; `soap-2` stands on the third. */
function drawIcon(name: string): string {
  const [, subject = '', tone = '0'] = /^(.*?)(?:-(\d))?$/.exec(name) ?? [];
  const ground = `<rect width="44" height="44" fill="${GROUNDS[Number(tone) % GROUNDS.length]}"/>`;
  return svg(44, 44, `${ground}<g transform="translate(6 6)">${icon(subject)}</g>`);
}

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

const render = (source: string, width: number, withText = false) =>
  new Resvg(source, {
    fitTo: { mode: 'width', value: width },
    font: { loadSystemFonts: withText, defaultFontFamily: 'Noto Sans CJK SC' },
  })
    .render()
    .asPng();

const drawn = new Map<string, Buffer>();

function draw(name: string): Buffer {
  if (name === 'start') return render(drawStart(), 1170, true);
  if (name === 'wechat-code') return render(drawCode('https://weixin.qq.com/'), 440);
  const banner = /^banner-(\d)$/.exec(name);
  return banner ? render(drawBanner(Number(banner[1])), 1053, true) : render(drawIcon(name), 440);
}

/**
 * The PNG behind `/images/<name>.png`, drawn once; `banner-1` to `banner-4` are the mall's banners, `start` covers the
 * app's start, `wechat-code` is the QR code of the site's WeChat account.
 */
function picture(name: string): Buffer {
  const png = drawn.get(name) ?? draw(name);
  drawn.set(name, png);
  return png;
}

/** The same picture, at most so wide. It is made from the large one: the renderer fails on some icons at small sizes. */
export function smallPicture(name: string, most: number): Buffer {
  const large = picture(name);
  const [width, height] = [large.readUInt32BE(16), large.readUInt32BE(20)];
  if (most >= width) return large;
  const key = `${name} ${most}`;
  const image = `<image width="${width}" height="${height}" href="data:image/png;base64,${large.toString('base64')}"/>`;
  const png = drawn.get(key) ?? render(svg(width, height, image), most);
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
