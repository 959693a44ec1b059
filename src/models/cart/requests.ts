import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { pushCommander } from '@/core/events';
import { call, callOptional } from '@/core/http/http';
import { ProductStorage } from '@/core/storage/productStorage';
import type { PromotionRecord } from '@/models/marketing/promotion';
import type { Lists } from './bind';
import { type CartContent, type CartDiscount, type GiftRecord, RuleType, type ServerRule } from './records';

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

const heldIn = ({ Sellers = [] }: CartContent) =>
  Sellers.flatMap(({ Id: sellerId = 0, PromotRules }) =>
    looseGoods(PromotRules).map(({ ProductId: productId = 0, GoodsId: goodsId = 0, ...line }) => {
      const { AuxQty: quantity, AuxRate: translated, AuxUnit: unit, DiscountType: discountType = 0 } = line;
      return { sellerId, productId, goodsId, quantity, translated, unit, discountType };
    }),
  );

/** Lists hear what else it holds, as another device or a finished order has left it. */
export function load(buyerId: number, callback?: Done<CartContent>): void {
  const renew = ProductStorage.renewing();
  const loaded: Done<CartContent> = (...answer) => {
    for (const { key, quantity } of answer[0] ? renew(heldIn(answer[1])) : []) {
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

export interface CheckRequest {
  /** Cart row ids, joined by commas. */
  ids?: string;
  status?: number;
  buyerId?: number;
  callback?: Done<unknown>;
}

export function updateCheckStatus({ ids, status, buyerId, callback }: CheckRequest): void {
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

export function changeCartCount(request: CountRequest): void {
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

export function delCart({ ids, buyerId, callback }: Omit<CheckRequest, 'status'>): void {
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

export const loadCoupons = (request: ProductsRequest<Lists<object>>): void =>
  callOptional(
    'order.cart.coupons',
    { ...offers(request), productIds: request.productIds || '' },
    request.callback,
    V3,
  );

export const loadGifts = (request: ProductsRequest<Lists<GiftRecord>>): void =>
  callOptional('order.cart.gifts', { ...offers(request), productIds: request.productIds || '' }, request.callback, V3);

export const loadPromotions = (request: GoodsRequest<Lists<PromotionRecord>>): void =>
  callOptional('order.cart.promotions', { ...offers(request), goodsIds: request.goodsIds || '' }, request.callback, V3);
