import { type Call, type Operations, refuse } from '../call.ts';
import { countIn } from '../goods/rows.ts';
import type { Product } from '../goods/seed.ts';
import { couponsFor } from '../marketing/coupons.ts';
import { flashOf, runningPackage } from '../marketing/markets.ts';
import { pickings } from '../orders/orderBook.ts';
import { remove } from '../records.ts';
import { SITE } from '../site/site.ts';
import { readXml, type Xml } from '../xml.ts';
import { findGoods, ladders, promotionOf, quote, readLines, unitPrice } from './quote.ts';
import { type CartRow, cartRow } from './seed.ts';

/** A store's own cart, and the one that staff fill for it: both work alike. */
type Cart = (call: Call) => CartRow[];
const own: Cart = (call) => call.state.carts;

const isPacked = (row: CartRow) => row.DiscountType === 5;
const rowsOf = (call: Call, cart: Cart) => cart(call).filter((row) => row.StoreId === call.storeId);

function goodsOf(call: Call, product: Product, row: CartRow) {
  const goods = product.Goods.find((one) => one.GoodsId === row.GoodsId) ?? refuse('商品不存在');
  const { Goods, Intro, AuxiliaryUnits, ...rest } = product;
  const prices = ladders(call.state, row.StoreId, goods, row);
  const flash = row.DiscountType === 2 ? flashOf(call.state, row.GoodsId)?.goods : undefined;
  return {
    ...rest,
    ...goods,
    ...row,
    GoodsName: product.ProductName,
    PriceType: 0,
    // In a package only the price is its own.
    UnitPrices: isPacked(row) ? goods.UnitPrices : prices,
    SalesPrice: unitPrice(prices, row.AuxRate, row.AuxQty),
    ...(flash && { BuyLowerLimit: flash.MinQuantity, BuyUpperLimit: flash.MaxQuantity }),
    Unit: product.Unit,
    Radix: row.AuxRate,
    Quantity: row.AuxQty,
    auxiliaryUnits: AuxiliaryUnits,
  };
}

/** What holds a row together with others: its package, or a promotion for a combination of goods. */
function ruleOf(call: Call, product: Product, row: CartRow) {
  if (isPacked(row)) {
    const held = call.state.packages.find((one) => one.Id === row.DiscountId);
    return { RuleId: row.DiscountId, RuleType: 5, RuleName: held?.Name ?? '', MaxBuy: held?.RestrictNum ?? 0 };
  }
  const promotion = row.DiscountType ? undefined : promotionOf(call.state, product);
  if (!promotion || promotion.PromotionType === 1) return { RuleId: 0, RuleType: 0, RuleName: '', MaxBuy: 0 };
  return { RuleId: promotion.Id, RuleType: 2, RuleName: promotion.Name, MaxBuy: 0 };
}

function contentOf(call: Call, cart: Cart) {
  const rows = rowsOf(call, cart);
  const rules = new Map<string, ReturnType<typeof ruleOf> & { rows: CartRow[]; products: Set<Product> }>();
  for (const row of rows) {
    const product = findGoods(call.state, row.GoodsId)?.product;
    if (!product) continue;
    const rule = ruleOf(call, product, row);
    const key = `${rule.RuleType}_${rule.RuleId}`;
    const held = rules.get(key) ?? { ...rule, rows: [], products: new Set<Product>() };
    held.rows.push(row);
    held.products.add(product);
    rules.set(key, held);
  }
  const PromotRules = [...rules.values()].map(({ rows: lines, products, ...rule }) => ({
    ...rule,
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    Multiple: rule.RuleType === 5 ? (lines[0]?.Multiple ?? 1) : 0,
    Checked: lines.every((row) => row.IsChecked) ? 1 : 0,
    Products: [...products].map((product) => ({
      ProductId: product.ProductId,
      ProductName: product.ProductName,
      Unit: product.Unit,
      ZeroStockBuy: product.ZeroStockBuy,
      PurchasePower: 1,
      Other: null,
      Goods: lines.filter((row) => row.ProductId === product.ProductId).map((row) => goodsOf(call, product, row)),
    })),
  }));
  return { Sellers: rows.length ? [{ Id: SITE.ProprietorId, Name: SITE.name, DeductRate: 0, PromotRules }] : [] };
}

type Wish = Pick<CartRow, 'GoodsId' | 'AuxUnit' | 'AuxRate' | 'AuxQty' | 'DiscountId' | 'DiscountType'> & {
  Multiple?: number;
};

/** The goods of a wish, if so much of it can be had. */
function wished(call: Call, { GoodsId, AuxQty, AuxRate, Multiple = 1 }: Wish) {
  const found = findGoods(call.state, GoodsId) ?? refuse('商品不存在或已下架');
  const { product, goods } = found;
  if (AuxQty <= 0) return found;
  if (product.Shelved !== 1) refuse(`${product.ProductName}已下架`);
  if (product.ZeroStockBuy !== 1 && AuxQty * AuxRate * Multiple > goods.Stock) refuse(`${product.ProductName}库存不足`);
  return found;
}

