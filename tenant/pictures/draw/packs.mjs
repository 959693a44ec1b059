// The packs. Each stands on y = 550 round the axis x = 300, lit from the upper left, and takes the words on its label:
//   brand, title ('|' starts a line), note (small line below), net (how much), art (a motif, standing on the label's foot)
// and the look: tone [top, bottom] of the label, ink of the title, halo [colour, width] round it, serif, size, at (how far
// down the title stands, 0 to 1); strip and foot: height of the bands above and below, name: brand without a band.
import { across, ball, band, blurred, clip, dot, down, ground, line, metal, move, oval, path, rect, repeat, round, stamp, text, turned } from './kit.mjs';
import { corns } from './motifs.mjs';

/** One palette a brand: deep and main colour, gold for lines and pills, pale for grounds. */
export const BRANDS = {
  山泉记: { deep: '#154936', main: '#1F6A50', gold: '#D9B766', pale: '#EFF6EC' },
  冰川: { deep: '#0A3A73', main: '#1B62B0', gold: '#8FD0F5', pale: '#E3F2FB' },
  稻香园: { deep: '#9E1F14', main: '#B3261A', gold: '#D9A941', pale: '#FBF3DF' },
  老灶: { deep: '#8E0D0A', main: '#C9201A', gold: '#F6B21B', pale: '#FFF1D2' },
  小麦匠: { deep: '#122C5C', main: '#24508F', gold: '#D9AE55', pale: '#FFF7E3' },
  牧野: { deep: '#0F4C9C', main: '#2E86DE', gold: '#58A94B', pale: '#F6FAFD' },
  禾家: { deep: '#155F2A', main: '#2F8F43', gold: '#F6C416', pale: '#FAF6DA' },
  云柔: { deep: '#2468AA', main: '#5FAEEA', gold: '#A8D6F7', pale: '#EDF7FE' },
  洁雅坊: { deep: '#0B6A69', main: '#1FA096', gold: '#A5E6DC', pale: '#EAFBF8' },
  贝安: { deep: '#B04468', main: '#E8809F', gold: '#E3B45F', pale: '#FFF2F4' },
  海湾: { deep: '#0A4C5B', main: '#137C8E', gold: '#F0935F', pale: '#F2F7F2' },
  果然鲜: { deep: '#1E6F34', main: '#FF9420', gold: '#FFD27A', pale: '#FFF7E6' },
};

/** Paints a label: the outline d, its box [x, y, w, h]; `sag`: how far it hangs in the middle where it goes round a cylinder. */
function label(d, [x, y, w, h], o, sag = 7) {
  const curved = sag > 0;
  const b = BRANDS[o.brand];
  const axis = x + w / 2;
  const room = w * (curved ? 0.8 : 0.86);
  const set = curved ? { bend: w / 2, axis, sag } : {};
  const strip = h * (o.strip ?? 0.15);
  const foot = h * (o.foot ?? 0.1);
  const [tone = b.main, low = b.deep] = o.tone ?? [];
  const lines = o.title.split('|');
  const size = o.size ?? Math.min(room / Math.max(...lines.map((one) => one.length)), (h * 0.4) / lines.length, 92);
  const start = y + strip + (h - strip - foot) * (o.at ?? 0.3) + sag + size * 0.38 - ((lines.length - 1) * size * 1.08) / 2;
  const end = start + (lines.length - 1) * size * 1.08;
  const ink = o.ink ?? '#fff';
  const small = o.small ?? Math.max(15, Math.min(26, size * 0.38));
  const name = Math.min(strip * 0.62, w * 0.14);
  const [l, far] = [x - (o.bleed ?? 2), x + w + (o.bleed ?? 2)];
  const edge = (at) => `M${l},${at}Q${axis},${at + 2 * sag} ${far},${at}`;
  return (
    path(d, tone === low ? tone : down(tone, low)) +
    clip(
      d,
      move(axis, y + h - foot + sag, o.art ?? '', w / 240) +
        (strip ? path(`${edge(y + strip)}V${y - 9}H${l}Z`, o.band ?? b.deep) + line(edge(y + strip), b.gold, Math.max(3, h * 0.012)) : '') +
        (foot ? path(`${edge(y + h - foot)}V${y + h + 16}H${l}Z`, o.band ?? b.deep) : ''),
    ) +
    (strip ? text(o.brand, axis, y + strip / 2 + sag + name * 0.36, name, '#fff', { serif: true, gap: w * 0.025, ...set }) : '') +
    (o.name ? text(o.brand, axis, y + h * o.name + sag, Math.min(w * 0.12, 34), o.nameInk ?? ink, { serif: true, gap: w * 0.02, ...set }) : '') +
    lines.map((one, i) => text(one, axis, start + i * size * 1.08, size, ink, { serif: o.serif, halo: o.halo, fit: room, ...set })).join('') +
    (o.note ? pill(o.note, axis, end + size * 0.22 + small * 0.9, small, o.pill ?? b.gold, o.pillInk ?? b.deep, { ...set, fit: room * 0.86 }) : '') +
    (o.net && foot ? text(o.net, axis, y + h - foot / 2 + sag + Math.min(foot * 0.62, 22) * 0.36, Math.min(foot * 0.62, 22), '#fff', { weight: 'Bold', ...set }) : '')
  );
}
/** A small line in a round-ended field; no field where its colour is 'none'. */
function pill(string, x, y, size, tone, ink, o) {
  const width = Math.min(o.fit, [...string].reduce((sum, one) => sum + (one > '\u2000' ? size : size * 0.58), 0)) * (o.bend ? 0.97 : 1) + size * 1.1;
  return (tone === 'none' ? '' : rect(x - width / 2, y - size * 0.78, width, size * 1.56, tone, size * 0.78)) + text(string, x, y + size * 0.36, size, ink, { weight: 'Bold', ...o });
}

/** A ribbed screw cap of half width r. */
const cap = (r, y, y2, tone) =>
  rect(300 - r - 3, y2 - 2, 2 * r + 6, 12, across([0, '#C9C4BA'], [0.3, '#fff'], [1, '#AFA99D']), 5) + rect(300 - r, y, 2 * r, y2 - y, tone, 9) +
  line(repeat(Math.floor(r / 3.2), (i) => `M${300 - r + 5 + i * 6.4},${y + 10}V${y2 - 4}`), '#000', 1.6, 'opacity=".18"') +
  round(`M${300 - r},${y + 9}Q${300 - r},${y} ${300 - r + 9},${y}H${300 + r - 9}Q${300 + r},${y} ${300 + r},${y + 9}V${y2}H${300 - r}Z`, 1, 0.45);
const crown = (r, y, tone) => path(`M${300 - r},${y + 22}L${300 - r + 5},${y + 5}Q300,${y - 8} ${300 + r - 5},${y + 5}L${300 + r},${y + 22}${repeat(8, () => `q${-r / 8},6 ${-r / 4},0`)}Z`, tone) + round(`M${300 - r},${y + 25}L${300 - r + 5},${y + 5}Q300,${y - 8} ${300 + r - 5},${y + 5}L${300 + r},${y + 25}Z`, 0.9, 0.6);

