// What the shop shows beside its goods: marks, shops, people, papers. Each fills a frame of 600 x 600.
import { across, ball, clip, dot, down, glow, ground, line, move, oval, path, rect, repeat, text } from './kit.mjs';
import { BRANDS, bow } from './packs.mjs';

const paper = (tone, low = tone) => rect(0, 0, 600, 600, down(tone, low));

/** A brand's mark. */
export const mark = (brand) => {
  const b = BRANDS[brand];
  return paper(b.pale) + dot(300, 300, 236, down(b.main, b.deep)) + dot(300, 300, 214, 'none', `stroke="${b.gold}" stroke-width="6"`) + text(brand, 300, 344, 124, '#fff', { serif: true, gap: 6, fit: 360 }) + line('M210,400H390', b.gold, 6);
};

/** The wholesaler's: a hundred rivers. */
export const site = () =>
  paper('#D93A25', '#B92A17') + text('百川', 300, 352, 220, '#fff', { serif: true, gap: 6 }) +
  [430, 470].map((y, i) => line(`M${130 + i * 40},${y}q42,-34 85,0t85,0t85,0t${85 - i * 80},0`, '#fff', 14, `stroke-linecap="round" stroke-opacity="${0.9 - i * 0.3}"`)).join('');

/** A shop from the street: colour of its awning, words on its sign, what stands in the window. */
export const shop = (tone, deep, sign, goods) =>
  paper('#DCEBF6', '#F4F8FB') + rect(0, 470, 600, 130, '#CFC9BF') + rect(0, 470, 600, 8, '#B5AEA2') + rect(60, 120, 480, 366, down('#FBF4E8', '#EADCC6')) +
  rect(60, 120, 480, 92, deep) + text(sign, 300, 188, 62, '#fff', { gap: 8, fit: 420 }) +
  rect(92, 276, 252, 168, across([0, '#3B5566'], [1, '#5E7E90'])) + clip('M92,276h252v168h-252Z', rect(92, 340, 252, 110, '#F6EBD8') + goods + path('M92,276h90l-90,168Z', '#fff', 'opacity=".16"')) + rect(92, 276, 252, 168, 'none', 0, 'stroke="#fff" stroke-width="10"') +
  rect(380, 276, 120, 210, '#4A6576') + rect(380, 276, 120, 210, 'none', 0, 'stroke="#fff" stroke-width="10"') + path('M386,282h60l-60,120Z', '#fff', 'opacity=".16"') + rect(480, 376, 8, 40, '#D9B766', 4) +
  repeat(8, (i) => path(`M${44 + i * 64},212h64l4,56q-34,30 -72,0Z`, i % 2 ? '#fff' : tone)) + path('M44,212h512v12h-512Z', '#000', 'opacity=".14"') + rect(60, 444, 320, 42, '#C9B999');

/** From the brow up: short, with a fringe, combed over. */
const HAIR = [
  'M178,306C150,120 450,120 422,306C414,270 400,252 380,240Q300,222 220,240C200,252 186,270 178,306Z',
  'M176,320C150,116 450,116 424,320C404,268 360,238 286,232C240,244 200,272 176,320Z',
  'M178,300C150,130 300,90 424,176C444,214 432,262 424,304C412,236 330,244 270,210C240,236 192,244 178,300Z',
];
/** Long hair falls behind the face. */
const LONG = 'M164,420C120,110 480,110 436,420C424,444 396,440 396,400H204C204,440 176,444 164,420Z';

/** Someone: cut of the hair (0 to 2), its colour, the shirt. */
export const face = (cut, hair, shirt, ground2) =>
  paper(ground2) + path('M80,600C90,480 190,452 300,452C410,452 510,480 520,600Z', shirt) + path('M250,400h100v60q-50,50 -100,0Z', '#E8B48C') + path('M236,456L300,520L364,456L392,470L300,570L208,470Z', '#fff', 'opacity=".85"') +
  (cut === 1 ? path(LONG, hair) : '') + oval(300, 308, 118, 136, ball('#FFE0C4', '#F7C9A0', '#E0A57A')) + path(HAIR[cut], hair) +
  dot(256, 314, 10, '#3A2110') + dot(344, 314, 10, '#3A2110') + line('M236,286q20,-12 38,-2M326,284q18,-10 38,2', hair, 7, 'stroke-linecap="round"') + line('M264,374q36,30 72,0', '#B4543C', 8, 'stroke-linecap="round"') + oval(226, 350, 18, 12, '#F29A8A', 'opacity=".5"') + oval(374, 350, 18, 12, '#F29A8A', 'opacity=".5"');

const lines = (y, count, step = 38) => repeat(count, (i) => rect(150, y + i * step, i % 3 === 2 ? 190 : 300, 10, '#C3CAD3', 5));
const sheet = (body) => paper('#D8CFC2', '#C6BBAB') + move(10, 14, rect(106, 50, 388, 500, '#000', 6, 'opacity=".16"')) + rect(106, 50, 388, 500, '#FDFDFB', 6) + body;
const stamp = (x, y, words) => move(x, y, dot(0, 0, 62, 'none', 'stroke="#D8291F" stroke-width="6"') + text(words, 0, 12, 34, '#D8291F', { axis: 0 }), 1, -14);

