import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { feedback } from '@/core/feedback';
import { call, callList, callOptional } from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import { cdata, toXml } from '@/core/utils/xml';
import { type CartSeller, type CheckMap, cart } from '@/models/cart';
import type { Lists } from '@/models/cart/bind';
import type { GiftRecord, ServerProduct, ServerSeller } from '@/models/cart/records';
import type { PromotionRecord } from '@/models/marketing/promotion';
import { ending } from '@/services/refusals';
import { CartService } from './cart';

/** A seller of the plain cart list, without the rules that hold goods together. */
type PlainSeller = Omit<ServerSeller, 'PromotRules'> & { Products?: ServerProduct[] };

/** A goods to be put into the cart, in base units. */
export interface CartEntry {
  fkFlag?: number;
  fkId: number;
  productId: number;
  goodsId: number;
  specValue?: string;
  quantity: number;
}

const offers = <T>(apiName: string, attach: (found: Lists<T> | null) => CartSeller[], done: Done<CartSeller[]>): void =>
  callOptional(apiName, { UserId: user.fkId }, reading(attach, done));

/**
 * The buyer's cart as one list of goods, without what promotions hold together: the tree of the cart engine with a single
 * rule for each seller. No page shows it so; theirs is `CartService`.
 */
export const Cart = {
  loadList(done: Done<CartSeller[]>): void {
    const ruled = ({ Products, ...seller }: PlainSeller) => ({ ...seller, PromotRules: [{ Products }] });
    const toTree = (sellers: PlainSeller[]) => cart.parseList(sellers.map(ruled)).sources;
    callList('order.cart.list', { UserId: user.fkId }, reading(toTree, done));
  },

  loadPromotions: (tree: CartSeller[], done: Done<CartSeller[]>): void =>
    offers<PromotionRecord>('order.cart.promotions', (found) => cart.parsePromotion(tree, found), done),
  loadGifts: (tree: CartSeller[], done: Done<CartSeller[]>): void =>
    offers<GiftRecord>('order.cart.gifts', (found) => cart.parseGifts(tree, found), done),

  parsePromotion: cart.parsePromotion,
  parseSinglePromotion: cart.parseSinglePromotion,
  calacPromotion: cart.caculatePromotion,
  parseGifs: cart.parseGifts,

  getGoods: (tree: CartSeller[], goodsId: number) => cart.getItem(tree, 0, goodsId, 4)[0]?.goods,
  getProduct: (tree: CartSeller[], productId: number) => cart.getItem(tree, 0, productId, 1)[0]?.product,
  getGoodsByCart: (tree: CartSeller[], cartId: number) => cart.getItem(tree, 0, cartId, 5)[0]?.goods,

  judge_quantity: cart.judge_quantity,
  caculate_info: cart.caculate,
  getPrice: cart.loadPrice,
  displayPrice: cart.displayPrice,
  displayLadderPrice: cart.parsePriceRules,
  decorateOrderData: cart.decorateOrderData,

  /** Gives a row another count, in its chosen unit. One that is not allowed is corrected, which is said, and then sent. */
  update_cart_num(tree: CartSeller[], cartId: number, wanted: number, done: Done<unknown>): void {
    const goods = Cart.getGoodsByCart(tree, cartId);
    if (!goods) return done(false, '未找到对应商品信息');
    const before = goods.quantity;
    const judged = cart.judge_quantity(goods, wanted, goods.zeroStockBuy);
    const quantity = judged.success ? wanted : goods.quantity;
    if (!judged.success && (quantity <= 0 || quantity === before)) return done(false, judged.message);
    if (judged.message) feedback.message(judged.message);
    const { productId, goodsId, specValue, discountType, discountId, auxRate, auxUnit } = goods;
    const row = { cartId, buyerId: user.fkId, productId, goodsId, specValue, discountType, discountId };
    const count = { auxRate, auxUnit, auxQty: quantity, quantity: quantity * auxRate };
    const sent: Done<unknown> = (...answer) => {
      const shown = answer[0] ? quantity : before;
      Object.assign(goods, { quantity: shown, auxQty: shown });
      cart.displayPrice(goods);
      done(...answer);
    };
    CartService.changeCartCount({ ...row, ...count, callback: sent });
  },

  /** Opens order confirmation with the ticked goods; what is wrong with them is shown. */
  submitOrder: (tree: CartSeller[], checkIds: CheckMap): void =>
    cart.submitOrder(tree, checkIds, (ok, _, text) => {
      if (ok) NavigateHelper.navigate('OrderConfirm', { worker: false, productinfo: text });
      else feedback.message(text);
    }),

  /** Puts several goods into the cart at once and answers with what to say of it. */
  batchAddCart(goods: CartEntry[], done?: Done<string>): void {
    const Cart = goods.map((one) => ({
      FKFlag: one.fkFlag ?? 2,
      FKId: one.fkId,
      ProductId: one.productId,
      GoodsId: one.goodsId,
      SpecValue: cdata(one.specValue),
      Quantity: one.quantity,
    }));
    call('order.cart.batchadd', { UserId: user.fkId, Carts: toXml({ Cart }) }, ending('加购成功！', '', done));
  },
  addGoodsCart: (goods: CartEntry, done?: Done<string>): void => Cart.batchAddCart([goods], done),
};