// half: right outline from the neck down; wide: half width of the label, which goes from .. to; level: of what is in it
const BOTTLES = {
  tea: { half: 'M34,104L34,124C34,166 104,172 106,240L106,520Q106,552 76,552', wide: 106, from: 236, to: 512, level: 150, cap: [42, 44, 98] },
  large: { half: 'M38,92L38,108C38,150 118,160 120,236L120,520Q120,552 88,552', wide: 120, from: 246, to: 470, level: 140, cap: [46, 32, 86] },
  water: { half: 'M42,92L42,106C42,150 110,158 112,230L112,324Q104,338 112,352L112,516Q112,552 80,552', wide: 112, from: 226, to: 322, level: 130, cap: [46, 34, 86] },
  slim: { half: 'M32,96L32,112C32,160 88,186 90,262L90,522Q90,552 62,552', wide: 90, from: 262, to: 488, level: 150, cap: [38, 40, 90] },
  sauce: { half: 'M30,120L30,140C32,176 90,190 92,250L92,524Q92,552 66,552', wide: 92, from: 264, to: 500, level: 0, cap: [36, 46, 114] },
  beer: { half: 'M25,70L27,98C28,178 80,200 82,284L82,526Q82,552 58,552', wide: 82, from: 314, to: 492, level: 0 },
  soda: { half: 'M24,92L26,112C28,190 84,214 86,290L86,350Q78,366 86,384L86,526Q86,552 62,552', wide: 84, from: 384, to: 512, level: 150 },
  wine: { half: 'M25,44L25,180C26,222 80,228 82,282L82,530Q82,552 60,552', wide: 82, from: 290, to: 500, level: 0 },
  spirit: { half: 'M23,130L23,176C24,206 84,196 92,238C95,262 90,280 90,310L90,512Q90,552 66,552', wide: 90, from: 290, to: 470, level: 0, cap: [31, 56, 130] },
  shot: { half: 'M46,208L46,226C46,262 84,262 84,306Q84,330 70,342Q84,354 84,378L84,520Q84,552 56,552', wide: 84, from: 372, to: 508, level: 0 },
};

/** shape: see BOTTLES; fluid: colours left, middle, right; glass: of the empty part; lid: colour of the cap. */
export function bottle(o) {
  const s = BOTTLES[o.shape];
  const body = turned(s.half);
  const edge = band(s.wide, s.from, s.to);
  const fluid = across(...o.fluid.map((tone, i) => [i / 2, tone]));
  const b = BRANDS[o.brand];
  const ribs = o.ribs ?? [];
  return (
    ground(300, 551, 2 * s.wide) +
    path(body, s.level ? (o.glass ?? '#EFE8DD') : fluid) +
    clip(body, (s.level ? rect(150, s.level, 300, 420, fluid) + oval(300, s.level + 1, s.wide * 0.66, 7, o.fluid[1], 'opacity=".55"') : '') +
      (ribs.length ? line(ribs.map((y) => `M150,${y}Q300,${y + 16} 450,${y}`).join(''), '#000', 4, 'opacity=".16"') + line(ribs.map((y) => `M150,${y + 5}Q300,${y + 21} 450,${y + 5}`).join(''), '#fff', 3, 'opacity=".4"') : '')) +
    (o.inside ? clip(body, o.inside) : '') + round(body, o.dark ?? 0.8, o.gloss ?? 0.7) +
    label(edge, [300 - s.wide, s.from, 2 * s.wide, s.to - s.from], o) + round(edge, 0.9, 0.36) +
    (s.cap ? cap(...s.cap, o.lid ?? b.deep) : '') + (o.over ?? '')
  );
}
export const beerCap = (tone) => crown(31, 52, tone);
export const sodaCap = (tone) => crown(31, 76, tone);
export const foilLid = (tone) =>
  path('M246,214Q300,230 354,214L350,194Q300,180 250,194Z', tone) + oval(300, 196, 51, 11, across([0, '#BFC9D2'], [0.3, '#fff'], [1, '#A5B1BC'])) + round('M246,222L250,196H350L354,222Z', 0.7, 0.5);
/** Foil round the neck of a wine bottle. */
export const capsule = (tone, gold) => {
  const d = 'M272,38Q300,32 328,38L327,148Q300,156 273,148Z';
  return path(d, tone) + line('M273,134Q300,142 327,134M272,52Q300,60 328,52', gold, 4) + round(d, 1, 0.55);
};

/** A drinks can; r: half width, top: height of its upper edge. */
export function can(o) {
  const { r = 112, top = 72 } = o;
  const body = turned(`M${r - 18},${top}L${r},${top + 34}L${r},516L${r - 18},546Q${(r - 18) / 2},554 0,554`);
  const print = band(r, top + 34, 514, 8);
  const k = (r - 18) / 94;
  return (
    ground(300, 550, 2 * r) + path(body, metal('#F6F9FB', '#C3CCD4', '#808B96')) + label(print, [300 - r, top + 34, 2 * r, 480 - top], { strip: 0, foot: 0.08, ...o }) + round(print, 1.05, 0.6) +
    oval(300, top + 1, 94 * k, 15 * k, across([0, '#9AA5AF'], [0.3, '#fff'], [1, '#8A95A0'])) + oval(300, top + 2, 84 * k, 11 * k, across([0, '#7D8893'], [0.5, '#C4CCD3'], [1, '#E9EEF1'])) +
    oval(302, top + 2, 26 * k, 4.5 * k, '#8A95A0') + oval(297, top + 0.5, 20 * k, 3 * k, '#EDF1F4')
  );
}

/** A tin, tube or drum with a round lid. lid: 'plain' metal with a ring, 'cap' of plastic, 'deep' lid of a gift tin. */
export function tin(o) {
  const { r = 130, top = 200, lid = 'plain' } = o;
  const b = BRANDS[o.brand];
  const flat = r * 0.27;
  const sag = r * 0.13;
  const body = band(r, top, 540 - sag, sag);
  const edge = band(r, top + 14, 526 - sag, sag);
  const rim = (y, h = 9) => path(band(r + 3, y, y + h, sag), metal());
  const face = o.lidTone ?? b.main;
  const tops = {
    plain: () => rim(top - 2, 12) + oval(300, top, r + 3, flat, metal()) + oval(300, top + 2, r - 6, flat * 0.88, across([0, '#8D98A2'], [0.55, '#CDD5DB'], [1, '#EEF2F5'])) +
      oval(300, top + 3, r - 24, flat * 0.7, 'none', 'stroke="#8E99A3" stroke-width="2" stroke-opacity=".6"') + (o.ring === false ? '' : oval(300 + r * 0.3, top + flat * 0.2, r * 0.2, flat * 0.2, 'none', 'stroke="#7D8893" stroke-width="6"') + oval(299 + r * 0.3, top + flat * 0.2 - 1.5, r * 0.2, flat * 0.2, 'none', 'stroke="#F4F7F9" stroke-width="4"')),
    cap: () => {
      const side = band(r + 5, top - 16, top + 12, sag);
      return path(side, face) + round(side, 0.9, 0.5) + oval(300, top - 16, r + 5, flat, face) + oval(300, top - 16, r + 5, flat, across([0, '#fff', 0.35], [0.4, '#fff', 0.2], [1, '#000', 0.1])) + oval(300, top - 14, r - 8, flat * 0.84, face) + oval(300, top - 14, r - 8, flat * 0.84, across([0, '#000', 0.12], [0.5, '#fff', 0.08], [1, '#fff', 0.3]));
    },
    deep: () => {
      const side = band(r + 12, top - 54, top + 20, sag * 1.05);
      return path(side, down(b.main, b.deep)) + line(`M${288 - r},${top + 13}Q300,${top + 13 + 2.1 * sag} ${312 + r},${top + 13}`, b.gold, 13) + round(side, 1, 0.5) + oval(300, top - 54, r + 12, flat * 1.05, across([0, '#E9C77C'], [0.3, '#FFF0C4'], [1, '#B98D36'])) +
        oval(300, top - 57, r + 4, flat * 0.95, across([0, '#3A6DB5'], [0.35, '#5D8FD3'], [1, '#1D3F7A'])) + `<g transform="translate(300 ${top - 57}) scale(1 .27)">${dot(0, 0, r * 0.74, 'none', 'stroke="#E9C77C" stroke-width="5"')}${text(o.lidText, 0, r * 0.22, r * 0.6, '#F6DDA0', { serif: true })}</g>`;
    },
  };
  return ground(300, 541 - sag, 2 * r, 1, sag - 2) + path(body, lid === 'deep' ? b.deep : metal()) + label(lid === 'deep' ? body : edge, [300 - r, top + 14, 2 * r, 512 - top - sag], o, sag) + round(body, 1, 0.45) + (lid === 'deep' ? '' : rim(532 - sag)) + tops[lid]();
}

