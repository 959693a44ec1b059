// The products of the demo shop. A new one is a new line at the end; its `file` stands in the shop's own table too.
// Then draw it: node tenant/pictures/draw/draw.mjs milk milk-2   (draw.mjs tells which fonts it needs)
import * as m from './motifs.mjs';
import * as p from './packs.mjs';
import { ball, dot, move, path } from './kit.mjs';

const AMBER = ['#B4671A', '#D98F34', '#8E4A10'];
const OIL = ['#F0A900', '#FFC933', '#D98A00'];
const GLASS = ['#5A2C0C', '#8A4A18', '#2E1404'];
const WATER = ['#C4E4F5', '#E3F4FC', '#9CCBE6'];
const GOLD = ['#FFE168', '#FFC21A'];

/** The same, but lower. */
const low = (inner, height) => `<g transform="scale(1 ${height})">${inner}</g>`;
const noodles = (soup, toppings, scale = 0.8, y = -96) => move(0, y, m.bowl(soup, toppings), scale);
const trio = (one, scale = 0.9) => move(-62, -34, one, scale, -14) + move(62, -34, one, scale, 12) + move(0, -26, one, scale * 1.1, 4);

/** Name in the shop, file, brand, pack; what `o` holds changes it. */
export const PRODUCTS = [
  // drinks
  ['无糖乌龙茶 500ml×15瓶', 'oolong-tea', '山泉记', (o) => p.bottle({ shape: 'tea', title: '乌龙茶', serif: true, note: '无糖', net: '500ml', fluid: AMBER, ink: '#FBF4E2', at: 0.24, art: m.hill(34, '#0F3D2D') + move(-8, -20, m.sprig(), 1.2), ...o })],
  ['柠檬红茶 1L×8瓶', 'lemon-tea', '山泉记', (o) => p.bottle({ shape: 'large', title: '柠檬红茶', net: '1L', fluid: ['#A63A12', '#D2621F', '#7E2508'], ribs: [490, 512, 534], tone: GOLD, ink: '#154936', halo: ['#FFD84A', 7], at: 0.24, size: 52, art: move(-36, -34, m.slice(), 0.9) + move(44, -24, m.slice(), 1.1, 20), ...o })],
  ['港式奶茶 350ml×15瓶', 'milk-tea', '老灶', (o) => p.bottle({ shape: 'slim', title: '港式|奶茶', net: '350ml', fluid: ['#A9714A', '#CFA078', '#7E4D2B'], tone: ['#C9201A', '#A5140F'], ink: '#FFE9B8', at: 0.36, size: 42, art: low(m.splash('#E8C39C', '#B98358'), 0.72), ...o })],
  ['冰糖雪梨 250ml×24盒', 'pear-drink', '果然鲜', (o) => p.carton({ w: 168, h: 400, d: 62, straw: true, title: '冰糖|雪梨', net: '250ml', tone: ['#FBF7D2', '#E9DC86'], ink: '#1E6F34', at: 0.26, art: move(38, -66, m.pear(), 1.0, 8) + move(-44, -58, m.pear(), 0.92, -8), ...o })],
  ['鲜橙汁 1L×12盒', 'orange-juice', '果然鲜', (o) => p.carton({ w: 204, h: 370, d: 78, gable: true, title: '鲜橙汁', note: '100%果汁', net: '1L', tone: ['#FFA62B', '#FF8A12'], at: 0.2, art: move(-34, -62, m.orange(), 1.3) + move(58, -44, m.slice('#F07F00', '#FF9A1E'), 0.95), ...o })],
  ['苹果汁 300ml×15瓶', 'apple-juice', '果然鲜', (o) => p.bottle({ shape: 'slim', title: '苹果汁', net: '300ml', fluid: ['#D9A01E', '#F6CC55', '#B77A0C'], tone: ['#FFFBEA', '#FBE9A8'], ink: '#1E6F34', at: 0.22, art: move(0, -66, m.apple(), 1.2), ...o })],
  ['天然饮用水 550ml×24瓶', 'water', '山泉记', (o) => p.bottle({ shape: 'water', title: '天然饮用水', fluid: WATER, glass: '#E8F4FB', ribs: [382, 414, 446, 478, 510], strip: 0.32, foot: 0, at: 0.44, dark: 0.5, gloss: 0.9, art: path('M-130,10L-70,-44L-38,-20L8,-62L56,-14L84,-34L130,10Z', '#fff', 'opacity=".16"'), ...o })],
  ['苏打水 400ml×24瓶', 'soda-water', '山泉记', (o) => p.bottle({ shape: 'slim', title: '苏打水', note: '无糖 0卡', net: '400ml', fluid: WATER, glass: '#E8F4FB', tone: ['#F4FAF3', '#CFE6D3'], ink: '#154936', at: 0.26, dark: 0.5, gloss: 0.9, art: m.hill(60, '#1F6A50') + m.hill(30, '#154936') + m.bubbles([[-56, -62, 1], [-20, -96, 0.6], [44, -78, 1.2], [14, -44, 0.8], [70, -34, 0.7], [-80, -24, 0.6]]), ...o })],
  ['可乐 330ml×24罐', 'cola', '冰川', (o) => p.can({ title: '可乐', net: '330ml', tone: ['#E5323B', '#A8121C'], top: 120, name: 0.13, at: 0.32, art: low(m.peaks('#9CCBE8', '#0E4C92', '#0A3A73'), 0.72), ...o })],
  ['橘子汽水 275ml×12瓶', 'orange-soda', '冰川', (o) => p.bottle({ shape: 'soda', title: '橘子汽水', fluid: ['#E86A0C', '#FFA62B', '#C95705'], strip: 0.3, foot: 0, at: 0.5, over: p.sodaCap('#1B62B0'), ...o })],
  ['维生素功能饮料 250ml×24罐', 'energy-drink', '冰川', (o) => p.can({ r: 94, top: 176, title: '维生素|功能饮料', net: '250ml', tone: ['#134A8F', '#0A2E60'], ink: '#FFE168', name: 0.12, nameInk: '#fff', at: 0.33, art: path('M-130,-30L130,-96V-60L-130,6Z', '#FFC21A') + move(0, -62, m.bolt(), 0.86), ...o })],
  ['美式黑咖啡 270ml×15瓶', 'black-coffee', '小麦匠', (o) => p.bottle({ shape: 'slim', title: '美式|黑咖啡', net: '270ml', fluid: ['#2A1208', '#4A2412', '#160803'], at: 0.32, ink: '#FFF7E3', art: move(-34, -40, m.bean(), 1.3, -30) + move(34, -44, m.bean(), 1.3, 24), ...o })],
  ['核桃乳 240ml×20罐', 'walnut-drink', '禾家', (o) => p.can({ r: 88, top: 130, title: '核桃乳', net: '240ml', tone: ['#FFFCEB', '#F2DFA8'], ink: '#155F2A', serif: true, name: 0.12, at: 0.27, size: 52, art: move(0, -70, m.splash('#FFFDF5', '#E3CE9A')) + path('M-130,-80H130V20H-130Z', '#FFFDF5') + move(-34, -96, m.walnut(), 1.25) + move(56, -62, m.walnut(), 1.05, 40), ...o })],
  ['乳酸菌饮品 100ml×40瓶', 'probiotic-drink', '牧野', (o) => p.bottle({ shape: 'shot', title: '乳酸菌', net: '100ml', fluid: ['#E9C9A0', '#F9E6C8', '#CFA877'], strip: 0.26, foot: 0.18, at: 0.5, over: p.foilLid('#D93A55'), ...o })],
  // grain, oil, spice
  ['东北珍珠米 10kg', 'pearl-rice', '稻香园', (o) => p.sack({ title: '东北|珍珠米', note: '10kg', size: 78, window: true, at: 0.33, art: move(-74, 10, m.ear(), 0.72) + `<g transform="scale(-1 1)">${move(-74, 10, m.ear(), 0.72)}</g>`, ...o })],
  ['长粒香米 5kg', 'jasmine-rice', '稻香园', (o) => p.sack({ w: 286, h: 420, title: '长粒香', note: '香米 5kg', tone: ['#B3261A', '#8E1B10'], ink: '#FBEFCF', pill: '#D9A941', size: 74, at: 0.24, art: path('M-130,-74Q0,-116 130,-74V20H-130Z', '#FBF3DF') + move(-30, 12, m.ear(), 0.86, -12) + move(14, 14, m.ear(), 0.94, 6) + `<g transform="scale(-1 1)">${move(-52, 12, m.ear(), 0.8, -8)}</g>`, ...o })],
  ['高筋面粉 2.5kg', 'bread-flour', '稻香园', (o) => p.sack({ w: 252, h: 360, sewn: true, title: '高筋|面粉', note: '2.5kg', tone: ['#FFFDF6', '#EFE3C6'], size: 62, at: 0.3, art: move(-60, 0, m.ear(), 0.7, -10) + `<g transform="scale(-1 1)">${move(-60, 0, m.ear(), 0.7, -10)}</g>`, ...o })],
  ['压榨花生油 5L', 'peanut-oil', '禾家', (o) => p.jug({ big: true, title: '花生油', line: '物理压榨 5L', fluid: OIL, lid: '#C9201A', tone: ['#C9201A', '#8E0D0A'], size: 74, art: m.hill(50, '#F6C416') + trio(m.peanut(), 0.78), ...o })],
  ['菜籽油 1.8L', 'rapeseed-oil', '禾家', (o) => p.jug({ title: '菜籽油', line: '压榨 1.8L', fluid: OIL, art: m.hill(56, '#F6C416') + [[-96, -34], [-62, -50], [-30, -30], [4, -48], [36, -30], [70, -50], [100, -34], [-80, -8], [-44, -6], [-10, -10], [22, -4], [56, -10], [88, -6]].map(([x, y]) => move(x, y, m.rape(), 1.1)).join(''), ...o })],
  ['酿造酱油 800ml×12瓶', 'soy-sauce', '老灶', (o) => p.bottle({ shape: 'sauce', title: '酿造|酱油', net: '800ml', fluid: ['#2A0E06', '#5A2412', '#140502'], lid: '#C9201A', tone: ['#FFF1D2', '#F3D28C'], ink: '#8E0D0A', serif: true, at: 0.36, art: [[-40, -14], [-12, -22], [16, -12], [42, -20], [2, -38], [-26, -38], [28, -38]].map(([x, y]) => move(x, y, m.soya(), 1.1)).join(''), ...o })],
  ['郫县豆瓣酱 500g×12瓶', 'chilli-bean-paste', '老灶', (o) => p.jar({ title: '郫县|豆瓣酱', net: '500g', fluid: ['#7A1408', '#B5301A', '#5C0C05'], tone: ['#FFF1D2', '#F6D690'], ink: '#8E0D0A', at: 0.36, size: 50, inside: [[222, 246], [262, 262], [318, 244], [362, 258], [290, 232], [240, 520], [300, 532], [360, 518]].map(([x, y]) => move(x, y, m.soya(), 0.9, x)).join(''), art: move(0, -26, m.chilli(), 0.9, -8), ...o })],
  ['精制食盐 400g×50袋', 'salt', '海湾', (o) => p.pouch({ w: 250, h: 340, title: '精制食盐', note: '400g', tone: ['#F7FBFB', '#D5E9EB'], ink: '#0A4C5B', at: 0.24, size: 54, art: m.hill(78, '#8CCBD3') + m.hill(52, '#137C8E') + m.hill(24, '#0A4C5B'), ...o })],
  // snacks
  ['黄油曲奇 908g 礼盒', 'butter-cookies', '小麦匠', (o) => p.tin({ r: 186, top: 214, lid: 'deep', lidText: '曲奇', title: '黄油曲奇', ink: '#F6DDA0', serif: true, foot: 0, at: 0.32, art: move(-78, -20, m.cookie(), 0.62, 10) + move(78, -20, m.cookie(), 0.62, 24) + move(-40, -4, m.cookie(), 0.64) + move(40, -4, m.cookie(), 0.64, 18) + move(0, -8, m.cookie(), 0.7), ...o })],
  ['苏打饼干 400g×12袋', 'soda-crackers', '小麦匠', (o) => p.pouch({ w: 300, h: 430, title: '苏打饼干', note: '葱油味 400g', tone: ['#FFF7E3', '#F3DDA8'], ink: '#122C5C', at: 0.2, art: move(-46, -66, m.cracker(), 0.9, -14) + move(44, -60, m.cracker(), 0.9, 12), ...o })],
  ['每日坚果 750g', 'daily-nuts', '禾家', (o) => p.carton({ w: 290, h: 380, d: 86, title: '每日坚果', note: '30袋 750g', tone: ['#FAF6DA', '#EBDD9C'], ink: '#155F2A', at: 0.2, art: move(-62, -56, m.walnut(), 0.9) + move(62, -60, m.cashew(), 1) + move(4, -38, m.almond(), 0.9, -20) + move(-22, -14, m.hazelnut(), 0.7) + move(44, -16, m.almond(), 0.7, 10) + move(86, -16, m.hazelnut(), 0.6) + move(-84, -10, m.cashew(), 0.6), ...o })],
  ['炭烧腰果 500g', 'cashews', '禾家', (o) => p.tin({ r: 126, top: 236, lid: 'cap', title: '炭烧腰果', net: '500g', at: 0.24, art: move(-50, -34, m.cashew(), 0.8, -10) + move(50, -34, m.cashew(), 0.8, 30) + move(0, -26, m.cashew(), 0.9, 8), ...o })],
  ['榛子巧克力 320g×8盒', 'hazelnut-chocolate', '小麦匠', (o) => p.carton({ w: 390, h: 250, d: 96, title: '榛子巧克力', ink: '#F6DDA0', serif: true, strip: 0.2, foot: 0, at: 0.28, size: 50, art: [-80, -36, 8, 52].map((x) => move(x, -26, m.praline(), 0.46)).join(''), over: p.ribbon(416, 325, 222, 96), ...o })],
  ['水果硬糖 500g', 'fruit-drops', '果然鲜', (o) => p.pouch({ w: 280, h: 390, title: '水果硬糖', note: '500g', tone: ['#FFF7E6', '#FFD79A'], ink: '#D9480F', at: 0.22, art: move(-56, -78, m.candy(), 0.8, -20) + move(46, -84, m.candy(['#FFE9A0', '#F6B21B', '#C98700']), 0.8, 24) + move(-20, -34, m.candy(['#BFE8A8', '#4FA83D', '#2B6E22']), 0.8, 12) + move(66, -32, m.candy(['#FFC08A', '#FF8A12', '#C95705']), 0.8, -18) + move(-84, -22, m.candy(['#DCC6F5', '#8E6BC9', '#5E3F99']), 0.7, 40), ...o })],
  ['原切薯片 104g×22罐', 'potato-chips', '老灶', (o) => p.tin({ r: 90, top: 116, lid: 'cap', lidTone: '#C9201A', title: '原切|薯片', net: '104g', tone: GOLD, ink: '#B3170D', halo: ['#fff', 9], strip: 0.1, foot: 0.06, at: 0.27, note: '经典原味', pill: '#B3170D', pillInk: '#fff', art: move(-50, -92, m.chip(), 0.85, -24) + move(52, -82, m.chip(), 0.85, 24) + move(0, -44, m.chip(), 1.0, -6), ...o })],
  ['焦糖爆米花 118g×20桶', 'caramel-popcorn', '小麦匠', (o) => {
    const corn = m.popcorn();
    const heap = [[150, 196, 1.1], [210, 176, 1.2], [276, 158, 1.3], [344, 164, 1.2], [406, 182, 1.2], [452, 202, 1], [176, 216, 1.1], [244, 208, 1.2], [316, 204, 1.25], [384, 214, 1.15], [432, 222, 0.9]].map(([x, y, k], i) => move(x, y, corn, k, i * 50)).join('');
    const stripes = [-98, -42, 14, 70].map((x) => path(`M${x},-300h28L${x * 0.86 + 24},20H${x * 0.86}Z`, '#24508F')).join('');
    return p.cup({ top: 216, wide: 168, narrow: 122, heap, title: '焦糖|爆米花', tone: ['#FFF7E3', '#F6E3B4'], ink: '#122C5C', halo: ['#FFF7E3', 14], strip: 0.17, at: 0.44, size: 62, art: stripes, ...o });
  }],
  // dairy
  ['纯牛奶 250ml×24盒', 'milk', '牧野', (o) => p.carton({ w: 178, h: 410, d: 66, straw: true, title: '纯牛奶', net: '250ml', tone: ['#fff', '#E4EFF8'], ink: '#0F4C9C', at: 0.2, art: m.hill(140, '#2E86DE') + m.hill(46, '#58A94B') + m.cow(0, -70, 1.7), ...o })],
  ['高钙奶 250ml×12盒', 'high-calcium-milk', '牧野', (o) => p.carton({ w: 178, h: 410, d: 66, straw: true, title: '高钙奶', note: '钙 +25%', pill: '#fff', net: '250ml', tone: ['#2E86DE', '#0F4C9C'], at: 0.2, art: m.splash(), ...o })],
  ['风味酸奶 200g×24盒', 'yoghurt', '牧野', (o) => p.cup({ top: 300, wide: 126, narrow: 98, title: '风味酸奶', tone: ['#fff', '#E4EFF8'], cover: ['#8CC3EE', '#2E86DE'], seal: '#fff', ink: '#0F4C9C', at: 0.3, art: m.splash('#fff', '#C9DDED') + move(-30, -32, m.berry(), 0.8, -14) + move(36, -36, m.berry(), 0.9, 12), ...o })],
  ['再制干酪片 84片', 'cheese-slices', '牧野', (o) => p.pouch({ w: 340, h: 350, title: '再制干酪片', note: '84片', pill: '#fff', ink: '#fff', tone: ['#2E86DE', '#0F4C9C'], at: 0.16, size: 56, art: move(0, -34, m.cheese(), 0.8), ...o })],
  ['淡味黄油 454g', 'butter', '牧野', (o) => p.carton({ w: 370, h: 176, d: 110, title: '淡味黄油', net: '454g', strip: 0.24, foot: 0.16, tone: ['#FFF3B8', '#FFDF73'], ink: '#0F4C9C', at: 0.5, size: 58, ...o })],
  // beer and wine
  ['冰川纯生啤酒 500ml×12听', 'lager', '冰川', (o) => p.can({ r: 108, title: '冰川', serif: true, net: '500ml', tone: ['#F7FBFE', '#BFDDF0'], ink: '#0A3A73', at: 0.2, art: m.peaks() + p.words('纯生啤酒', -26, 42), ...o })],
  ['精酿白啤 330ml×24瓶', 'wheat-beer', '冰川', (o) => p.bottle({ shape: 'beer', title: '精酿|白啤', net: '330ml', fluid: GLASS, tone: ['#F7FBFE', '#BFDDF0'], ink: '#0A3A73', serif: true, strip: 0.2, foot: 0.13, at: 0.46, size: 42, over: p.beerCap('#1B62B0'), ...o })],
  ['老灶大曲 52度 500ml×6瓶', 'baijiu', '老灶', (o) => p.bottle({ shape: 'spirit', title: '大曲', serif: true, note: '52度', net: '500ml', fluid: ['#F1ECE2', '#FFFFFF', '#D5CCBB'], tone: ['#C9201A', '#8E0D0A'], ink: '#FFE2A0', lid: '#A5140F', at: 0.34, over: p.goldRings(), ...o })],
  ['干红葡萄酒 750ml×6瓶', 'red-wine', '海湾', (o) => p.bottle({ shape: 'wine', title: '干红|葡萄酒', serif: true, net: '750ml', fluid: ['#16231A', '#2C4232', '#0A120C'], tone: ['#FFFDF6', '#EFE6D0'], ink: '#6B1220', band: '#6B1220', strip: 0.16, at: 0.33, size: 37, art: move(0, -32, m.grapes(), 0.72), over: p.capsule('#6B1220', '#F0935F'), ...o })],
  // noodles
  ['红烧牛肉面 108g×12桶', 'beef-noodles', '老灶', (o) => p.cup({ title: '红烧牛肉面', halo: ['#7A0805', 9], at: 0.2, art: noodles('#C4461A', move(-34, -10, m.beef(), 1, -12) + move(12, -14, m.beef(), 1, 10) + move(48, -4, m.beef(), 1, -18) + move(-8, 6, m.beef(), 1, 4) + m.onion()), ...o })],
  ['番茄鸡蛋面 105g×12桶', 'tomato-egg-noodles', '老灶', (o) => p.cup({ title: '番茄鸡蛋面', tone: ['#FFB52B', '#F0820F'], cover: ['#FFC94D', '#F0820F'], ink: '#fff', halo: ['#A5140F', 9], at: 0.2, art: noodles('#E0582A', move(-44, -8, m.egg(), 1, -8) + move(4, -14, m.wedge(), 1.1, 8) + move(48, -4, m.egg(), 0.9, 8) + move(0, 10, m.wedge(), 1, -10) + m.onion()), ...o })],
  ['香菇炖鸡面 5连包×6', 'mushroom-chicken-noodles', '老灶', (o) => p.pouch({ w: 420, h: 370, title: '香菇炖鸡面', note: '五连包', tone: ['#3F9A4B', '#17602A'], halo: ['#0E4019', 9], pillInk: '#0E4019', at: 0.15, size: 58, art: noodles('#D9A23A', move(-44, -12, m.mushroom(), 0.9, -10) + move(4, -14, m.mushroom(), 1, 6) + move(48, -8, m.mushroom(), 0.85, 14) + m.onion(), 0.62, -52), ...o })],
  ['酸辣粉 130g×12桶', 'hot-sour-noodles', '老灶', (o) => p.cup({ title: '酸辣粉', tone: ['#3A1512', '#1C0806'], cover: ['#8E0D0A', '#4A0705'], ink: '#FFD24A', halo: ['#8E0D0A', 9], at: 0.2, size: 76, art: noodles('#B5200F', move(-40, -12, m.chilli(), 0.42, -10) + move(36, -12, m.chilli(), 0.42, 20) + m.onion() + [[-10, 4], [10, -6], [26, 8], [-26, 12]].map(([x, y]) => move(x, y, m.soya(), 0.6)).join('')), ...o })],
  // household
  ['洗衣液 3kg×4瓶', 'laundry-liquid', '洁雅坊', (o) => p.jug({ big: true, solid: true, title: '洗衣液', line: '薰衣草香 3kg', fluid: ['#E9E2F6', '#F8F5FD', '#C9BCE6'], glass: '#F4F0FB', tone: ['#1FA096', '#0B6A69'], brandInk: '#fff', size: 70, at: 0.52, art: m.hill(40, '#8E6BC9', 'opacity=".5"') + [-96, -58, -20, 20, 58, 96].map((x, i) => move(x, -14 + (i % 2) * 10, m.lavender(), 0.66, (i - 2.5) * 6)).join(''), ...o })],
  ['透明皂 2块装×24组', 'soap-bars', '洁雅坊', (o) => p.carton({ w: 340, h: 200, d: 120, title: '透明皂', note: '2块装', strip: 0.22, foot: 0, at: 0.3, size: 58, over: m.soap(438, 510), ...o })],
  ['洗洁精 1.5kg×6瓶', 'dish-soap', '洁雅坊', (o) => p.pump({ r: 116, title: '洗洁精', note: '柠檬去油', tone: ['#F4E96A', '#B9C92B'], ink: '#0B6A69', brandInk: '#0B6A69', pill: '#0B6A69', pillInk: '#fff', at: 0.36, art: move(-36, -46, m.slice('#E0A800', '#FFE04A'), 0.8) + move(44, -40, m.slice('#E0A800', '#FFE04A'), 0.95), ...o })],
  ['去屑洗发露 750ml', 'shampoo', '洁雅坊', (o) => p.pump({ title: '洗发露', note: '去屑 · 清爽', at: 0.38, art: m.hill(96, '#0B6A69', 'opacity=".55"') + m.hill(62, '#7FDCCF', 'opacity=".35"') + m.bubbles([[-74, -70, 0.8], [-46, -40, 0.5], [70, -74, 1], [44, -40, 0.55], [88, -30, 0.45], [-86, -24, 0.4]]), ...o })],
  ['沐浴乳 1L', 'shower-gel', '洁雅坊', (o) => p.pump({ r: 130, top: 186, square: true, title: '沐浴乳', note: '滋润保湿 1L', tone: ['#FFFFFF', '#D9F0EC'], ink: '#0B6A69', brandInk: '#0B6A69', pill: '#0B6A69', pillInk: '#fff', at: 0.38, art: m.splash('#A5E6DC', '#5CC4B8'), ...o })],
  ['美白牙膏 120g×3支', 'toothpaste', '洁雅坊', (o) => p.tubes({ title: '美白|牙膏', note: '120g', at: 0.24, size: 46, art: move(0, -60, m.mint(), 1.2), ...o })],
  ['软毛牙刷 4支装', 'toothbrushes', '洁雅坊', (o) => p.brushes({ title: '软毛牙刷', size: 50, ...o })],
  // paper
  ['四层卷纸 200g×12卷', 'toilet-rolls', '云柔', (o) => p.rolls({ title: '四层卷纸', net: '200g×12卷', at: 0.48, size: 66, ...o })],
  ['原木抽纸 120抽×24包', 'tissues', '云柔', (o) => p.bale({ w: 380, h: 238, d: 80, title: '原木抽纸', note: '120抽', above: m.tissue(), name: 0.18, at: 0.46, size: 66, art: move(-92, 8, m.cloud(), 0.7) + move(0, 14, m.cloud(), 0.7) + move(94, 8, m.cloud(), 0.7), ...o })],
  ['清洁湿巾 80片×12包', 'wet-wipes', '云柔', (o) => p.wipes({ title: '清洁湿巾', line: '温和 · 无酒精', note: '80片', art: move(-62, 14, m.cloud(), 0.6) + move(-104, 10, m.cloud(), 0.5) + move(-12, 18, m.cloud(), 0.56) + move(44, 16, m.cloud(), 0.5) + move(100, 14, m.cloud(), 0.6), ...o })],
  // baby
  ['婴幼儿配方奶粉 3段 800g', 'milk-powder', '贝安', (o) => p.tin({ r: 134, top: 176, lid: 'cap', lidTone: '#E3B45F', title: '配方奶粉', note: '3段', net: '800g', tone: ['#fff', '#FBDDE5'], ink: '#B04468', at: 0.22, size: 50, art: m.hill(44, '#F5B5C6') + move(0, -54, m.bear(), 1), ...o })],
  ['婴儿米粉 225g', 'baby-cereal', '贝安', (o) => p.carton({ w: 210, h: 330, d: 70, title: '婴儿米粉', net: '225g', tone: ['#FFF9EC', '#FCE3C0'], ink: '#B04468', at: 0.2, size: 42, art: m.hill(30, '#F5B5C6') + m.porridge(), ...o })],
  ['柔薄纸尿裤', 'nappies', '贝安', (o) => p.bale({ w: 310, h: 380, d: 110, title: '柔薄|纸尿裤', note: '76片', name: 0.13, at: 0.36, size: 62, art: m.hill(60, '#FFF2F4') + move(0, -46, m.bear(), 1), ...o })],
  // tins
  ['糖水黄桃罐头 425g×12罐', 'peach-tin', '果然鲜', (o) => p.tin({ r: 116, top: 256, title: '糖水黄桃', net: '425g', tone: ['#FFF3C9', '#FFCB66'], ink: '#1E6F34', at: 0.24, art: move(-34, -40, m.peach(), 0.9) + move(44, -34, m.peach(), 0.76, 10), ...o })],
  ['橘子罐头 248g×24罐', 'mandarin-jar', '果然鲜', (o) => p.jar({ r: 108, top: 240, title: '橘子罐头', net: '248g', fluid: ['#F2A23A', '#FFD08A', '#D97A12'], lid: '#1E6F34', tone: ['#FFF9EA', '#FFDDA0'], ink: '#1E6F34', at: 0.3, inside: [[226, 296], [282, 288], [340, 300], [384, 288], [240, 318], [310, 316], [372, 322], [236, 520], [300, 528], [364, 518]].map(([x, y], i) => move(x, y, m.segment(), 0.8, i * 37)).join(''), art: move(0, -30, m.orange(), 0.7), ...o })],
  ['午餐肉罐头 340g×24罐', 'luncheon-meat', '海湾', (o) => p.meatTin({ title: '午餐肉', net: '340g', at: 0.24, size: 60, art: m.ham(), ...o })],
  ['豆豉鲮鱼罐头 227g×24罐', 'fish-tin', '海湾', (o) => p.fishTin({ title: '豆豉鲮鱼', at: 0.3, size: 58, art: move(0, -26, m.fish(), 0.62), ...o })],
  // fruit, and what a shop needs
  ['精品西瓜 8424', 'watermelon', '果然鲜', (o) => p.melon({ title: '8424', ...o })],
  ['砂糖橘 9斤装', 'mandarins', '果然鲜', (o) => p.crate({ title: '砂糖橘', note: '果然鲜 · 9斤装', fruit: m.many(m.orange()), ...o })],
  ['门店雨伞 8骨', 'umbrella', '洁雅坊', (o) => p.umbrella(o)],
  ['加厚购物袋 100只', 'carrier-bags', '云柔', (o) => p.bag({ title: '加厚购物袋', note: '100只', art: move(-60, -20, m.cloud(), 0.9) + move(50, -10, m.cloud(), 1), ...o })],
  ['紫砂茶壶礼盒', 'teapot', '山泉记', (o) => p.teapot({ title: '紫砂茶壶', ...o })],
];

