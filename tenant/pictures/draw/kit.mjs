// Drawing tools: shapes, gradients, lettering as outlines. Every function returns a piece of SVG.
import { Resvg } from '@resvg/resvg-js';
import * as fontkit from 'fontkit';

// ---- definitions (gradients, clips, filters), shared when equal ----------------------------------------------------
let defs = new Map();
const define = (make) => {
  const key = make('?');
  if (!defs.has(key)) defs.set(key, defs.size.toString(36));
  return `url(#_${defs.get(key)})`;
};
const stops = (list) =>
  list.map(([at, colour, alpha = 1]) => `<stop offset="${at}" stop-color="${colour}"${alpha < 1 ? ` stop-opacity="${alpha}"` : ''}/>`).join('');

/** Gradient from left to right; stops are [offset, colour, alpha]. */
export const across = (...list) => define((id) => `<linearGradient id="${id}">${stops(list)}</linearGradient>`);
/** Gradient from top to bottom; plain colours are spread evenly. */
export const down = (...list) => {
  const full = list.map((one, i) => (typeof one === 'string' ? [i / (list.length - 1), one] : one));
  return define((id) => `<linearGradient id="${id}" x2="0" y2="1">${stops(full)}</linearGradient>`);
};
/** Gradient from a lit point at the upper left outwards. */
export const ball = (...list) => {
  const full = list.map((one, i) => (typeof one === 'string' ? [i / (list.length - 1), one] : one));
  return define((id) => `<radialGradient id="${id}" r=".7" cx=".36" cy=".3">${stops(full)}</radialGradient>`);
};
export const glow = (...list) => define((id) => `<radialGradient id="${id}">${stops(list)}</radialGradient>`);
const soft = (by) => define((id) => `<filter id="${id}" x="-10%" y="-10%" width="120%" height="120%"><feGaussianBlur stdDeviation="${by}"/></filter>`);
export const blurred = (by, inner) => `<g filter="${soft(by)}">${inner}</g>`;
/** Something that is drawn often: `const bean = stamp(...)`, then `bean(x, y, scale, turn)`. */
export const stamp = (inner) => {
  const id = define((id) => `<g id="${id}">${inner}</g>`).slice(4, -1);
  return (x, y, scale = 1, turn = 0) => `<use href="${id}" transform="translate(${x} ${y})${turn ? ` rotate(${turn})` : ''}${scale === 1 ? '' : ` scale(${scale})`}"/>`;
};
export const clip = (d, inner) => `<g clip-path="${define((id) => `<clipPath id="${id}"><path d="${d}"/></clipPath>`)}">${inner}</g>`;