/** A glass jar; inside: what is seen of its content. */
export function jar(o) {
  const { r = 112, top = 190 } = o;
  const b = BRANDS[o.brand];
  const body = turned(`M${r - 20},${top}L${r - 20},${top + 18}C${r},${top + 26} ${r},${top + 40} ${r},${top + 60}L${r},520Q${r},552 ${r - 30},552`);
  const edge = band(r, top + 92, 500, 7);
  const lid = band(r - 10, top - 44, top + 4, 8);
  return (
    ground(300, 551, 2 * r) + path(body, across(...o.fluid.map((tone, i) => [i / 2, tone]))) + clip(body, o.inside ?? '') + round(body, 0.7, 0.85) + label(edge, [300 - r, top + 92, 2 * r, 408 - top], o) + round(edge, 0.9, 0.36) +
    path(lid, o.lid ?? b.gold) + line(repeat(26, (i) => `M${300 - r + 16 + i * ((2 * r - 32) / 25)},${top - 30}v${30}`), '#000', 2, 'opacity=".12"') + round(lid, 1, 0.55) + oval(300, top - 44, r - 10, 20, o.lid ?? b.gold) + oval(300, top - 44, r - 10, 20, across([0, '#fff', 0.5], [0.5, '#fff', 0.25], [1, '#000', 0.12])) + oval(300, top - 43, r - 26, 15, o.lid ?? b.gold)
  );
}

/**
 * A paper cup or bucket, half as wide as `wide` at the top and `narrow` at its foot; cover: colours of its lid,
 * seal: of the field on it; or heap: what looks out of it.
 */
export function cup(o) {
  const { top = 176, wide = 184, narrow = 148 } = o;
  const b = BRANDS[o.brand];
  const flat = wide * 0.245;
  const body = `M${300 - wide},${top}L${300 - narrow},528Q${304 - narrow},546 ${330 - narrow},550Q300,562 ${270 + narrow},550Q${296 + narrow},546 ${300 + narrow},528L${300 + wide},${top}Z`;
  const [tone, low] = o.tone ?? [b.main, b.deep];
  const cover = o.cover ?? [b.main, b.deep];
  const mid = (wide + narrow) / 2;
  const lid = oval(300, top - 14, wide + 14, flat + 4, across([0, '#CDBFA8'], [0.25, '#fff'], [1, '#BFAF94'])) + oval(300, top - 20, wide + 6, flat, down(cover[0], cover[1])) +
    `<g transform="translate(300 ${top - 20}) scale(1 .25)">${dot(0, 0, wide * 0.66, o.seal ?? b.gold)}${text(o.brand, 0, wide * 0.22, wide * 0.58, b.deep, { serif: true })}</g>` +
    path(`M${286 + wide},${top}q42,10 48,28q-18,10 -48,-8Z`, across([0, '#F3ECDD'], [1, '#CDBFA8'])) + oval(300 - wide * 0.35, top - 38, wide * 0.5, 9, '#fff', `opacity=".25" transform="rotate(-4 ${300 - wide * 0.35} ${top - 38})"`);
  return (
    ground(300, 551, 2 * narrow) + (o.heap ? oval(300, top, wide, flat, '#B9AE98') + o.heap : '') +
    label(body, [300 - mid, top + (o.heap ? 0 : flat * 0.5), 2 * mid, 550 - top - (o.heap ? 0 : flat * 0.5)], { strip: 0.17, foot: 0, bleed: 26, tone: [tone, low], ...o }, wide * 0.13) + round(body, 0.95, 0.34) + (o.heap ? '' : lid)
  );
}

/** A box seen from the front and its right side. roof: 'gable' folds it up, straw: glues one to the side. */
export function carton(o) {
  const { w = 196, h = 452, d = 72 } = o;
  const s = d * 0.3;
  const x = 300 - (w + d) / 2;
  const y = 547 - h;
  const b = BRANDS[o.brand];
  const [tone, low] = o.tone ?? [b.main, b.deep];
  const front = `M${x},${y}h${w}v${h}h${-w}Z`;
  const side = `M${x + w},${y}l${d},${-s}v${h}l${-d},${s}Z`;
  const slant = (from, to, fill) => path(`M${x + w},${y + from}l${d},${-s}v${to - from}l${-d},${s}Z`, fill);
  const strip = h * (o.strip ?? 0.15);
  const foot = h * (o.foot ?? 0.1);
  const g = h * 0.25;
  const top = o.gable
    ? path(`M${x + w},${y}l22,${-g}L${x + w + d},${y - s}Z`, o.band ?? b.deep) + path(`M${x + w},${y}l22,${-g}L${x + w + d},${y - s}Z`, '#000', 'opacity=".25"') + path(`M${x},${y}l30,${-g}h${w - 8}L${x + w},${y}Z`, down(b.gold, tone)) +
      path(`M${x + 30},${y - g}v-38h${w - 8}v38Z`, across([0, '#fff'], [1, b.gold])) + line(`M${x + 30},${y - g - 28}h${w - 8}m0,10h${8 - w}m0,10h${w - 8}`, b.deep, 1.5, 'opacity=".25"') +
      oval(x + w * 0.6, y - g * 0.42, 32, 16, b.deep) + oval(x + w * 0.6, y - g * 0.42 - 10, 32, 16, '#2FA355') + oval(x + w * 0.58, y - g * 0.42 - 12, 22, 9, '#7CD296')
    : path(`M${x},${y}l${d},${-s}h${w}l${-d},${s}Z`, o.top ?? o.band ?? b.deep) + path(`M${x},${y}l${d},${-s}h${w}l${-d},${s}Z`, across([0, '#fff', 0.42], [1, '#fff', 0.18])) + line(`M${x + 2},${y}H${x + w}l${d},${-s}`, '#fff', 2, 'stroke-opacity=".7"');
  const a = `M${x + w + d * 0.7},${y + 22}L${x + w + d * 0.32},${y + h * 0.48}`;
  return (
    ground(300 + d * 0.1, 546, w + d * 0.74) + path(side, down(tone, low)) + (strip ? slant(0, strip, o.band ?? b.deep) : '') + (foot ? slant(h - foot, h, o.band ?? b.deep) : '') + (o.side ? clip(side, move(x + w + d / 2, y + h - foot, o.side)) : '') + path(side, across([0, '#0b1d33', 0.16], [1, '#0b1d33', 0.3])) +
    (o.straw ? line(a, '#fff', 17, 'stroke-opacity=".6" stroke-linecap="round"') + line(a, '#DCE6EE', 9, 'stroke-linecap="round"') + line(a, '#fff', 3) : '') +
    label(front, [x, y, w, h], o, 0) + path(front, across([0, '#fff', 0.28], [0.3, '#fff', 0], [0.8, '#000', 0], [1, '#000', 0.1])) + top + (o.over ?? '')
  );
}