const blueberry = () => dot(0, 0, 26, ball('#A9B8F2', '#4D63C4', '#1E2E73')) + path('M-9,-16L-3,-10L0,-19L4,-10L10,-15L6,-6H-6Z', '#1E2E73');
const lily = () => [-60, -30, 0, 30, 60].map((turn) => move(0, 0, path('M0,0C-16,-18 -14,-46 0,-62C14,-46 16,-18 0,0Z', '#fff', 'stroke="#E3C9D8" stroke-width="1.5"'), 1, turn)).join('') + dot(0, -14, 5, '#F6C416');

/** Variants of them that look different: file, product, what changes. */
export const SORTS = [
  ['oolong-tea-jasmine', 'oolong-tea', () => ({ title: '茉莉乌龙', tone: ['#F4FAF3', '#CFE6D3'], ink: '#154936', art: m.hill(34, '#8CC06A') + move(-30, -40, lily(), 0.8, -20) + move(34, -34, lily(), 0.7, 24) })],
  ['oolong-tea-osmanthus', 'oolong-tea', () => ({ title: '桂花乌龙', tone: ['#F6C95A', '#C98A1E'], ink: '#5A3408', art: m.hill(34, '#154936') + m.bubbles([[-50, -50, 0.6], [-16, -64, 0.5], [20, -52, 0.7], [54, -60, 0.5]]) })],
  ['soda-water-lemon', 'soda-water', () => ({ note: '柠檬味', tone: ['#FFFBE0', '#F6E27A'], art: move(-36, -46, m.slice('#E0A800', '#FFE04A'), 0.8) + move(40, -40, m.slice('#E0A800', '#FFE04A'), 0.95) })],
  ['probiotic-drink-strawberry', 'probiotic-drink', () => ({ fluid: ['#EFA3B2', '#FBD6DD', '#D87E92'], tone: ['#E8557A', '#B52F52'] })],
  ['soda-crackers-sesame', 'soda-crackers', () => ({ note: '芝麻味 400g', tone: ['#F7E3C0', '#D9B173'], ink: '#5A3408' })],
  ['potato-chips-tomato', 'potato-chips', () => ({ note: '番茄味', tone: ['#F0503C', '#B3170D'], ink: '#FFF1D2', halo: ['#8E0D0A', 9], pill: '#FFC21A', pillInk: '#8E0D0A', art: move(-50, -92, m.chip(), 0.85, -24) + move(52, -82, m.chip(), 0.85, 24) + move(0, -40, m.wedge(), 2.2) })],
  ['potato-chips-barbecue', 'potato-chips', () => ({ note: '烧烤味', tone: ['#6B3A1C', '#2E1404'], ink: '#FFC94D', halo: ['#1C0806', 9], pill: '#D93A25', pillInk: '#fff' })],
  ['yoghurt-blueberry', 'yoghurt', () => ({ art: m.splash('#fff', '#C9DDED') + move(-34, -30, blueberry(), 0.9) + move(8, -22, blueberry(), 0.9) + move(42, -38, blueberry(), 0.8) })],
  ['laundry-liquid-lily', 'laundry-liquid', () => ({ line: '百合香 3kg', fluid: ['#F9E3EC', '#FFF7FA', '#E6B9CB'], glass: '#FDF3F7', art: m.hill(40, '#E8A0BC', 'opacity=".5"') + [-80, -26, 30, 82].map((x, i) => move(x, -8 + (i % 2) * 8, lily(), 0.62)).join('') })],
  ['nappies-l', 'nappies', () => ({ note: '64片', tone: ['#8E7BD1', '#5C48A5'] })],
  ['nappies-xl', 'nappies', () => ({ note: '54片', tone: ['#3FA9C9', '#1B6F8E'] })],
  ['carrier-bags-small', 'carrier-bags', () => ({ title: '中号购物袋' })],
];
