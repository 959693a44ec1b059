import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { call, callOptional } from '@/core/http/http';
import type { Lists } from '@/models/cart/bind';
import type { CartContent, GiftRecord } from '@/models/cart/records';
import type { PromotionRecord } from '@/models/marketing/promotion';
import { type CheckRequest, type CountRequest, cartContent, type GoodsRequest, type ProductsRequest } from './cart';
import type { InCart } from './packageSale';

const V31 = { version: '3.1' };
const ofBuyer = (buyerId: number | undefined, data: object) => ({ Token: user.token, UserId: buyerId || 0, ...data });

const ask = <T extends object>(name: string, buyerId: number | undefined, data: object, done?: Done<T | null>) =>
  callOptional(`order.picking.${name}`, ofBuyer(buyerId, data), done, V31);

const send = (name: string, buyerId: number | undefined, data: object, done?: Done<unknown>) =>
  call(`order.picking.${name}`, ofBuyer(buyerId, data), done, V31);

const area = () => user.area.areaId || 0;

/** The cart that staff fill for a customer, on the server. It takes the requests of `CartService` and `PackedSaleService`. */
export const PickingService = {
  load: (buyerId: number, callback?: Done<CartContent>): void =>
    ask('cart', buyerId, { AreaId: area() }, cartContent(callback)),

  loadGifts: ({ buyerId, productIds, callback }: ProductsRequest<Lists<GiftRecord>>): void =>
    ask('gifts', buyerId, { ProductIds: productIds || '' }, callback),

  loadPromotions: ({ buyerId, goodsIds, callback }: GoodsRequest<Lists<PromotionRecord>>): void =>
    ask('promotions', buyerId, { GoodsIds: goodsIds || '' }, callback),

  changeCartCount({ buyerId, callback, ...row }: Omit<CountRequest, 'cartId'>): void {
    const data = {
      ProductId: row.productId || 0,
      GoodsId: row.goodsId || 0,
      SpecValue: row.specValue || '',
      // This cart counts the chosen unit.
      Quantity: row.auxQty || 0,
      DiscountType: row.discountType || 0,
      DiscountId: row.discountId || 0,
      AuxQty: row.auxQty || 0,
      AuxUnit: row.auxUnit ?? 0,
      AuxRate: row.auxRate || 0,
    };
    send('change', buyerId, data, callback);
  },

  delCart: ({ buyerId, ids, callback }: Omit<CheckRequest, 'status'>): void =>
    send('delete', buyerId, { Ids: ids || '' }, callback),

  updateCheckStatus: ({ buyerId, status, ids, callback }: CheckRequest): void =>
    send('checked', buyerId, { Status: status || 0, Ids: ids || '' }, callback),

  /** Puts the goods of an earlier order into the cart again. */
  orderAgainBuy: ({ orderId, callback }: { orderId: number; callback?: Done<unknown> }): void =>
    call('order.picking.againbuy', { Token: user.token, OrderId: orderId || 0 }, callback, V31),

  changePackageMultiple: ({ buyerId, packageId, multiple }: InCart & { multiple: number }, done: Done<unknown>): void =>
    send('packed.change', buyerId, { PackedId: packageId || 0, Multiple: multiple || 0, AreaId: area() }, done),

  changePackageChecked: ({ buyerId, packageId, status }: InCart & { status: number }, done: Done<unknown>): void =>
    send('packed.checked', buyerId, { PackedId: packageId || 0, Status: status || 0 }, done),

  deletePackageInCart: ({ buyerId, packageId }: InCart, done: Done<unknown>): void =>
    send('packed.delete', buyerId, { PackedId: packageId || 0 }, done),
};