// ---- shapes --------------------------------------------------------------------------------------------------------
export const path = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;
export const line = (d, colour, width, more = '') => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`;
export const rect = (x, y, w, h, fill, r = 0, more = '') => `<rect x="${x}" y="${y}" width="${w}" height="${h}"${r ? ` rx="${r}"` : ''} fill="${fill}" ${more}/>`;
export const oval = (x, y, rx, ry, fill, more = '') => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;
export const dot = (x, y, r, fill, more = '') => `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`;
export const move = (x, y, inner, scale = 1, turn = 0) =>
  `<g transform="translate(${x} ${y})${turn ? ` rotate(${turn})` : ''}${scale === 1 ? '' : ` scale(${scale})`}">${inner}</g>`;
export const repeat = (count, make) => Array.from({ length: count }, (_, i) => make(i)).join('');
/** A row of numbers between 0 and 1, the same at every run. */
export const dice = (seed = 7) => () => {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
};

/** Closed outline of a round thing from its right half: M, L, C and Q with x counted from the axis. */
export function turned(half, axis = 300) {
  const steps = [...half.matchAll(/([MLCQ])([^MLCQ]*)/g)].map(([, kind, numbers]) => {
    const flat = numbers.trim().split(/[\s,]+/).map(Number);
    return { kind, points: flat.flatMap((v, i) => (i % 2 ? [] : [[v, flat[i + 1]]])) };
  });
  const write = (list, side) => list.map(([x, y]) => `${axis + side * x},${y}`).join(' ');
  const right = steps.map(({ kind, points }) => kind + write(points, 1)).join('');
  const all = steps.flatMap(({ points }) => points);
  let left = `L${write([all.at(-1)], -1)}`;
  for (let i = steps.length - 1, end = all.length - 1; i > 0; i--) {
    const { kind, points } = steps[i];
    left += kind + write(all.slice(end - points.length, end).reverse(), -1);
    end -= points.length;
  }
  return `${right}${left}Z`;
}
/** A label round a cylinder: half width r, from y to y2, sagging in the middle as seen from a little above. */
export const band = (r, y, y2, sag = 7, axis = 300) =>
  `M${axis - r},${y}Q${axis},${y + 2 * sag} ${axis + r},${y}L${axis + r},${y2}Q${axis},${y2 + 2 * sag} ${axis - r},${y2}Z`;

// ---- light: always from the upper left ------------------------------------------------------------------------------
/** Shade of a round body: dark to both edges, one stripe of light at the left, a little light back at the right. */
export const round = (d, dark = 1, gloss = 0.5) =>
  path(d, across([0, '#000', 0.3 * dark], [0.07, '#000', 0.12 * dark], [0.2, '#000', 0], [0.52, '#000', 0], [0.8, '#000', 0.17 * dark], [0.94, '#000', 0.36 * dark], [1, '#000', 0.24 * dark])) +
  path(d, across([0.1, '#fff', 0], [0.19, '#fff', gloss * 0.55], [0.235, '#fff', gloss], [0.28, '#fff', gloss * 0.5], [0.4, '#fff', 0], [0.93, '#fff', 0], [0.97, '#fff', gloss * 0.3], [1, '#fff', 0]));
/** The shadow under a thing of width w that stands at y; deep: half the depth of a round foot seen from above. */
export const ground = (x, y, w, dark = 1, deep = 0) =>
  oval(x + 12, y, w / 2 + 46, 24 + deep, glow([0, '#1b2430', 0.34 * dark], [0.45, '#1b2430', 0.2 * dark], [1, '#1b2430', 0])) +
  oval(x + 3, y - 1, w * 0.54, 11 + deep, glow([0, '#10161f', 0.75 * dark], [0.75, '#10161f', 0.5 * dark], [1, '#10161f', 0]));
export const metal = (light = '#fff', mid = '#C4CCD3', dark = '#7F8A95') =>
  across([0, dark], [0.18, light], [0.35, mid], [0.6, mid], [0.86, dark], [1, mid]);

// ---- lettering -----------------------------------------------------------------------------------------------------
// Noto Sans and Serif CJK (Debian: fonts-noto-cjk, fonts-noto-cjk-extra); needed for drawing only.
const FOLDER = process.env.FONTS ?? '/usr/share/fonts/opentype/noto';
const fonts = {};
const face = (name) => (fonts[name] ??= fontkit.openSync(`${FOLDER}/Noto${name.replace('-', 'CJK-')}.ttc`, `Noto${name.replace('-', 'CJKsc-')}`));

const short = (v) => String(Math.round(v * 10) / 10).replace(/^(-?)0\./, '$1.');
const join = (numbers) => numbers.map(short).reduce((all, one) => all + (all && !/^-/.test(one) && !(/\./.test(all.split(/[ -]/).at(-1)) && one[0] === '.') ? ' ' : '') + one, '');

/** Width of a line of text. */
export const measure = (text, size, { serif, weight = 'Black', gap = 0 } = {}) => {
  const font = face(`${serif ? 'Serif' : 'Sans'}-${weight}`);
  return [...text].reduce((sum, one) => sum + (font.glyphForCodePoint(one.codePointAt(0)).advanceWidth / font.unitsPerEm) * size + gap, -gap);
};

/**
 * A line of text as one outline, x its middle, y its baseline. `fit`: largest width; `halo`: [colour, width] of a rim;
 * `bend` and `axis`: half width and middle of the cylinder on which it is printed, `sag`: see `band`; `side`: 'start' sets it from x on.
 */
export function text(string, x, y, size, fill, o = {}) {
  const font = face(`${o.serif ? 'Serif' : 'Sans'}-${o.weight ?? 'Black'}`);
  let gap = o.gap ?? 0;
  let width = measure(string, size, { ...o, gap });
  if (o.fit && width > o.fit) {
    size *= o.fit / width;
    gap *= o.fit / width;
    width = o.fit;
  }
  const scale = size / font.unitsPerEm;
  const axis = o.axis ?? 300;
  const place = ([px, py]) => {
    if (!o.bend) return [px, py];
    const angle = (px - axis) / o.bend;
    return [axis + o.bend * Math.sin(angle), py - (o.sag ?? 7) * 2 * (1 - Math.cos(angle))];
  };
  let pen = o.side === 'start' ? x : x - width / 2;
  let d = '';
  for (const one of string) {
    const glyph = font.glyphForCodePoint(one.codePointAt(0));
    if (!glyph.id) throw new Error(`no glyph for ${one}`);
    let at = [0, 0];
    for (const { command, args } of glyph.path.commands) {
      if (command === 'closePath') {
        d += 'z';
        continue;
      }
      const points = args.flatMap((v, i) => (i % 2 ? [] : [place([pen + v * scale, y - args[i + 1] * scale])]));
      const from = at;
      const snap = ([a, b]) => [Math.round(a * 10) / 10, Math.round(b * 10) / 10];
      const numbers = points.map(snap).flatMap(([a, b]) => [a - from[0], b - from[1]]);
      at = snap(points.at(-1));
      if (command === 'moveTo') d += `M${join(at)}`;
      else if (command === 'lineTo') d += `l${join(numbers)}`;
      else d += `${command === 'bezierCurveTo' ? 'c' : 'q'}${join(numbers)}`;
    }
    pen += glyph.advanceWidth * scale + gap;
  }
  const rim = o.halo ? `stroke="${o.halo[0]}" stroke-width="${o.halo[1]}" stroke-linejoin="round" paint-order="stroke"` : '';
  return path(d, fill, rim);
}

// ---- the file ------------------------------------------------------------------------------------------------------
/** Figures to one decimal, no needless space. Scales and opacities keep more. */
const tidy = (svg) =>
  svg
    .replace(/ d="([^"]*)"/g, (_, d) => ` d="${d.replace(/-?\d*\.\d{2,}/g, short).replace(/\s*([A-Za-z,])\s*/g, '$1').replace(/,-/g, '-').trim()}"`)
    .replace(/-?\d+\.\d{4,}/g, (v) => String(Math.round(v * 1000) / 1000))
    .replace(/ (x|y|cx|cy|r|rx|ry|width|height)="(-?\d+\.\d+)"/g, (_, name, v) => ` ${name}="${short(v)}"`)
    .replace(/\s+(\/?>)/g, '$1');

/** Where something really stands in a picture of 600 x 600: [left, top, right, bottom], shadows left out. */
export function bounds(draw) {
  const { pixels } = new Resvg(picture(600, 600, draw, ''), { fitTo: { mode: 'width', value: 300 } }).render();
  const box = [600, 600, 0, 0];
  for (let at = 3; at < pixels.length; at += 4) {
    if (pixels[at] < 215) continue;
    const [x, y] = [((at >> 2) % 300) * 2, Math.floor((at >> 2) / 300) * 2];
    box[0] = Math.min(box[0], x);
    box[1] = Math.min(box[1], y);
    box[2] = Math.max(box[2], x + 2);
    box[3] = Math.max(box[3], y + 2);
  }
  return box;
}

/** A whole picture: `draw` is called with fresh definitions. */
export function picture(width, height, draw, paper = '#fff') {
  defs = new Map();
  const body = draw();
  const list = [...defs].map(([key, id]) => key.replace('id="?"', `id="_${id}"`)).join('');
  return tidy(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><defs>${list}</defs>${paper && `<path fill="${paper}" d="M0 0h${width}v${height}H0z"/>`}${body}</svg>`);
}
