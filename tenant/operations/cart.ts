import { type Call, type Operations, refuse } from '../call.ts';
import { couponsFor } from '../coupons.ts';
import { findGoods, promotionOf, unitPrice } from '../quote.ts';
import type { Product } from '../seed/catalogue.ts';
import type { Promotion } from '../seed/market.ts';
import { type CartRow, cartRow } from '../seed/trade.ts';
import { remove, SITE } from '../state.ts';
import type { Xml } from '../xml.ts';

const rowsOf = (call: Call) => call.state.carts.filter((row) => row.StoreId === call.storeId);

/** Promotions for a combination of goods hold these together in the cart. */
const combination = (promotion?: Promotion) => (promotion && promotion.PromotionType !== 1 ? promotion : undefined);

function goodsOf(product: Product, row: CartRow) {
  const goods = product.Goods.find((one) => one.GoodsId === row.GoodsId) ?? refuse('商品不存在');
  const { Goods, ...rest } = product;
  return {
    ...rest,
    ...goods,
    Id: row.Id,
    GoodsName: product.ProductName,
    IsChecked: row.IsChecked,
    DiscountId: row.DiscountId,
    DiscountType: row.DiscountType,
    PriceType: 0,
    SalesPrice: unitPrice(goods, row.AuxRate, row.AuxQty),
    Unit: product.Unit,
    AuxUnit: row.AuxUnit,
    AuxRate: row.AuxRate,
    AuxQty: row.AuxQty,
    Radix: row.AuxRate,
    Quantity: row.AuxQty,
    auxiliaryUnits: product.AuxiliaryUnits,
    AuxiliaryUnits: undefined,
    Intro: undefined,
  };
}

/** Rows of one product stand together, and products of one combination. */
function contentOf(call: Call, rows: CartRow[]) {
  const rules = new Map<Promotion | undefined, Map<Product, CartRow[]>>();
  for (const row of rows) {
    const product = findGoods(call.state, row.GoodsId)?.product;
    if (!product) continue;
    const rule = combination(promotionOf(call.state, product));
    const products = rules.get(rule) ?? new Map<Product, CartRow[]>();
    rules.set(rule, products);
    products.set(product, [...(products.get(product) ?? []), row]);
  }
  const PromotRules = [...rules].map(([rule, products]) => ({
    RuleId: rule?.Id ?? 0,
    RuleType: rule ? 2 : 0,
    RuleName: rule?.Name ?? '',
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    Multiple: 0,
    MaxBuy: 0,
    Checked: 1,
    Products: [...products].map(([product, lines]) => ({
      ProductId: product.ProductId,
      ProductName: product.ProductName,
      Unit: product.Unit,
      ZeroStockBuy: product.ZeroStockBuy,
      PurchasePower: 1,
      Other: null,
      Goods: lines.map((row) => goodsOf(product, row)),
    })),
  }));
  return { Sellers: rows.length ? [{ Id: SITE.ProprietorId, Name: SITE.name, DeductRate: 0, PromotRules }] : [] };
}

interface Wish {
  GoodsId: number;
  AuxUnit: string;
  AuxRate: number;
  AuxQty: number;
  DiscountId: number;
  DiscountType: number;
}

/** Sets the count of a goods in the cart; 0 takes it out. */
function put(call: Call, wish: Wish): void {
  const { carts } = call.state;
  const { product, goods } = findGoods(call.state, wish.GoodsId) ?? refuse('商品不存在或已下架');
  const same = (row: CartRow) =>
    row.StoreId === call.storeId && row.GoodsId === wish.GoodsId && row.DiscountType === wish.DiscountType;
  if (wish.AuxQty <= 0) return remove(carts, same);
  if (product.Shelved !== 1) refuse(`${product.ProductName}已下架`);
  const AuxRate = wish.AuxRate || 1;
  if (product.ZeroStockBuy !== 1 && wish.AuxQty * AuxRate > goods.Stock) refuse(`${product.ProductName}库存不足`);
  const known = carts.find(same);
  const Id = Math.max(0, ...carts.map((one) => one.Id)) + 1;
  const row = known ?? cartRow(Id, call.storeId, product, goods, 0);
  const { AuxQty, DiscountId, DiscountType } = wish;
  Object.assign(row, { AuxQty, AuxRate, AuxUnit: wish.AuxUnit || row.AuxUnit, DiscountId, DiscountType, IsChecked: 1 });
  if (!known) carts.push(row);
}

const wishOf = (get: (name: string) => string): Wish => ({
  GoodsId: Number(get('GoodsId')),
  AuxUnit: get('AuxUnit'),
  AuxRate: Number(get('AuxRate')) || 1,
  AuxQty: Number(get('AuxQty')) || Number(get('Quantity')) / (Number(get('AuxRate')) || 1) || 0,
  DiscountId: Number(get('DiscountId')) || 0,
  DiscountType: Number(get('DiscountType')) || 0,
});

const putAll = (call: Call, wishes: Xml[]) => {
  if (!call.storeId) refuse('请先登录');
  for (const one of wishes) put(call, wishOf(one.get));
};

/** What the cart now holds of each product, in base units. */
function counts(call: Call) {
  const products = new Map<number, number>();
  for (const row of rowsOf(call)) {
    products.set(row.ProductId, (products.get(row.ProductId) ?? 0) + row.AuxQty * row.AuxRate);
  }
  return { Products: [...products].map(([ProductId, Quantity]) => ({ ProductId, Quantity })) };
}

const KEY = `${SITE.Proprietor}_${SITE.ProprietorId}`;

/** The promotions of the goods that a call names, each with its goods. */
function promotions(call: Call) {
  const found = new Map<Promotion, number[]>();
  for (const id of call.list('GoodsIds').map(Number)) {
    const product = findGoods(call.state, id)?.product;
    const promotion = product && promotionOf(call.state, product);
    if (promotion) found.set(promotion, [...(found.get(promotion) ?? []), id]);
  }
  return { [KEY]: [...found].map(([promotion, ids]) => ({ ...promotion, GoodsIds: ids.join(',') })) };
}

export const operations: Operations = {
  'order.cart.count': (call) => rowsOf(call).length,
  'order.cart.newlist': (call) => contentOf(call, rowsOf(call)),
  'order.cart.list': (call) =>
    contentOf(call, rowsOf(call)).Sellers.map(({ PromotRules, ...seller }) => ({
      ...seller,
      Products: PromotRules.flatMap((rule) => rule.Products),
    })),
  'order.cart.change': (call) =>
    put(
      call,
      wishOf((name) => call.text(name)),
    ),
  'order.cart.delete': (call) => {
    const ids = call.list('CartIds').map(Number);
    remove(call.state.carts, (row) => row.StoreId === call.storeId && ids.includes(row.Id));
  },
  'order.cart.updischecked': (call) => {
    const ids = call.list('CartIds').map(Number);
    for (const row of rowsOf(call)) if (ids.includes(row.Id)) row.IsChecked = call.number('IsChecked') ? 1 : 0;
  },
  'order.cart.promotions': promotions,
  'order.cart.coupons': (call) => ({ [KEY]: couponsFor(call, call.storeId).filter((one) => one.IsAgainPull) }),
  'order.cart.gifts': () => ({}),
  'order.cart.batchadd': (call) => putAll(call, call.xml('Carts').all('Cart')),
  'order.speed.join': (call) => {
    putAll(call, call.xml('Product').all('Goods'));
    return counts(call);
  },
};
