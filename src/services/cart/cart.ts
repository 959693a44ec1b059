import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { PATIENCE } from '@/core/flow/awaited';
import { call, callOptional } from '@/core/http/http';
import { type GoodsLine, inBase, ProductStorage, type Renewal } from '@/core/storage/productStorage';
import { addUp } from '@/core/utils/numbers';
import type { Lists } from '@/models/cart/bind';
import { type CartContent, type CartDiscount, type GiftRecord, RuleType, type ServerRule } from '@/models/cart/records';
import type { PromotionRecord } from '@/models/marketing/promotion';

const V3 = { version: '3.0' };

/** The content of a cart, or an empty record when the server sends none. */
export const cartContent =
  (done?: Done<CartContent>): Done<CartContent | null> =>
  (...answer) =>
    answer[0] ? done?.(true, answer[1] || {}) : done?.(...answer);

/** The goods of a cart that lie there by themselves: those of a package are counted with it. */
export const looseGoods = (rules: readonly ServerRule[] = []) =>
  rules
    .filter(({ RuleType: type }) => type !== RuleType.Package)
    .flatMap(({ Products = [] }) => Products)
    .flatMap(({ ProductId, Goods = [] }) => Goods.map((goods) => ({ ...goods, ProductId })));

const linesIn = ({ Sellers = [] }: CartContent) =>
  Sellers.flatMap(({ Id: sellerId = 0, PromotRules }) =>
    looseGoods(PromotRules).map(({ ProductId: productId = 0, GoodsId: goodsId = 0, ...line }) => {
      const { AuxQty: quantity, AuxRate: translated, AuxUnit: unit, DiscountType: discountType = 0 } = line;
      return { sellerId, productId, goodsId, quantity, translated, unit, discountType };
    }),
  );

/** After this time another device may have changed the cart. */
const FRESH = 30_000;
let askedAt = Date.now();
/** When the cart was asked for that has been read last. */
let readAt = askedAt;
export const isOld = (since = askedAt): boolean => flags.isLogin && Date.now() - since >= FRESH;
/** The cart that was asked for last, until it has come. */
let coming: Renewal | undefined;
/** A cart is on its way that will tell of this goods. */
export const isComing = (goodsId: number): boolean => coming?.tells(goodsId) ?? false;

/** Loads a cart. Lists are told what has changed in it, for example by another device or an order. */
export function load(buyerId: number, callback?: Done<CartContent>): void {
  const asked = Date.now();
  askedAt = asked;
  const renewal = ProductStorage.renewing();
  coming = renewal;
  const loaded: Done<CartContent> = (...answer) => {
    // A phone that has just woken may have no network yet: its cart is as old as before.
    if (answer[0]) readAt = asked;
    if (coming === renewal) coming = undefined;
    for (const { key, quantity } of answer[0] ? renewal.take(linesIn(answer[1])) : []) {
      pushCommander('refresh_product_number', { type: 'cart', isRead: true, key, quantity });
    }
    callback?.(...answer);
  };
  const data = {
    FKId: dns.proprietorId,
    FKFlag: dns.proprietor,
    UserId: buyerId || 0,
    areaId: user.area.areaId || 0,
  };
  callOptional('order.cart.newlist', data, cartContent(loaded), V3);
}

export const cartChangedText = () => `${wholesale.coreConfig.CartName}已在别处修改，请核对`;
/** A price has gone up, or an offer has ended. */
export const DEARER_TEXT = '商品金额已更新，请核对';

/**
 * Calls `then` with the cart, loaded again, if the last load is a while ago. Otherwise, or if it can't be loaded, `then`
 * gets nothing.
 */
export function readIfOld(buyerId: number, then: (cart?: CartContent) => void, isDue = isOld(readAt)): void {
  // One that is still on its way tells nothing yet.
  if (!isDue) return then();
  let isOver = false;
  const end = (cart?: CartContent) => {
    clearTimeout(timer);
    if (!isOver) then(cart);
    isOver = true;
  };
  const timer = setTimeout(end, PATIENCE);
  load(buyerId, (...answer) => end(answer[0] ? answer[1] : undefined));
}