/** Sets the count of a goods; 0 takes it out. Its tick stays as it is. */
function put(call: Call, cart: Cart, wish: Wish, storeId = call.storeId): CartRow | undefined {
  const rows = cart(call);
  const { product, goods } = wished(call, wish);
  const same = (row: CartRow) =>
    row.StoreId === storeId &&
    row.GoodsId === wish.GoodsId &&
    row.DiscountType === wish.DiscountType &&
    (!isPacked(row) || row.DiscountId === wish.DiscountId);
  if (wish.AuxQty <= 0) return void remove(rows, same);
  const known = rows.find(same);
  const Id = Math.max(0, ...own(call).map((one) => one.Id), ...pickings(call).map((one) => one.Id)) + 1;
  const row = known ?? cartRow(Id, storeId, product, goods, 0);
  const unit = product.AuxiliaryUnits.find((one) => one.Translated === wish.AuxRate);
  Object.assign(row, wish, { AuxUnit: wish.AuxUnit || unit?.Name || product.Unit });
  if (!known) rows.push(row);
  return row;
}

function wishOf(get: (name: string) => string): Wish {
  const read = (name: string) => Number(get(name)) || 0;
  const AuxRate = read('AuxRate') || 1;
  return {
    GoodsId: read('GoodsId'),
    AuxUnit: get('AuxUnit').replace(/^0$/, ''),
    AuxRate,
    AuxQty: read('AuxQty') || read('Quantity') / AuxRate,
    DiscountId: read('DiscountId'),
    DiscountType: read('DiscountType'),
  };
}

/** Who puts goods in wants to buy them. */
function putIn(...of: Parameters<typeof put>): void {
  const row = put(...of);
  if (row) row.IsChecked = 1;
}

/** Puts goods in, and tells what the cart now holds of each product, as lists count it. */
function join(call: Call, cart: Cart, wishes: Xml[]) {
  if (!call.storeId) refuse('请先登录');
  for (const one of wishes) putIn(call, cart, wishOf(one.get));
  const rows = rowsOf(call, cart);
  const named = [...rows.map((row) => row.ProductId), ...wishes.map((one) => Number(one.get('ProductId')))];
  const held = call.state.products.filter(({ ProductId }) => named.includes(ProductId));
  return { Products: held.map((one) => ({ ProductId: one.ProductId, Quantity: countIn(rows, one) })) };
}

const KEY = `${SITE.Proprietor}_${SITE.ProprietorId}`;

/** The promotions of the goods that a call names, or of all in the cart, each with its goods. */
function promotions(call: Call) {
  const found = new Map<number, number[]>();
  const named = call.list('GoodsIds').map(Number);
  for (const id of named.length ? named : rowsOf(call, own).map((row) => row.GoodsId)) {
    const product = findGoods(call.state, id)?.product;
    const promotion = product && promotionOf(call.state, product);
    if (promotion) found.set(promotion.Id, [...(found.get(promotion.Id) ?? []), id]);
  }
  const rows = call.state.promotions.filter((one) => found.has(one.Id));
  return { [KEY]: rows.map((one) => ({ ...one, GoodsIds: found.get(one.Id)?.join(',') })) };
}

/** The gifts that the ticked goods have earned, by product. */
const gifts = (cart: Cart) => (call: Call) => {
  const ticked = rowsOf(call, cart).filter((row) => row.IsChecked);
  const source = ticked.map((row) => {
    const { GoodsId, AuxRate, AuxQty, DiscountType } = row;
    return `<Goods><GoodsId>${GoodsId}</GoodsId><AuxRate>${AuxRate}</AuxRate><AuxQty>${AuxQty}</AuxQty><DiscountType>${DiscountType}</DiscountType></Goods>`;
  });
  const earned = quote(call.state, readLines(call.state, readXml(source.join('')), call.storeId)).gifts;
  return Object.fromEntries(
    earned.map((gift) => [
      `${KEY}_${gift.from.ProductId}`,
      [
        {
          FKId: SITE.ProprietorId,
          PriProductId: gift.from.ProductId,
          Name: gift.product.ProductName,
          Quantity: gift.Quantity / gift.product.AuxRate,
        },
      ],
    ]),
  );
};

const packed = (call: Call, cart: Cart) => {
  const id = call.number('PackedId');
  return rowsOf(call, cart).filter((row) => isPacked(row) && row.DiscountId === id);
};