/** A filled bag, crimped above and below. w, h: its size. */
export function pouch(o) {
  const { w = 340, h = 500 } = o;
  const [l, r, t, f] = [300 - w / 2, 300 + w / 2, 548 - h, 548];
  const teeth = (from, to, y, by) => repeat(30, (i) => `L${(from + ((to - from) * (i + 1)) / 30).toFixed(1)},${i % 2 ? y : y + by}`);
  const k = w / 340;
  const d = `M${l},${t}${teeth(l, r, t, -6)}L${r},${t + 42}C${r + 28 * k},${t + h * 0.28} ${r + 30 * k},${f - h * 0.28} ${r},${f - 36}L${r},${f}${teeth(r, l, f, 6)}L${l},${f - 36}C${l - 30 * k},${f - h * 0.28} ${l - 28 * k},${t + h * 0.28} ${l},${t + 42}Z`;
  const seams = `M${l - 9},${t + 10}H${r + 9}M${l - 9},${t + 19}H${r + 9}M${l - 9},${t + 28}H${r + 9}M${l - 9},${f - 8}H${r + 9}M${l - 9},${f - 17}H${r + 9}M${l - 9},${f - 26}H${r + 9}`;
  return (
    ground(300, 548, w) + label(d, [l - 12, t + 34, w + 24, h - 62], { strip: 0.14, foot: 0, ...o }, 0) +
    clip(d, blurred(8, line(`M${l + 14},${t + 62}C${l - 8},${t + h * 0.35} ${l - 8},${f - h * 0.3} ${l + 18},${f - 46}`, '#fff', 18 * k, 'stroke-opacity=".8"') + line(`M${l + 48},${t + 56}Q${l + 68},${t + 92} ${l + 58},${t + 142}`, '#fff', 10, 'stroke-opacity=".5"') + line(`M${r + 2},${t + 56}C${r + 24},${t + h * 0.35} ${r + 20},${f - h * 0.3} ${r - 12},${f - 40}`, '#1c0d00', 26 * k, 'stroke-opacity=".36"') + line(`M${r - 58},${t + 52}Q${r - 70},${t + 84} ${r - 54},${t + 130}M${l + 58},${f - 36}Q${l + 72},${f - 60} ${l + 56},${f - 96}`, '#1c0d00', 10, 'stroke-opacity=".25"')) +
      path(`M${l - 20},${t - 8}H${r + 20}V${t + 38}H${l - 20}ZM${l - 20},${f - 34}H${r + 20}V${f + 8}H${l - 20}Z`, '#000', 'opacity=".1"') + line(seams, '#fff', 2, 'opacity=".35"'))
  );
}

/** A large sack. sewn: paper with a seam; otherwise woven with a handle. window: rice shows. */
export function sack(o) {
  const { w = 320, h = 480 } = o;
  const b = BRANDS[o.brand];
  const k = w / 320;
  const X = (v) => (300 + (v - 300) * k).toFixed(0);
  const t = 548 - h;
  const Y = (v) => (t + ((v - 84) * h) / 464).toFixed(0);
  const d = `M${X(150)},${Y(84)}C${X(180)},${Y(76)} ${X(420)},${Y(76)} ${X(450)},${Y(84)}C${X(462)},${Y(140)} ${X(474)},${Y(210)} ${X(470)},${Y(300)}C${X(474)},${Y(400)} ${X(466)},${Y(480)} ${X(452)},${Y(534)}C${X(400)},${Y(552)} ${X(200)},${Y(552)} ${X(148)},${Y(534)}C${X(134)},${Y(480)} ${X(126)},${Y(400)} ${X(130)},${Y(300)}C${X(126)},${Y(210)} ${X(138)},${Y(140)} ${X(150)},${Y(84)}Z`;
  const view = `M${X(222)},${Y(442)}Q300,${Y(426)} ${X(378)},${Y(442)}Q${X(392)},${Y(470)} ${X(378)},${Y(504)}Q300,${Y(516)} ${X(222)},${Y(504)}Q${X(208)},${Y(470)} ${X(222)},${Y(442)}Z`;
  const fold = (list, tone, width, alpha) => line(list.map((one) => one.map((v, i) => (i % 2 ? Y(v) : X(v))).reduce((all, v, i) => all + (i === 0 ? `M${v}` : i === 2 ? `C${v}` : i % 2 ? `,${v}` : ` ${v}`), '')).join(''), tone, width, `stroke-opacity="${alpha}"`);
  return (
    ground(300, 544, w) + label(d, [300 - 168 * k, t, 336 * k, h - 14], { strip: 0.13, foot: 0.06, tone: [b.pale, '#F0E3C2'], ink: b.main, serif: true, ...o }, 0) +
    (o.window ? path(view, '#F3EAD0') + clip(view, corns(300 - 94 * k, Number(Y(424)), 188 * k, 92 * k, 105)) + line(view, b.gold, 4) : '') +
    clip(d, blurred(7, fold([[146, 150, 160, 260, 146, 400, 160, 520]], '#fff', 16, 0.8) + fold([[455, 120, 440, 250, 460, 400, 440, 530]], '#4a3008', 22, 0.28) + fold([[150, 145, 200, 165, 230, 150, 260, 170], [450, 150, 410, 176, 390, 160, 360, 178], [140, 505, 190, 480, 210, 500, 240, 520], [460, 500, 410, 478, 400, 500, 360, 524]], '#4a3008', 8, 0.24))) +
    path(d, across([0, '#3a2605', 0.26], [0.1, '#3a2605', 0], [0.16, '#fff', 0.25], [0.3, '#fff', 0], [0.7, '#3a2605', 0], [1, '#3a2605', 0.3])) +
    (o.sewn
      ? path(`M${X(150)},${t + 2}L${X(154)},${t - 26}H${X(446)}L${X(450)},${t + 2}Q300,${t - 8} ${X(150)},${t + 2}Z`, across([0, '#D8C9A6'], [0.25, '#FFFBEF'], [1, '#C4B288'])) + line(`M${X(152)},${t - 12}H${X(448)}`, b.main, 3.5, 'stroke-dasharray="10 6"')
      : path(`M${X(148)},${t + 4}L${X(158)},${t - 28}Q300,${t - 38} ${X(442)},${t - 28}L${X(452)},${t + 4}Q300,${t - 8} ${X(148)},${t + 4}Z`, across([0, b.deep], [0.25, '#CF4436'], [1, b.deep])) + rect(250, t - 26, 100, 14, '#fff', 7, 'opacity=".92"') + line(`M${X(152)},${t + 2}Q300,${t - 10} ${X(448)},${t + 2}`, '#5d0d06', 3, 'stroke-opacity=".5" stroke-dasharray="9 5"'))
  );
}

