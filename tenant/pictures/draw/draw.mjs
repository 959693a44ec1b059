// Draws the pictures of the demo shop into the folder above: node tenant/pictures/draw/draw.mjs [file ...]
// It needs the Noto CJK fonts (Debian: fonts-noto-cjk, fonts-noto-cjk-extra), of another folder with FONTS=...
// A new product is a new line in products.mjs. Packs (bottle, can, pouch …) and what they take: packs.mjs; motifs for
// their labels: motifs.mjs; shops, people and papers: scenes.mjs; shapes, light and lettering: kit.mjs.
// Then look at it: node tenant/pictures/draw/sheet.mjs
import { writeFileSync } from 'node:fs';
import { across, bounds, dot, down, glow, move, oval, path, picture, rect, text } from './kit.mjs';
import * as p from './packs.mjs';
import { PRODUCTS, SORTS } from './products.mjs';
import * as scenes from './scenes.mjs';

const OUT = new URL('../', import.meta.url);

/** The pack of a product, or with other words and colours on it. */
const pack = (file, o = {}) => {
  const [, , brand, draw] = PRODUCTS.find((row) => row[1] === file);
  return draw({ brand, ...o });
};

/** The same, standing at (x, y). */
const put = (file, x, y, scale) => move(x - 300 * scale, y - 550 * scale, pack(file), scale);

/** Pictures of the categories, made to be seen in a circle: [product, x, y, scale], from the back to the front. */
const GROUPS = {
  drinks: [['orange-juice', 212, 466, 0.74], ['oolong-tea', 400, 466, 0.72], ['cola', 306, 510, 0.6]],
  'rice-and-oil': [['rapeseed-oil', 404, 468, 0.74], ['pearl-rice', 238, 496, 0.74]],
  snacks: [['potato-chips', 414, 462, 0.74], ['soda-crackers', 214, 476, 0.76], ['cashews', 330, 512, 0.56]],
  dairy: [['milk', 226, 478, 0.86], ['yoghurt', 382, 498, 0.84]],
  'beer-and-wine': [['red-wine', 212, 476, 0.76], ['baijiu', 402, 474, 0.72], ['lager', 308, 504, 0.68]],
  noodles: [['tomato-egg-noodles', 396, 462, 0.7], ['beef-noodles', 256, 500, 0.76]],
  household: [['laundry-liquid', 224, 476, 0.72], ['shampoo', 396, 494, 0.7]],
  paper: [['toilet-rolls', 226, 452, 0.62], ['tissues', 372, 506, 0.6]],
  baby: [['nappies', 250, 470, 0.72], ['milk-powder', 388, 500, 0.72]],
  tins: [['peach-tin', 214, 462, 0.94], ['luncheon-meat', 384, 466, 0.88], ['fish-tin', 304, 520, 0.56]],
};

/** Banners: ground from and to, ink, button, title, text, word on the button, packs. */
const BANNERS = [
  ['#FFF0E0', '#FFC3AC', '#8E1B0E', '#D93A25', '年货节·整箱直降', '满500减30，满1000减80', '去凑单', [['red-wine', 654, 264, 0.43], ['baijiu', 732, 264, 0.42], ['lager', 812, 270, 0.38], ['butter-cookies', 934, 274, 0.38]]],
  ['#EEF7FF', '#B3D8F6', '#123F6B', '#1F5FA8', '牛奶满件折扣', '满10箱九五折，满30箱九折', '去看看', [['high-calcium-milk', 734, 258, 0.46], ['milk', 838, 266, 0.5], ['yoghurt', 946, 270, 0.5]]],
  ['#F6F9E6', '#CBE0A4', '#3B5210', '#4E7A1C', '元宵粮油专场', '东北珍珠米 整袋直供', '去囤货', [['peanut-oil', 694, 260, 0.43], ['jasmine-rice', 952, 260, 0.46], ['pearl-rice', 832, 270, 0.47]]],
  ['#FFF8DF', '#FFD98F', '#6B4300', '#A35F00', '纸品常备', '整箱发货，次日送达', '去选购', [['toilet-rolls', 742, 262, 0.46], ['tissues', 920, 270, 0.48]]],
  ['#FFF3CF', '#FFC27A', '#7A2A00', '#B4450B', '天天抽好礼', '每天5次机会，整箱牛奶等你拿', '去抽奖', [['lager', 734, 264, 0.4], ['milk', 836, 268, 0.5], ['butter-cookies', 956, 274, 0.4]]],
];
const drawBanner = ([from, to, ink, button, title, words, action, packs]) =>
  path('M0 0h1053v300H0z', across([0, from], [1, to])) + oval(830, 170, 330, 200, glow([0, '#fff', 0.75], [1, '#fff', 0])) + packs.map((one) => put(...one)).join('') +
  text(title, 48, 108, 60, ink, { side: 'start', weight: 'Bold' }) + text(words, 48, 166, 36, ink, { side: 'start', weight: 'Medium' }) + rect(48, 194, 168, 66, button, 33) + text(action, 132, 239, 34, '#fff', { weight: 'Bold' });