/** Puts a package, or the goods that the buyer chose of it, into a cart: whole, or not at all. */
const addPackage = (cart: Cart) => (call: Call) => {
  const held = runningPackage(call.state, call.number('PackedId'));
  const chosen = call.list('GoodsIds').map(Number);
  const goods = held.Goods.filter((one) => !chosen.length || chosen.includes(one.GoodsId));
  const present = packed(call, cart);
  // All sets of a package in a cart hold the same goods.
  const isOther =
    present.length !== goods.length || present.some((row) => !goods.some((one) => one.GoodsId === row.GoodsId));
  if (present.length && isOther) refuse('购物车中已有该套餐的其他搭配，请先结算或删除');
  const Multiple = (present[0]?.Multiple ?? 0) + Math.max(1, call.number('Multiple'));
  if (held.RestrictNum && Multiple > held.RestrictNum) refuse(`每个客户最多购买${held.RestrictNum}套`);
  const wishes = goods.map(({ GoodsId, Quantity }) => {
    const { AuxUnit, AuxRate } = findGoods(call.state, GoodsId)?.product ?? refuse('商品不存在');
    return { GoodsId, AuxUnit, AuxRate, AuxQty: Quantity, DiscountType: 5, DiscountId: held.Id, Multiple };
  });
  for (const wish of wishes) wished(call, wish);
  for (const wish of wishes) putIn(call, cart, wish);
};

const changePackage = (cart: Cart) => (call: Call) => {
  const held = call.state.packages.find((one) => one.Id === call.number('PackedId'));
  const Multiple = Math.max(1, call.number('Multiple'));
  if (held?.RestrictNum && Multiple > held.RestrictNum) refuse(`每个客户最多购买${held.RestrictNum}套`);
  const rows = packed(call, cart);
  if (!rows.length) refuse('套餐已不在购物车中');
  for (const row of rows) row.Multiple = Multiple;
};

const tickPackage = (cart: Cart) => (call: Call) => {
  for (const row of packed(call, cart)) row.IsChecked = call.number('Status') ? 1 : 0;
};

const dropPackage = (cart: Cart) => (call: Call) => {
  const gone = packed(call, cart);
  remove(cart(call), (row) => gone.includes(row));
};

/** The two carts name the ids of their rows and the tick in their own ways. */
const drop = (cart: Cart, ids: string) => (call: Call) => {
  const gone = call.list(ids).map(Number);
  remove(cart(call), (row) => row.StoreId === call.storeId && gone.includes(row.Id));
};
const tick = (cart: Cart, ids: string, state: string) => (call: Call) => {
  const named = call.list(ids).map(Number);
  for (const row of rowsOf(call, cart)) if (named.includes(row.Id)) row.IsChecked = call.number(state) ? 1 : 0;
};
const change = (cart: Cart) => (call: Call) =>
  put(
    call,
    cart,
    wishOf((name) => call.text(name)),
  );

export const operations: Operations = {
  'order.cart.count': (call) => rowsOf(call, own).length,
  'order.cart.newlist': (call) => contentOf(call, own),
  'order.cart.list': (call) =>
    contentOf(call, own).Sellers.map(({ PromotRules, ...seller }) => ({
      ...seller,
      Products: PromotRules.flatMap((rule) => rule.Products),
    })),
  'order.cart.change': change(own),
  'order.cart.delete': drop(own, 'CartIds'),
  'order.cart.updischecked': tick(own, 'CartIds', 'IsChecked'),
  'order.cart.promotions': promotions,
  'order.cart.coupons': (call) => ({ [KEY]: couponsFor(call, call.storeId).filter((one) => one.IsAgainPull) }),
  'order.cart.gifts': gifts(own),
  'order.cart.batchadd': (call) => void join(call, own, call.xml('Carts').all('Cart')),
  'order.speed.join': (call) => join(call, own, call.xml('Product').all('Goods')),
  'order.cart.packed.add': addPackage(own),
  'order.cart.packed.change': changePackage(own),
  'order.cart.packed.checked': tickPackage(own),
  'order.cart.packed.delete': dropPackage(own),

  'order.picking.cart': (call) => contentOf(call, pickings),
  'order.picking.add': (call) => join(call, pickings, call.xml('Product').all('Goods')),
  'order.picking.change': change(pickings),
  'order.picking.delete': drop(pickings, 'Ids'),
  'order.picking.checked': tick(pickings, 'Ids', 'Status'),
  'order.picking.promotions': promotions,
  'order.picking.gifts': gifts(pickings),
  'order.picking.packed.add': addPackage(pickings),
  'order.picking.packed.change': changePackage(pickings),
  'order.picking.packed.checked': tickPackage(pickings),
  'order.picking.packed.delete': dropPackage(pickings),
  'order.picking.againbuy': (call) => {
    const order = call.state.orders.find((one) => one.Id === call.number('OrderId')) ?? refuse('订单不存在');
    for (const item of order.Children.filter((one) => !one.IsGift)) {
      const { GoodsId, AuxUnit, AuxRate, AuxQty } = item;
      putIn(call, pickings, { GoodsId, AuxUnit, AuxRate, AuxQty, DiscountId: 0, DiscountType: 0 }, order.StoreId);
    }
  },
};