/** A bottle with a pump. r: half width. */
export function pump(o) {
  const { r = 122, top = 196 } = o;
  const b = BRANDS[o.brand];
  const sharp = o.square ? 0.12 : 0.3;
  const body = turned(`M${r * 0.7},${top}C${r * (1 - sharp / 3)},${top + 8} ${r},${top + 32} ${r},${top + 66}L${r},506Q${r},552 ${r - 46},552`);
  const white = across([0, '#BCCACF'], [0.25, '#fff'], [0.6, '#DCE6E9'], [1, '#93A7AE']);
  return (
    ground(300, 551, 2 * r) +
    move(0, top - 196, path('M292,76V150H312V76Z', white) + path('M190,62Q188,44 206,42L330,38Q348,38 348,56V76Q348,84 338,84H268Q258,70 226,70L206,74Q192,76 190,62Z', down('#fff', '#E6EEF0', '#B9C8CD')) + path('M206,46L330,42Q342,43 343,52L204,56Z', '#fff') + rect(262, 140, 80, 30, white, 6) + rect(246, 164, 112, 34, white, 7)) +
    label(body, [300 - r, top, 2 * r, 552 - top], { strip: 0, foot: 0, at: 0.42, ...o }) + text(o.brand, 300, top + 66, 30, o.brandInk ?? '#fff', { serif: true, gap: 8 }) + line(`M268,${top + 82}h64`, b.gold, 2.5) + round(body, 0.9, 0.5)
  );
}

/** A canister with a handle cut into its right shoulder. big: 5 litres and more. */
export function jug(o) {
  const k = o.big ? 1.2 : 1;
  const b = BRANDS[o.brand];
  const X = (v) => (300 + (v - 300) * k).toFixed(0);
  const hole = `M${X(372)},216Q${X(400)},228 ${X(400)},262V316Q${X(400)},336 ${X(384)},336Q${X(370)},336 ${X(370)},318V262Q${X(352)},222 ${X(372)},216Z`;
  // The hole runs the other way round than the body, which leaves it open.
  const body = `M262,96V120C258,158 ${X(176)},160 ${X(172)},232V522Q${X(172)},552 ${X(204)},552H${X(396)}Q${X(428)},552 ${X(428)},522V232C${X(424)},160 342,158 338,120V96Z${hole}`;
  const edge = `M${X(180)},272Q${X(180)},260 ${X(192)},260H${X(334)}Q${X(346)},260 ${X(346)},274V340Q${X(350)},358 ${X(372)},358H${X(420)}V506Q${X(420)},518 ${X(408)},518H${X(192)}Q${X(180)},518 ${X(180)},506Z`;
  const [l, w] = [Number(X(180)), 240 * k];
  const fluid = across(...o.fluid.map((tone, i) => [i / 2, tone]));
  return (
    ground(300, 551, 256 * k) + path(body, o.glass ?? '#FFF3CF') + clip(body, (o.solid ? path(body, fluid) : rect(100, 140, 400, 420, fluid) + oval(300, 141, 76, 7, '#FFE28A')) + (o.big ? line('M100,534Q300,546 500,534M100,240Q300,252 500,240', '#000', 4, 'opacity=".12"') : '')) + round(body, 0.7, 0.75) +
    line(hole, '#000', 5, 'stroke-opacity=".3"') + label(edge, [l, 260, w, 258], { strip: 0, foot: 0, at: 0.54, ...o }, 0) +
    text(o.brand, Number(X(262)), 298, 30, o.brandInk ?? b.gold, { serif: true, gap: 6 }) + text(o.line, Number(X(262)), 336, 23, o.lineInk ?? '#fff', { weight: 'Bold', gap: 2 }) + round(edge, 0.7, 0.26) + cap(48, 34, 90, o.lid ?? b.deep)
  );
}

/** A soft pack in printed film: tissues, nappies. */
export function bale(o) {
  const { w = 360, h = 300, d = 90 } = o;
  const s = d * 0.55;
  const x = 300 - (w + d) / 2;
  const y = 546 - h;
  const b = BRANDS[o.brand];
  const [tone, low] = o.tone ?? [b.main, b.deep];
  const front = `M${x + 8},${y}H${x + w - 4}Q${x + w + 4},${y + h / 2} ${x + w - 4},${y + h}H${x + 8}Q${x - 4},${y + h / 2} ${x + 8},${y}Z`;
  const side = `M${x + w - 4},${y}L${x + w + d - 4},${y - s}Q${x + w + d + 5},${y + h / 2 - s * 0.6} ${x + w + d - 8},${y + h - s * 0.8}L${x + w - 4},${y + h}Q${x + w + 4},${y + h / 2} ${x + w - 4},${y}Z`;
  const top = `M${x + 8},${y}L${x + d + 14},${y - s}H${x + w + d - 4}L${x + w - 4},${y}Z`;
  return (
    ground(300 + d * 0.1, 546, w + d * 0.7) + path(side, down(tone, low)) + path(side, across([0, '#06264a', 0.14], [1, '#06264a', 0.34])) + path(top, tone) + path(top, '#fff', 'opacity=".38"') + (o.above ?? '') +
    label(front, [x, y, w, h], { strip: 0, foot: 0, ...o }, 0) + path(front, across([0, '#fff', 0], [0.04, '#fff', 0.35], [0.14, '#fff', 0.1], [0.4, '#fff', 0], [0.85, '#06264a', 0], [1, '#06264a', 0.2])) +
    line(`M${x + 10},${y + 1}H${x + w - 6}`, '#fff', 3, 'stroke-opacity=".65"') + line(`M${x + 10},${y + 6}l40,30M${x + 10},${y + h - 6}l34,-28`, '#fff', 4, 'stroke-opacity=".35" stroke-linecap="round"') + line(`M${x + w - 8},${y + 6}l-40,34M${x + w - 8},${y + h - 6}l-34,-30`, '#06264a', 4, 'stroke-opacity=".16" stroke-linecap="round"')
  );
}

/** A tin with four round corners. */
export function meatTin(o) {
  const [l, r, t] = [184, 416, o.top ?? 262];
  const curve = (y, k = 0) => `M${l - k},${y}Q${l - k},${y + 16} ${l + 34},${y + 17}H${r - 34}Q${r + k},${y + 16} ${r + k},${y}`;
  const body = `${curve(t)}V528Q${r},544 ${r - 34},545H${l + 34}Q${l},544 ${l},528Z`;
  const lid = (k, y) => `M${l - k},${y}Q${l - k},${y - 30} ${l + 44},${y - 32}H${r - 44}Q${r + k},${y - 30} ${r + k},${y}Q${r + k},${y + 16} ${r - 34},${y + 17}H${l + 34}Q${l - k},${y + 16} ${l - k},${y}Z`;
  const light = across([0, '#000', 0.3], [0.1, '#000', 0], [0.14, '#fff', 0.5], [0.2, '#fff', 0.1], [0.4, '#fff', 0], [0.84, '#000', 0], [0.93, '#000', 0.3], [1, '#000', 0.2]);
  return (
    ground(300, 545, 232) + path(body, metal()) + label(`${curve(t + 14)}V514Q${r},530 ${r - 34},531H${l + 34}Q${l},530 ${l},514Z`, [l, t + 26, r - l, 505 - t], o, 0) + path(body, light) +
    path(lid(4, t), metal()) + path(lid(-5, t + 1), across([0, '#8D98A2'], [0.5, '#CDD5DB'], [1, '#EEF2F5'])) + path(lid(-20, t - 1), 'none', 'stroke="#8E99A3" stroke-opacity=".5" stroke-width="2"') + oval(350, t - 6, 30, 8, 'none', 'stroke="#7D8893" stroke-width="6"') + oval(349, t - 7.5, 30, 8, 'none', 'stroke="#F4F7F9" stroke-width="4"')
  );
}