/**
 * A count that a list shows, beside the line of the cart that it stands for. `sum`: nobody has changed that, but the list
 * shows the sum of what lies there at several prices. `changed`: another device has.
 */
export function compareHeld(cart: CartContent, shown: GoodsLine & { goodsId: number }) {
  const rows = linesIn(cart).filter(({ goodsId }) => goodsId === shown.goodsId);
  const line: GoodsLine = rows.find(({ discountType }) => discountType === shown.discountType) ?? { quantity: 0 };
  const unlike = addUp(rows, inBase, 4) === inBase(shown) ? 'sum' : 'changed';
  return { line, state: inBase(line) === inBase(shown) ? 'same' : unlike } as const;
}

export interface CheckRequest {
  /** Cart row ids, joined by commas. */
  ids?: string;
  status?: number;
  buyerId?: number;
  callback?: Done<unknown>;
}

function updateCheckStatus({ ids, status, buyerId, callback }: CheckRequest): void {
  const data = { CartIds: ids || '', IsChecked: status || 0, UserId: buyerId || 0, Token: user.token };
  call('order.cart.updischecked', data, callback, V3);
}

export interface CountRequest {
  cartId?: number;
  buyerId?: number;
  productId: number;
  goodsId: number;
  specValue?: string;
  discountType?: CartDiscount;
  discountId?: number;
  auxRate?: number;
  auxUnit?: string;
  auxQty?: number;
  /** In base units. */
  quantity: number;
  callback?: Done<unknown>;
}

function changeCartCount(request: CountRequest): void {
  const data = {
    CartIds: request.cartId || 0,
    UserId: request.buyerId || 0,
    Token: user.token,
    FKId: dns.proprietorId,
    FKFlag: dns.proprietor,
    ProductId: request.productId,
    GoodsId: request.goodsId,
    SpecValue: request.specValue ?? '',
    DiscountType: request.discountType ?? 0,
    DiscountId: request.discountId ?? 0,
    AuxRate: request.auxRate ?? 1,
    AuxUnit: request.auxUnit ?? '',
    AuxQty: request.auxQty ?? 0,
    Quantity: request.quantity,
  };
  const send = (done: Done<unknown>) => call('order.cart.change', data, done, V3);
  ProductStorage.writing([request.goodsId], send, request.callback);
}

function delCart({ ids, buyerId, callback }: Omit<CheckRequest, 'status'>): void {
  const data = { CartIds: ids || '', Token: user.token, UserId: buyerId || 0, FKFlag: dns.proprietor };
  call('order.cart.delete', data, callback, V3);
}

interface OffersRequest<T> {
  /** Ids, joined by commas. */
  sellerIds?: string;
  buyerId?: number;
  callback?: Done<T | null>;
}

const offers = (request: OffersRequest<never>) => ({
  ProprietorId: dns.proprietorId,
  UserId: request.buyerId || 0,
  FKFlag: 2,
  Token: user.token,
  fkids: request.sellerIds || '',
});

export type ProductsRequest<T> = OffersRequest<T> & { productIds?: string };
export type GoodsRequest<T> = OffersRequest<T> & { goodsIds?: string };

const loadCoupons = (request: ProductsRequest<Lists<object>>): void =>
  callOptional(
    'order.cart.coupons',
    { ...offers(request), productIds: request.productIds || '' },
    request.callback,
    V3,
  );

const loadGifts = (request: ProductsRequest<Lists<GiftRecord>>): void =>
  callOptional('order.cart.gifts', { ...offers(request), productIds: request.productIds || '' }, request.callback, V3);

const loadPromotions = (request: GoodsRequest<Lists<PromotionRecord>>): void =>
  callOptional('order.cart.promotions', { ...offers(request), goodsIds: request.goodsIds || '' }, request.callback, V3);

/** The store's own cart on the server. */
export const CartService = {
  load,
  loadCoupons,
  loadGifts,
  loadPromotions,
  updateCheckStatus,
  changeCartCount,
  delCart,
};
