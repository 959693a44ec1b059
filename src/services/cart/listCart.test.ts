import { beforeEach, expect, it, vi } from 'vitest';
import { NO_REPLY_TEXT } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { type Command, type Commands, onCommander } from '@/core/events';
import { setFeedback } from '@/core/feedback';
import { callOptional } from '@/core/http/http';
import { getCartCount, setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { CartDiscount } from '@/models/cart/records';
import { toItemModel } from '@/models/goods/item';
import { ItemDiscount } from '@/models/goods/prices';
import { bindMarkets, computeMarkets } from '@/models/marketing/markets';
import { load } from './cart';
import { idsOf } from './cartLine';
import { dropChosen, followCart, keepChosen } from './chosenGoods';
import { areSums, type ListBuyer, listCart, takeLines, takeProductNumber } from './listCart';
import { sendGoods } from './quickBuy';
import { awaitPrices } from './specialPrices';

vi.mock('@/core/http/http', async (original) => ({ ...(await original<object>()), callOptional: vi.fn() }));
vi.mock('./quickBuy', () => ({ sendGoods: vi.fn() }));

const joined: { count: number; rate: number; end: (ok: boolean, answer?: unknown) => void }[] = [];
const events: Command[] = [];
const texts: string[] = [];
let goods = 0;

/** Ten pieces of a product with one variant, none in the cart. */
const row = (fields: object = {}) => {
  goods += 1;
  const UnitPrices = { 1: [{ MinQuantity: 1, Price: 5 }], 2: [{ MinQuantity: 1, Price: 9 }] };
  const UNITS = { Unit: '个', AuxUnit: '个', AuxRate: 1, UnitPrices };
  return toItemModel('product', {
    FKId: 8,
    ProductId: goods,
    GoodsId: goods,
    IsSingle: 1,
    Stock: 10,
    ...UNITS,
    ...fields,
  });
};
const cartOf = (buyer: Partial<ListBuyer> = {}) =>
  listCart({ type: 'category', buyer: () => ({ buyerId: 101, ...buyer }), changed: () => {} });
/** What the cart holds, to whoever has asked for it last. */
const answerCart = (...Products: object[]) => {
  const [, , answered] = vi.mocked(callOptional).mock.lastCall ?? [];
  answered?.(true, { Sellers: [{ Id: 8, PromotRules: [{ Products }] }] });
};

beforeEach(() => {
  joined.length = 0;
  events.length = 0;
  texts.length = 0;
  setCartCount(0);
  setFeedback({ message: (text) => texts.push(text) });
  vi.mocked(sendGoods).mockImplementation(([{ cartCount = 0, translated = 0 }], _options, done) => {
    const end = done as unknown as (ok: boolean, answer: unknown) => void;
    joined.push({ count: cartCount, rate: translated, end: (ok, answer = null) => end(ok, answer) });
  });
});
onCommander((command) => events.push(command));

it('sends a quantity, announces it once the server has it, and counts what enters and leaves the cart', () => {
  const item = row();
  const cart = cartOf();
  cart.setCount(item, 1);
  expect([getCartCount(), events]).toEqual([0, []]);
  joined[0].end(true);
  expect(events).toEqual([['refresh_product_number', { type: 'category', key: item.goodsKey, quantity: 1 }]]);
  cart.setCount(item, 4);
  joined[1].end(true);
  expect(getCartCount()).toBe(1);
  cart.setCount(item, 0);
  joined[2].end(true);
  expect(joined.map(({ count }) => count)).toEqual([1, 4, 0]);
  expect(getCartCount()).toBe(0);
});

it('loses no change made while another is under way, from whichever list', () => {
  const item = row();
  const cart = cartOf();
  cart.setCount(item, 1);
  cart.setCount(item, 2);
  cart.setCount(item, 3);
  joined[0].end(false, '库存不足');
  expect(joined.map(({ count }) => count)).toEqual([1, 3]);
  expect([texts, getCartCount()]).toEqual([['库存不足'], 0]);
  const same = { ...item };
  cartOf().setCount(same, 5);
  joined[1].end(true);
  expect([joined.at(-1)?.count, getCartCount()]).toEqual([5, 1]);
  // Back at what is being sent: nothing is left to say.
  cart.setCount(same, 6);
  cart.setCount(same, 5);
  joined[2].end(true);
  expect(joined).toHaveLength(3);
});

it('shows what the cart holds after a refusal, and sends again what has not arrived', () => {
  const item = row({ CartCount: 4 });
  const cart = cartOf();
  /** The cart is looked into after a lost reply. */
  const lose = (at: number, AuxQty: number) => {
    joined[at].end(false, NO_REPLY_TEXT);
    answerCart({ ProductId: item.productId, Goods: [{ GoodsId: item.goodsId, AuxQty, AuxRate: 1 }] });
  };
  cart.setCount(item, 5);
  lose(0, 4);
  joined[1].end(true);
  cart.setUnit(item, '组', 2);
  joined[2].end(false, '库存不足');
  cart.setCount(item, 6);
  lose(3, 5);
  joined[4].end(false, NO_REPLY_TEXT);
  for (const count of [6, 5]) cart.setCount(item, count);
  lose(5, 6);
  joined[6].end(true);
  expect(joined.map(({ count, rate }) => [count, rate])).toEqual([
    [5, 1],
    [5, 1],
    [5, 2],
    [6, 1],
    [6, 1],
    [6, 1],
    [5, 1],
  ]);
  expect([item.cartCount, item.auxUnit, item.salesPrice]).toEqual([5, '个', 5]);
  expect(texts).toEqual(['库存不足', NO_REPLY_TEXT]);
});

it.each(['', NO_REPLY_TEXT])('sends nothing of one account in the name of the next, answered "%s"', (answer) => {
  const item = row();
  const cart = cartOf();
  cart.setCount(item, 1);
  cart.setCount(item, 2);
  flags.loginCount += 1;
  joined[0].end(false, answer);
  expect(joined).toHaveLength(1);
  // Nor does it keep that one from taking the same goods out.
  cart.setCount({ ...item, cartCount: 1 }, 0);
  expect(joined.map(({ count }) => count)).toEqual([1, 0]);
});

it('keeps what another list has counted while a price was awaited', () => {
  const item = row();
  const other = { ...item };
  const priced = awaitPrices([item]);
  cartOf().setCount(item, 1);
  cartOf().setCount(other, 2);
  const stop = onCommander(([name, told]) => {
    if (name === 'refresh_product_number') takeProductNumber([other], told as Commands['refresh_product_number']);
  });
  priced();
  joined[0].end(true);
  stop();
  expect(joined.map(({ count }) => count)).toEqual([1, 2]);
});

it('notes nothing for the next account of a count that still waits for its price', () => {
  const item = row();
  const priced = awaitPrices([item]);
  cartOf().setCount(item, 2);
  flags.loginCount += 1;
  ProductStorage.clear();
  priced();
  expect([joined, ProductStorage.products]).toEqual([[], {}]);
});

it('counts on from what lies there at a special price, and keeps no other goods waiting for the cart', () => {
  const [plain, special] = [row({ CartCount: 5 }), row({ CartCount: 5 })];
  flags.isLogin = true;
  const priced = awaitPrices([plain, special]);
  for (const item of [plain, special]) cartOf().setCount(item, 6);
  special.discountType = ItemDiscount.SpecialPrice;
  priced();
  for (const count of [7, 8]) cartOf().setCount(plain, count);
  joined[0].end(true);
  expect(joined.map(({ count }) => count)).toEqual([6, 8]);
  const line = { GoodsId: special.goodsId, AuxRate: 1 };
  const Goods = [
    { ...line, AuxQty: 2, DiscountType: CartDiscount.SpecialPrice },
    { ...line, AuxQty: 3, DiscountType: CartDiscount.None },
  ];
  answerCart({ ProductId: special.productId, Goods });
  expect(joined.map(({ count }) => count)).toEqual([6, 8, 3]);
  flags.isLogin = false;
});

it.each([
  { rate: 3, buyer: {}, fields: {}, sent: [] },
  { rate: 2, buyer: {}, fields: {}, sent: [[4, 2]] },
  { rate: 2, buyer: {}, fields: { BuyUpperLimit: 7 }, sent: [] },
  { rate: 3, buyer: { enableZeroStockBuy: true }, fields: {}, sent: [[4, 3]] },
])('changes four pieces of ten to a unit of $rate: $sent', ({ rate, buyer, fields, sent }) => {
  const item = row({ CartCount: 4, ...fields });
  cartOf(buyer).setUnit(item, '组', rate);
  expect(joined.map((one) => [one.count, one.rate])).toEqual(sent);
  expect(texts).toEqual(sent.length ? [] : ['库存不足，无法切换到单位']);
  expect([item.translated, item.auxUnit]).toEqual(sent.length ? [rate, '组'] : [1, '个']);
  if (rate === 2 && sent.length) expect(item.salesPrice).toBe(9);
});

it('hands staff their goods without a word to the server', () => {
  const item = row();
  cartOf({ worker: true }).setCount(item, 2);
  expect(events).toEqual([['product_join_pickcart', { goodsList: [item] }]]);
  expect([joined.length, getCartCount()]).toEqual([0, 0]);
});

it.each([
  { type: 'goods', quantity: 3, shown: [3, '箱', 48] },
  { type: 'cart', quantity: 24, shown: [2, '箱', 50] },
  { type: 'cart', quantity: 0, shown: [0, '箱', 48] },
  { type: 'cart', quantity: 5, shown: [5, '个', 5] },
])('takes $quantity from "$type" as $shown', ({ type, quantity, shown }) => {
  const box = [
    { MinQuantity: 1, MaxQuantity: 2, Price: 50 },
    { MinQuantity: 3, Price: 48 },
  ];
  const item = row({ AuxUnit: '箱', AuxRate: 12, UnitPrices: { 1: [{ MinQuantity: 1, Price: 5 }], 12: box } });
  takeProductNumber([row(), item], { type, key: item.goodsKey, quantity });
  expect([item.cartCount, item.auxUnit, item.salesPrice]).toEqual(shown);
});

it('leaves a group buy its price, whatever the cart holds of its goods', () => {
  const item = row({ CartCount: 3, AuxUnit: '组', AuxRate: 2 });
  const group = { Id: 1, FKFlag: 2, FKId: 8, ProductId: item.productId, Price: 4 };
  bindMarkets(item, computeMarkets({ groups: { '2_8': [group] } }));
  takeLines([item]);
  takeProductNumber([item], { type: 'cart', key: item.goodsKey, quantity: 8 });
  cartOf().setUnit(item, '组', 2);
  expect([item.salesPrice, item.auxUnit, joined]).toEqual([4, '个', []]);
});

it('shows the last count and unit of a row in all others of its product', () => {
  const AuxiliaryUnits = [
    { Name: '个', Translated: 1 },
    { Name: '组', Translated: 2 },
  ];
  const item = row({ CartCount: 1, AuxiliaryUnits });
  const other = { ...item };
  const cart = cartOf();
  cart.setUnit(item, '组', 2);
  cart.setCount(item, 3);
  joined[0].end(true);
  const [, told] = events[0];
  takeProductNumber([item, other], told as Commands['refresh_product_number']);
  expect([item, other].map((each) => [each.cartCount, each.auxUnit, each.salesPrice])).toEqual([
    [3, '组', 9],
    [3, '组', 9],
  ]);
});

it('counts the pieces of what was put in by a box that is no longer sold', () => {
  const AuxiliaryUnits = [
    { Name: '个', Translated: 1 },
    { Name: '箱', Translated: 12 },
  ];
  const item = row({ CartCount: 5, AuxUnit: '箱', AuxRate: 8, AuxiliaryUnits });
  ProductStorage.change({ ...idsOf(item), quantity: 5, unit: '箱', translated: 8, discountType: CartDiscount.None });
  takeLines([item]);
  expect([item.cartCount, item.auxUnit, item.translated, item.salesPrice]).toEqual([40, '个', 1, 5]);
});

it('waits for a cart that is on its way unless the list has heard of its goods since', () => {
  const item = row({ CartCount: 3 });
  const isAskedFor = () => areSums([item]);
  load(101);
  expect(isAskedFor()).toBe(false);
  ProductStorage.change({ ...idsOf(item), quantity: 4 });
  expect(isAskedFor()).toBe(true);
  load(101);
  expect(isAskedFor()).toBe(false);
  // The later answer comes first.
  for (const [, , answered] of vi.mocked(callOptional).mock.calls.reverse()) answered?.(false, '');
  expect(isAskedFor()).toBe(true);
});

it('hears that another phone has taken out a product with several goods, of which a list tells the sum', () => {
  flags.isLogin = true;
  const item = row({ IsSingle: 0, CartCount: 10 });
  takeLines([item]);
  answerCart({ ProductId: item.productId, Goods: [{ GoodsId: item.goodsId, AuxQty: 10, AuxRate: 1 }] });
  load(101);
  answerCart();
  for (const [, told] of events) takeProductNumber([item], told as Commands['refresh_product_number']);
  expect(item.cartCount).toBe(0);
  flags.isLogin = false;
});

it('keeps what was chosen of goods that are read anew, and nothing of those that have run out', () => {
  const [chosen, left] = [row(), row({ CartCount: 4 })];
  followCart([chosen, left]);
  chosen.cartCount = 3;
  const anew = [
    { ...chosen, cartCount: 0 },
    { ...left, cartCount: 5 },
  ];
  keepChosen([chosen, left], anew);
  expect(anew.map(({ cartCount }) => cartCount)).toEqual([3, 5]);
  anew.push({ ...chosen, groupId: 101 });
  expect(anew.filter(dropChosen)).toEqual([anew[0], anew[2]]);
  expect(anew.map(({ cartCount }) => cartCount)).toEqual([0, 5, 0]);
});