/** A flat oval tin, seen from above; the words stand on its lid. */
export function fishTin(o) {
  const b = BRANDS[o.brand];
  const side = 'M70,396V462A230,112 0 0 0 530,462V396Z';
  return (
    ground(302, 476, 452, 1, 112) + path(side, b.deep) + path('M70,440V452A230,112 0 0 0 530,452V440A230,112 0 0 1 70,440Z', b.gold) + round(side, 0.9, 0.5) + oval(300, 396, 232, 134, metal()) + oval(300, 393, 222, 126, metal('#FDFEFF', '#DDE3E8', '#A9B3BC')) +
    label('M90,392A210,117 0 0 1 510,392A210,117 0 0 1 90,392Z', [90, 275, 420, 234], { strip: 0.24, foot: 0, ...o }, 0) + path('M90,392A210,117 0 0 1 510,392A210,117 0 0 1 90,392Z', across([0, '#fff', 0.25], [0.35, '#fff', 0], [0.8, '#000', 0], [1, '#000', 0.15]))
  );
}

/** A cardboard tray full of fruit; fruit: draws one at (x, y, scale, turn). */
export function crate(o) {
  const b = BRANDS[o.brand];
  const front = 'M62,340H538L524,538Q523,546 514,546H86Q77,546 76,538Z';
  const row = (count, y, from, to, k) => repeat(count, (i) => o.fruit((from + ((to - from) * i) / (count - 1)).toFixed(0), y + (i % 2) * 8, k, ((i * 47) % 70) - 35));
  return (
    ground(300, 546, 470) + path('M92,292H508L538,342H62Z', '#8A5F2C') + row(4, 214, 196, 410, 0.9) + row(5, 262, 130, 474, 0.98) + row(6, 314, 104, 498, 1) +
    path(front, down('#E2B981', '#CE9E62')) + path('M62,340H538L537,355H63Z', '#F0CD9B') + clip(front, rect(62, 486, 480, 70, b.deep) + rect(60, 480, 480, 5, '#fff', 0, 'opacity=".85"')) +
    [118, 482].map((x) => oval(x, 420, 30, 13, '#7A5225') + oval(x, 422.5, 28, 10.5, '#5E3D18')).join('') + text(o.title, 300, 450, 76, b.deep, { fit: 290 }) + text(o.note, 300, 526, 29, '#fff', { weight: 'Bold', gap: 2 }) +
    path(front, across([0, '#fff', 0.22], [0.3, '#fff', 0], [0.7, '#000', 0], [1, '#000', 0.2])) + path('M63,355H537L536,369H64Z', '#000', 'opacity=".08"')
  );
}

/** Melons lie loose; one is cut. */
export function melon(o) {
  const whole = (x, y, r, turn) => {
    const d = `M${x - r},${y}A${r},${r * 0.96} 0 1 1 ${x + r},${y}A${r},${r * 0.96} 0 1 1 ${x - r},${y}Z`;
    const stripes = [-74, -46, -16, 16, 46, 74].map((a) => {
      const q = Math.sin((a * Math.PI) / 180) * r;
      return `M${repeat(13, (j) => { const v = -r + (r * j) / 6; const k = Math.sqrt(Math.max(0, 1 - (v / r) ** 2)); return `${j ? 'L' : ''}${((q + (j % 2 ? 6 : -6)) * k).toFixed(0)},${v.toFixed(0)}`; })}`;
    });
    return clip(d, path(d, '#63AB48') + move(x, y, line(stripes.join(''), '#14502A', r * 0.13, 'stroke-linejoin="round"'), 1, turn)) + path(d, ball([0, '#fff', 0.5], [0.2, '#fff', 0.14], [0.45, '#000', 0], [0.8, '#02210c', 0.36], [1, '#02210c', 0.66])) + move(x, y, line(`M0,${3 - r}c4,-14 -6,-20 8,-30`, '#7A8A3A', 7, 'stroke-linecap="round"'), 1, turn);
  };
  const seeds = repeat(16, (i) => { const a = i * 2.4, q = 30 + i * 4.4; return oval((Math.cos(a) * q).toFixed(0), (Math.sin(a) * q).toFixed(0), 4, 7, '#2B1210', `transform="rotate(${Math.round((a * 180) / Math.PI + 90)} ${(Math.cos(a) * q).toFixed(0)} ${(Math.sin(a) * q).toFixed(0)})"`); });
  return (
    ground(262, 546, 330) + whole(236, 344, 200, -14) + ground(404, 550, 190) + move(412, 424, dot(0, 0, 126, '#1E6A33') + dot(-3, -2, 121, '#4E9A3C') + dot(-3, -2, 115, '#EAF3C8') + dot(-3, -2, 106, ball('#FF7A6E', '#EE3B3B', '#CF1F2A')) + seeds + path('M-92,-38Q-70,-86 -22,-96', 'none', 'stroke="#fff" stroke-width="7" stroke-opacity=".35" stroke-linecap="round"')) +
    move(196, 330, oval(0, 0, 58, 44, '#fff') + oval(0, 0, 53, 39, BRANDS[o.brand].main) + text(o.brand, 0, 0, 29, '#fff', { serif: true }) + text(o.title, 0, 24, 19, '#fff', { weight: 'Bold' }), 1, -8)
  );
}