/** The picture over the app's start. */
const START = [['pearl-rice', 318, 1796, 1], ['peanut-oil', 852, 1796, 1], ['red-wine', 492, 1790, 1.04], ['baijiu', 688, 1790, 1], ['lager', 588, 1808, 0.92], ['daily-nuts', 312, 1884, 0.62], ['mandarins', 858, 1886, 0.56], ['butter-cookies', 586, 1912, 0.6]];
const drawStart = () =>
  path('M0 0h1170v2532H0z', down('#FFF3E6', '#FFD9C2', '#FFB899')) + dot(585, 1430, 480, '#fff', 'opacity=".4"') + p.lantern(150, 0, 210) + p.lantern(1020, 0, 350) +
  path('M25,1830V1886A560,100 0 0 0 1145,1886V1830Z', across([0, '#8E1B0E'], [0.25, '#C2301D'], [1, '#7A1409'])) + oval(585, 1830, 560, 100, down('#C2301D', '#E2503A')) + oval(585, 1830, 546, 93, 'none', 'stroke="#F6C98A" stroke-width="4"') + START.map((one) => put(...one)).join('') +
  text('年货节', 585, 760, 196, '#8E1B0E', { gap: 12 }) + text('整箱直降，次日送达', 585, 872, 60, '#8E1B0E', { weight: 'Medium', gap: 2 });

