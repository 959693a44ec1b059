// Contact sheets of the pictures whose names begin as asked (all without a wish), 8 x 4 on each, in the folder for
// temporary files; and a warning where one is too large, slow or not self-contained.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';

const CELL = 180;
const folder = new URL('../', import.meta.url);
const [wish = ''] = process.argv.slice(2);
const files = readdirSync(folder).filter((file) => file.endsWith('.svg') && file.startsWith(wish));
const read = (file) => readFileSync(new URL(file, folder), 'utf8');
const render = (svg, width) =>
  new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } }).render().asPng();
const isWide = (file) => /^(banner|start)/.test(file);

for (const file of files) {
  const svg = read(file);
  const width = isWide(file) ? 1053 : 440;
  const times = [0, 1, 2].map(() => {
    const start = performance.now();
    render(svg, width);
    return performance.now() - start;
  });
  const isAlone = !/<text|<image|https?:(?!\/\/www\.w3\.org\/2000\/svg")/.test(svg);
  if (svg.length > (isWide(file) ? 150_000 : 90_000) || !isAlone) console.log(`${file}: ${svg.length} bytes, or not self-contained`);
  if (Math.min(...times) > 90 && !isWide(file)) console.log(`${file}: ${Math.round(Math.min(...times))} ms`);
}

const all = files.filter((file) => !isWide(file));
for (let sheet = 0; sheet * 32 < all.length; sheet++) {
  const cells = all.slice(sheet * 32, sheet * 32 + 32).map((file, i) => {
    const png = render(read(file), CELL).toString('base64');
    const place = `x="${(i % 8) * CELL}" y="${Math.floor(i / 8) * CELL}" width="${CELL}" height="${CELL}"`;
    return `<image ${place} href="data:image/png;base64,${png}"/>`;
  });
  const height = Math.ceil(cells.length / 8) * CELL;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${8 * CELL}" height="${height}">${cells.join('')}</svg>`;
  const path = join(tmpdir(), `pictures-${sheet + 1}.png`);
  writeFileSync(path, new Resvg(svg).render().asPng());
  console.log(path);
}