/** Rolls in clear film with a printed belt. */
export function rolls(o) {
  const b = BRANDS[o.brand];
  const paper = across([0, '#D3DEE8'], [0.25, '#fff'], [0.65, '#F0F4F8'], [1, '#BCCAD7']);
  const [x, y, w, h, d] = [84, 186, 354, 360, 78];
  const rolled = (cx, cy, rx, ry) => oval(cx, cy, rx, ry, '#F7FAFC', 'stroke="#C3D0DC" stroke-width="2"') + oval(cx, cy, rx * 0.66, ry * 0.66, 'none', 'stroke="#D7E1EA" stroke-width="1.5"') + oval(cx, cy, rx * 0.34, ry * 0.34, '#B99A70') + oval(cx + 2, cy + 1, rx * 0.26, ry * 0.26, '#7D6342');
  const front = `M${x + 6},${y}H${x + w - 6}Q${x + w + 4},${y + h / 2} ${x + w - 6},${y + h}H${x + 6}Q${x - 4},${y + h / 2} ${x + 6},${y}Z`;
  const belt = `M${x},${y + 92}H${x + w}V${y + 268}H${x}Z`;
  const side = `M${x + w - 6},${y}L${x + w + d},${y - 46}Q${x + w + d + 8},${y + h / 2 - 30} ${x + w + d},${y + h - 40}L${x + w - 6},${y + h}Q${x + w + 4},${y + h / 2} ${x + w - 6},${y}Z`;
  return (
    ground(306, 546, 410) + path(side, '#DCE6EF') + clip(side, [0, 1].map((i) => path(`M${x + w - 6 + i * 42},${y - 50}h42V560h-42Z`, paper)).join('') + path(`M${x + w - 6},${y + 92}l${d + 12},-48v176l${-d - 12},48Z`, b.main) + line(`M${x + w - 8},${y + h / 2}l90,-44`, '#9FB1C3', 3)) + path(side, '#0b2a4a', 'opacity=".16"') +
    path(`M${x + 6},${y}L${x + 84},${y - 46}H${x + w + d}L${x + w - 6},${y}Z`, '#E6EEF5') + [0, 1, 2].map((i) => rolled(x + 122 + i * 112, y - 34, 54, 11)).join('') + [0, 1, 2].map((i) => rolled(x + 72 + i * 114, y - 11, 57, 12)).join('') +
    clip(front, repeat(6, (i) => rect(x + (i % 3) * 118, y + Math.floor(i / 3) * 181, 117, 178, paper, 9)) + line(`M${x},${y + 179}H${x + w}`, '#A9BACA', 3)) + label(belt, [x, y + 92, w, 176], { strip: 0.2, foot: 0.14, ...o }, 0) +
    path(front, across([0, '#fff', 0.1], [0.05, '#fff', 0.45], [0.1, '#fff', 0], [0.85, '#06264a', 0], [1, '#06264a', 0.16])) + line(`M${x + 20},${y + 14}q60,26 120,4M${x + w - 26},${y + h - 14}q-50,-24 -110,-6`, '#fff', 4, 'stroke-opacity=".8" stroke-linecap="round"')
  );
}

/** Wet wipes: a flat pack with a lid to open. */
export function wipes(o) {
  const b = BRANDS[o.brand];
  const teeth = (x, by, from, to) => repeat(16, (i) => `L${x + (i % 2 ? 0 : by)},${from + ((to - from) * (i + 1)) / 16}`);
  const d = `M64,300H536${teeth(536, 7, 300, 540)}Q420,552 300,548Q180,552 64,540${teeth(64, -7, 540, 300)}Z`;
  return (
    ground(300, 546, 440) + label(d, [58, 296, 484, 252], { strip: 0, foot: 0, ...o, title: '', note: undefined }, 0) + clip(d, path('M50,290H86V560H50ZM514,290H550V560H514Z', '#000', 'opacity=".08"') + line('M68,290V560M76,290V560M524,290V560M532,290V560', '#fff', 2, 'opacity=".5"')) + path(d, down([0, '#fff', 0.4], [0.18, '#fff', 0], [0.8, '#000', 0], [1, '#000', 0.22])) +
    rect(322, 346, 176, 128, '#06264a', 26, 'opacity=".25"') + rect(318, 338, 176, 128, down('#FFFFFF', '#DCE7F0'), 26) + rect(330, 350, 152, 104, down('#F2F7FB', '#fff'), 18, 'stroke="#C7D5E1" stroke-width="2"') + path('M384,466h44q-4,12 -22,12t-22,-12Z', '#C7D5E1') + text(o.title, 196, 410, 48, '#fff') + pill(o.line, 196, 452, 22, '#fff', b.deep, { fit: 200 }) + text(o.brand, 406, 396, 34, b.deep, { serif: true }) + text(o.note, 406, 430, 21, b.deep, { weight: 'Bold' })
  );
}

/** Three tubes of toothpaste that stand on their caps. */
export function tubes(o) {
  const b = BRANDS[o.brand];
  const d = 'M214,84H386L352,470Q350,484 336,484H264Q250,484 248,470Z';
  const one = ground(300, 549, 96) + path('M262,484H338L332,540Q331,548 322,548H278Q269,548 268,540Z', '#fff') + round('M262,484H338L332,548H268Z', 0.9, 0.5) + label(d, [226, 96, 148, 388], { strip: 0.12, foot: 0, tone: ['#fff', '#E3F4F2'], ink: b.deep, ...o }, 0) +
    path(d, across([0, '#000', 0.24], [0.16, '#000', 0], [0.28, '#fff', 0.6], [0.4, '#fff', 0], [0.7, '#000', 0.04], [1, '#000', 0.3])) + path('M212,60H388V90H212Z', across([0, '#C9D6DA'], [0.3, '#fff'], [1, '#B5C4C9'])) + line('M214,68H386M214,75H386M214,82H386', '#8FA3A9', 1.6, 'opacity=".6"');
  const each = stamp(one);
  return each(-64, 60, 0.89) + each(130, 60, 0.89) + each(0, 0);
}

/** Four brushes behind clear plastic on a card. */
export function brushes(o) {
  const b = BRANDS[o.brand];
  const brush = (x, tone) => path(`M${x - 7},252Q${x - 9},232 ${x},230Q${x + 9},232 ${x + 7},252V330Q${x + 13},380 ${x + 11},440Q${x + 10},512 ${x},514Q${x - 10},512 ${x - 11},440Q${x - 13},380 ${x - 7},330Z`, across([0, tone], [0.3, '#fff'], [0.5, tone], [1, tone])) + rect(x - 15, 236, 30, 62, '#fff', 5, 'stroke="#C4D4D6"') + line(`M${x - 9},240V294M${x - 3},240V294M${x + 3},240V294M${x + 9},240V294`, tone, 2.4, 'opacity=".7"') + rect(x - 6, 396, 12, 70, '#fff', 6, 'opacity=".55"');
  const card = 'M150,60H450Q466,60 466,76V532Q466,548 450,548H150Q134,548 134,532V76Q134,60 150,60Z';
  return ground(300, 548, 332) + path('M236,66Q244,26 270,26H330Q356,26 364,66Z', b.deep) + rect(278, 38, 44, 13, '#fff', 6) + label(card, [134, 60, 332, 488], { strip: 0.13, foot: 0.045, at: 0.14, ...o }, 0) + rect(162, 218, 276, 306, '#F3FBFA', 24, 'stroke="#fff" stroke-width="4"') + ['#1FA096', '#F08A7A', '#4E97D6', '#8E6BC9'].map((tone, i) => brush(201 + i * 66, tone)).join('') +
    path('M162,242Q162,218 186,218H236L190,524H186Q162,524 162,500Z', '#fff', 'opacity=".35"') + path(card, across([0, '#fff', 0.14], [0.4, '#fff', 0], [1, '#000', 0.1]));
}