/** A delivery note with the depot's stamp; signed, the store's name is on it. */
export const slip = (signed) =>
  sheet(text('送货单', 300, 120, 50, '#1F2329', { gap: 10 }) + lines(160, 6) + rect(140, 408, 320, 2, '#8A929C') + text('签收', 176, 470, 28, '#646A73', { weight: 'Bold' }) +
    (signed ? line('M230,470c20,-50 34,-40 30,-6s24,14 34,-14s16,34 32,8s22,16 44,-10', '#1F3FA8', 6, 'stroke-linecap="round"') : '') + stamp(400, 458, signed ? '已收' : '百川'));
export const licence = () =>
  sheet(rect(126, 70, 348, 460, 'none', 4, 'stroke="#C99A3F" stroke-width="6"') + dot(300, 126, 26, '#D8291F') + text('营业执照', 300, 216, 58, '#1F2329', { serif: true, gap: 8 }) + lines(252, 5) + stamp(390, 470, '核准'));

/** The depot's ramp in the morning. */
export const depot = () =>
  paper('#BFD9EC', '#F3E7D3') + rect(0, 430, 600, 170, '#A9ABAC') + rect(20, 150, 250, 300, '#D9DEE3') + rect(20, 150, 250, 44, '#B92A17') + text('良渚总仓', 145, 184, 30, '#fff') + rect(56, 250, 170, 200, '#5B6670') + repeat(6, (i) => rect(56, 262 + i * 32, 170, 4, '#7A8690')) +
  ground(420, 500, 300) + rect(250, 230, 240, 220, down('#fff', '#E4E8EC'), 8) + text('百川食品', 370, 350, 44, '#D93A25', { fit: 200 }) + path('M490,290h54q14,0 20,14l24,56v90h-98Z', down('#E5503A', '#B92A17')) + path('M504,306h36l22,56h-58Z', '#CFE6F5') + rect(244, 446, 348, 22, '#3A4148', 6) +
  [308, 528].map((x) => dot(x, 474, 36, '#22272C') + dot(x, 474, 16, '#C3CAD3')).join('') + [[70, 400, 50], [126, 394, 56], [96, 352, 48]].map(([x, y, w]) => rect(x, y, w, w * 0.9, '#D7B07E') + rect(x + w / 2 - 4, y, 8, w * 0.9, '#B98F5C')).join('');

/** A present for stores at home. */
export const gift = () =>
  paper('#FFF0E3', '#FFC2A8') + dot(300, 330, 230, '#fff', 'opacity=".45"') + ground(300, 500, 300) + rect(160, 290, 280, 210, down('#E5503A', '#B92A17'), 10) + rect(140, 236, 320, 70, down('#F0664F', '#D93A25'), 10) + rect(276, 236, 48, 264, '#F6D08A') + move(0, 0, bow(300, 222, '#F6C65A'), 1) +
  text('新店见面礼', 300, 130, 64, '#8E1B0E', { gap: 4 }) + [[110, 260, 14], [500, 220, 18], [90, 420, 10], [520, 430, 12]].map(([x, y, r]) => dot(x, y, r, '#F6C65A')).join('');

/** Prizes without a pack: points, and a word for those who won nothing. */
export const coin = (words) => paper('#FFF7E3') + oval(300, 500, 150, 20, '#000', 'opacity=".14"') + dot(300, 300, 190, '#B97A0C') + dot(300, 290, 190, ball('#FFF0B8', '#F6C21B', '#C98700')) + dot(300, 290, 156, 'none', 'stroke="#B97A0C" stroke-width="6" stroke-opacity=".6"') + text(words, 300, 350, 170, '#8A5200');
export const wish = (words, tone, ground2) => paper(ground2) + dot(300, 300, 200, tone) + words.split('|').map((one, i, all) => text(one, 300, 300 + 36 + (i - (all.length - 1) / 2) * 112, 100, '#fff', { gap: 6 })).join('');

/** A price tag on a shelf, with a discount. */
export const tag = () => paper('#EDF1F4') + rect(0, 120, 600, 26, '#C9D0D6') + ground(300, 470, 360) + rect(110, 190, 380, 260, '#fff', 16, 'stroke="#D8291F" stroke-width="10"') + rect(110, 190, 380, 84, '#D8291F', 12) + text('临期特惠', 300, 254, 62, '#fff') + text('第二件半价', 300, 384, 70, '#D8291F', { fit: 330 });

/** Shelves; rows: the packs on each, already drawn. */
export const shelf = (rows, tone = '#F3E9DA') =>
  paper('#FBF7F0', tone) + rows.map((goods, i) => {
    const y = 290 + i * 270;
    return goods + rect(0, y, 600, 30, down('#D9B98C', '#B08A58')) + rect(0, y + 30, 600, 14, '#000', 0, 'opacity=".12"') + [90, 300, 510].map((x) => rect(x - 44, y + 3, 88, 24, '#fff', 4) + text('¥', x - 22, y + 22, 18, '#D8291F') + rect(x - 10, y + 11, 40, 8, '#D8291F', 4)).join('');
  }).join('') + rect(0, 0, 600, 600, glow([0.5, '#000', 0], [1, '#3A2410', 0.12]));