/** Files that are no goods: shelves as stores show them, marks, shops, people and papers. */
const row = (y, ...packs) => packs.map(([file, x, scale]) => put(file, x, y, scale)).join('');
const SCENES = {
  'shelf-drinks': () => scenes.shelf([row(292, ['oolong-tea', 90, 0.44], ['lemon-tea', 210, 0.44], ['orange-juice', 330, 0.42], ['apple-juice', 440, 0.44], ['water', 540, 0.44]), row(562, ['cola', 80, 0.4], ['cola', 170, 0.4], ['energy-drink', 270, 0.46], ['energy-drink', 370, 0.46], ['lager', 470, 0.4], ['lager', 560, 0.4])], '#E3EEF6'),
  'shelf-snacks': () => scenes.shelf([row(292, ['potato-chips', 70, 0.42], ['potato-chips', 150, 0.42], ['soda-crackers', 280, 0.42], ['caramel-popcorn', 430, 0.42], ['cashews', 550, 0.42]), row(562, ['daily-nuts', 110, 0.42], ['fruit-drops', 280, 0.44], ['butter-cookies', 460, 0.44])]),
  'shelf-dairy': () => scenes.shelf([row(292, ['milk', 80, 0.46], ['milk', 180, 0.46], ['high-calcium-milk', 290, 0.46], ['high-calcium-milk', 390, 0.46], ['yoghurt', 510, 0.5]), row(562, ['cheese-slices', 110, 0.44], ['butter', 310, 0.44], ['yoghurt', 490, 0.5])], '#E3EEF6'),
  ...Object.fromEntries(
    [['便利店', '#1F7A4D', '#155F3B', 'cola'], ['百货超市', '#2B6BD8', '#1D4C9C', 'pearl-rice'], ['烟酒茶', '#8E1B0E', '#6B1220', 'red-wine'], ['母婴生活', '#E8809F', '#B04468', 'milk-powder'], ['小吃食堂', '#F0820F', '#B95705', 'beef-noodles'], ['生鲜果蔬', '#58A94B', '#2B6E22', 'mandarins'], ['校园小店', '#5C48A5', '#3E2F7A', 'potato-chips']].map(([sign, tone, deep, goods], i) => [
      `shop-${i + 1}`, () => scenes.shop(tone, deep, sign, [150, 225, 300].map((x) => put(goods, x, 444, 0.22)).join('')),
    ]),
  ),
  ...Object.fromEntries([[1, '#3A2110', '#D93A25', '#FDECE9'], [0, '#22262B', '#2B6BD8', '#EAF1FD'], [2, '#4A2E1A', '#1F7A4D', '#E9F5EE'], [1, '#22262B', '#8E6BC9', '#F1ECFA'], [0, '#6B6F75', '#646A73', '#F0F2F4'], [2, '#22262B', '#F0820F', '#FFF3E2']].map((one, i) => [`face-${i + 1}`, () => scenes.face(...one)])),
  ...Object.fromEntries(Object.entries({ spring: '山泉记', glacier: '冰川', paddy: '稻香园', stove: '老灶', baker: '小麦匠', meadow: '牧野', harvest: '禾家', cloud: '云柔', clean: '洁雅坊', baby: '贝安', bay: '海湾', fruit: '果然鲜' }).map(([file, brand]) => [`brand-${file}`, () => scenes.mark(brand)])),
  site: scenes.site, depot: scenes.depot, gift: scenes.gift, tag: scenes.tag, licence: scenes.licence, slip: () => scenes.slip(false), 'slip-signed': () => scenes.slip(true),
  ...Object.fromEntries(['10', '20', '50'].map((points) => [`coin-${points}`, () => scenes.coin(points)])),
  thanks: () => scenes.wish('谢谢|参与', '#F29A8A', '#FFF4F0'), again: () => scenes.wish('再来|一次', '#5FAEEA', '#EEF7FF'),
};

const only = process.argv.slice(2);
function write(file, width, height, draw) {
  if (!only.length || only.includes(file)) writeFileSync(new URL(`${file}.svg`, OUT), picture(width, height, draw));
}
/** In the middle of the frame; a little larger where there is room, so that small goods stay smaller than large ones. */
function frame(file, draw, width, height) {
  if (only.length && !only.includes(file)) return;
  const [left, top, right, bottom] = bounds(draw);
  const scale = Math.min(1.14, width / (right - left), height / (bottom - top));
  write(file, 600, 600, () => move(294 - ((left + right) / 2) * scale, 298 - ((top + bottom) / 2) * scale, draw(), scale));
}

/** How it comes into a shop: by the case, or several together. */
function together(name, file, brand) {
  const [title, ...size] = name.split(' ');
  if (!name.includes('×')) return put(file, 190, 500, 0.66) + put(file, 410, 500, 0.66) + put(file, 300, 548, 0.74);
  const look = { w: 400, h: 300, d: 120, strip: 0, foot: 0.12, name: 0.13, at: 0.4, size: 46, nameInk: '#6B4222', ink: '#4A2E14', tone: ['#E2BE8E', '#CDA36C'], top: '#E9CBA0', band: '#B98F5C' };
  return move(-12, -60, p.carton({ ...look, brand, title, net: size.join(' ') })) + put(file, 462, 556, 0.54);
}

for (const [name, file, brand] of PRODUCTS) {
  frame(file, () => pack(file), 510, 536);
  frame(`${file}-2`, () => together(name, file, brand), 540, 500);
}
for (const [file, of, change] of SORTS) frame(file, () => pack(of, change()), 510, 536);
for (const [file, packs] of Object.entries(GROUPS)) frame(file, () => packs.map((one) => put(...one)).join(''), 410, 430);
for (const [file, draw] of Object.entries(SCENES)) write(file, 600, 600, draw);
for (const [i, one] of BANNERS.entries()) write(`banner-${i + 1}`, 1053, 300, () => drawBanner(one));
write('start', 1170, 2532, drawStart);