/** An open umbrella. */
export function umbrella(o) {
  const b = BRANDS[o.brand];
  const rib = [56, 130, 246, 374, 482, 544];
  const panel = (i) => `M300,84C${[120, 190, 262, 338, 410, 480][i]},${[92, 110, 150, 150, 110, 92][i]} ${rib[i]},${[200, 220, 240, 240, 220, 200][i]} ${rib[i]},316`;
  const back = (i) => `Q${(rib[i] + rib[i + 1]) / 2},${[296, 286, 282, 286, 296][i]} ${rib[i + 1]},316`;
  const dome = `M300,84C120,92 56,200 56,316${[0, 1, 2, 3, 4].map(back).join('')}C544,200 480,92 300,84Z`;
  const tones = [b.main, b.deep, b.main, b.deep, b.main];
  return (
    ground(316, 548, 130, 0.7) + line('M300,60V500Q300,540 334,540T368,508', '#3A4448', 11, 'stroke-linecap="round"') + line('M300,430V500Q300,540 334,540T368,508', '#5E3A1E', 19, 'stroke-linecap="round"') + line('M296,430V500Q298,534 330,536', '#A87445', 5, 'stroke-linecap="round"') + line('M297,300V428', '#C9D2D5', 3) +
    path(dome, b.main) + clip(dome, [1, 3].map((i) => path(`${panel(i)}${back(i)}${panel(i + 1).replace(/^M300,84C(\S+) (\S+) (\S+)$/, 'C$2 $1 300,84')}Z`, tones[i])).join('') + line([1, 2, 3, 4].map(panel).join(''), '#042c2c', 2.5, 'stroke-opacity=".55"')) +
    path(dome, ball([0, '#fff', 0.42], [0.35, '#fff', 0.05], [0.6, '#000', 0], [1, '#00201f', 0.45])) + line('M300,48V84', '#3A4448', 8, 'stroke-linecap="round"') + text(o.brand, 310, 236, 38, '#fff', { serif: true, gap: 5 }) + line('M272,252H348', b.gold, 3)
  );
}

/** A carrier bag before a stack of more. */
export function bag(o) {
  const b = BRANDS[o.brand];
  const d = 'M128,236L140,84Q142,66 160,66H194Q210,66 212,84L218,176Q220,216 256,216H344Q380,216 382,176L388,84Q390,66 406,66H440Q458,66 460,84L472,236L462,536Q462,548 450,548H150Q138,548 138,536Z';
  return (
    ground(306, 548, 340) + [16, 8].map((by) => move(by, -by * 0.6, path(d, down(b.gold, b.main)) + path(d, '#0b2a4a', `opacity="${by / 60}"`))).join('') + path(d, down('#D5ECFC', '#8CC8F3')) +
    clip(d, (o.art ? move(300, 548, o.art, 1.4) : '') + blurred(6, line('M158,90Q172,250 152,420M236,226Q226,300 250,380', '#fff', 14, 'stroke-opacity=".75"') + line('M444,90Q424,240 452,430M364,224Q380,300 352,360M210,120Q214,190 236,230', '#1b4f80', 12, 'stroke-opacity=".28"')) + line('M130,530H470', '#fff', 2, 'stroke-dasharray="8 5"')) +
    text(o.brand, 300, 296, 34, b.deep, { serif: true, gap: 8 }) + text(o.title, 300, 374, 58, b.deep, { fit: 280 }) + pill(o.note, 300, 416, 25, b.deep, '#fff', { fit: 240 })
  );
}

/** A clay teapot before its gift box. */
export function teapot(o) {
  const b = BRANDS[o.brand];
  const clay = ['#C98A6A', '#8C4A33', '#4C2013'];
  const box = carton({ ...o, w: 380, h: 330, d: 84, strip: 0.13, foot: 0, at: 0.2, size: 56, serif: true, ink: b.gold });
  return (
    move(14, -34, box) + ground(270, 549, 250) + line('M396,420C470,380 486,470 404,500', clay[2], 25, 'stroke-linecap="round"') + line('M396,418C468,380 482,468 406,496', clay[1], 19, 'stroke-linecap="round"') + line('M402,412C446,394 466,424 454,452', clay[0], 5, 'stroke-linecap="round" stroke-opacity=".8"') +
    path('M176,500C130,490 130,432 96,404L112,390Q146,396 166,424L200,440Z', across([0, clay[0]], [0.5, clay[1]], [1, clay[2]])) + oval(104, 397, 10, 7, '#3A160C', 'transform="rotate(-38 104 397)"') +
    path('M170,452C170,398 220,376 286,376C352,376 404,398 404,452C404,510 360,550 330,550H242C212,550 170,510 170,452Z', ball(...clay)) + path('M206,388Q286,352 366,388Q286,412 206,388Z', clay[1]) + path('M214,384Q286,340 358,384Q286,404 214,384Z', ball(...clay)) + dot(286, 348, 15, ball(...clay)) + oval(222, 436, 15, 36, '#fff', 'opacity=".22" transform="rotate(24 222 436)"') + text('清', 300, 490, 46, '#5E2A1A', { serif: true }) + line('M236,540H336', '#3A160C', 3, 'stroke-opacity=".4"')
  );
}

/** A second line of words on a label, for its art. */
export const words = (string, y, size, ink = '#fff') => text(string, 0, y, size, ink, { axis: 0, bend: 120 });

/** Loops of ribbon round the middle (x, y). */
export const bow = (x, y, tone = '#D9AE55') =>
  move(x, y, path('M-6,6L-44,62L-26,58L-18,74L8,14ZM6,6L44,62L26,58L18,74L-8,14Z', '#B98D36') + path('M0,0C-30,-50 -84,-44 -78,-6C-74,30 -30,24 0,0ZM0,0C30,-50 84,-44 78,-6C74,30 30,24 0,0Z', down('#F6DDA0', tone), 'stroke="#A67C2B" stroke-width="2"') + path('M-14,-2C-34,-26 -62,-26 -60,-6C-56,12 -32,8 -14,-2ZM14,-2C34,-26 62,-26 60,-6C56,12 32,8 14,-2Z', '#B98D36', 'opacity=".6"') + rect(-13, -15, 26, 30, tone, 8));

/** A ribbon round a carton, over its front (top edge y, height h) and lid (depth d), with a bow. */
export const ribbon = (x, y, h, d) =>
  rect(x - 12, y - 28, 24, h + 28, '#D9AE55') + path(`M${x - 12},${y - 28}l${d},${-d * 0.3}h24l${-d},${d * 0.3}Z`, '#F0CF86') + rect(x - 12, y - 28, 5, h + 28, '#fff', 0, 'opacity=".35"') + bow(x + 4, y - 32);

/** Two gold lines round the neck and one round the foot of a porcelain bottle. */
export const goldRings = () => line('M277,164Q300,171 323,164M277,174Q300,181 323,174M215,518Q300,532 385,518', '#D9AE55', 4);

/** A red lantern that hangs from (x, y); length: of its string. */
export const lantern = (x, y, length) => {
  const [at, gold] = [y + length, across([0, '#B98D36'], [0.3, '#FFE9B0'], [1, '#B98D36'])];
  const body = `M${x - 50},${at}C${x - 140},${at + 30} ${x - 140},${at + 150} ${x - 50},${at + 180}H${x + 50}C${x + 140},${at + 150} ${x + 140},${at + 30} ${x + 50},${at}Z`;
  return (
    line(`M${x},${y}V${at}`, '#C99A3F', 4) + line([-18, -6, 6, 18].map((by) => `M${x + by},${at + 196}v${90 - Math.abs(by)}`).join(''), '#D9A941', 5, 'stroke-linecap="round"') + path(body, ball('#FF7A5C', '#D93A25', '#8E1B0E')) +
    line([-78, -36, 36, 78].map((by) => `M${x + by * 0.5},${at}Q${x + by * 1.5},${at + 90} ${x + by * 0.5},${at + 180}`).join(''), '#F6C98A', 2.5, 'stroke-opacity=".6"') + rect(x - 54, at - 12, 108, 18, gold, 6) + rect(x - 54, at + 176, 108, 18, gold, 6)
  );
};
