// Draws the app's icons for phones into src/assets/app: node scripts/appIcons.mjs. The mark is that of src/kit/Logo.tsx.
import { writeFileSync } from 'node:fs';
import { Resvg } from '@resvg/resvg-js';

const lid = 'M15 15h30a3 3 0 0 1 3 3v4H12v-4a3 3 0 0 1 3-3Z';
const body = 'M12 28h15v14l3-2.4 3 2.4V28h15v17a3 3 0 0 1-3 3H15a3 3 0 0 1-3-3Z';

/** `room`: how many units the picture is wide, of which the mark takes 36; phones cut round shapes out of wider ones. */
function draw(name, width, room, ground = '') {
  const [left, top] = [30 - room / 2, 31.5 - room / 2];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${left} ${top} ${room} ${room}">
    ${ground && `<rect x="${left}" y="${top}" width="${room}" height="${room}" fill="#D93A25" ${ground}/>`}
    <path d="${lid}${body}" fill="#fff"/></svg>`;
  const picture = new Resvg(svg, { fitTo: { mode: 'width', value: width } }).render().asPng();
  writeFileSync(new URL(`../src/assets/app/${name}.png`, import.meta.url), picture);
}

draw('icon', 1024, 60, 'rx="0"');
draw('mark', 1024, 90);
draw('notice', 96, 40);
draw('splash', 512, 60, 'rx="14"');
