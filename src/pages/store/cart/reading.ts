import { reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { awaited } from '@/core/flow/awaited';
import { latest } from '@/core/flow/latest';
import { setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { Toast } from '@/kit/overlays/Toast';
import { type CartParseResult, cart } from '@/models/cart';
import { CartService, isOld } from '@/services/cart/cart';
import { listChanges } from '@/services/cart/listCart';
import { type CartRows, countKey } from './rows';
import { cartSections } from './sections';

/** So long the cart waits for what has been pressed in a list. */
const PATIENCE = 4000;

/** Reads a buyer's cart, and what is offered on its goods. */
export function cartReading(rows: CartRows) {
  const { lanes } = rows;
  let phase: 'loading' | 'ready' | 'failed' = 'loading';
  const loaded: (() => void)[] = [];
  const only = latest();
  /** What is settled waits for it: the cart as other devices have left it, and what promotions give on its goods. */
  const news = awaited();
  /** The promotions that were read last. */
  let given: Parameters<typeof cart.parsePromotion>[1];

  const loadOffers = ({ sellerIds, productIds, goodsIds }: CartParseResult) => {
    const { tree, buyerId } = rows;
    const bind =
      <T>(attach: (content: T) => void) =>
      (...[ok, content]: [ok: true, content: T] | [ok: false, message: string]) => {
        if (!ok || tree !== rows.tree) return;
        attach(content);
        rows.draw();
      };
    const request = { buyerId, sellerIds: sellerIds.join(',') };
    if (sellerIds.length && productIds.length) {
      const products = { ...request, productIds: productIds.join(',') };
      CartService.loadCoupons({ ...products, callback: bind((found) => cart.parseCoupons(tree, found)) });
      CartService.loadGifts({ ...products, callback: bind((found) => cart.parseGifts(tree, found, rows.digits)) });
    }
    if (sellerIds.length && goodsIds.length) {
      // Until they are read anew, those that were known go on.
      cart.parsePromotion(tree, given);
      const take = bind<typeof given>((found) => {
        given = found;
        cart.parsePromotion(tree, found);
      });
      news.ask((end) =>
        CartService.loadPromotions({
          ...request,
          goodsIds: goodsIds.join(','),
          callback: (...answer) => {
            take(...answer);
            end();
          },
        }),
      );
    }
  };

  const ask = () => {
    const before = rows.edits;
    CartService.load(
      rows.buyerId,
      only((ok, answer) => {
        // The user has gone on meanwhile: the cart is read again once that has been sent.
        if (ok && before !== rows.edits) return lanes.afterAll(only(ask));
        if (ok || phase === 'loading') phase = ok ? 'ready' : 'failed';
        if (ok) {
          const parsed = cart.parseList(answer.Sellers, rows.digits);
          rows.tree = parsed.sources;
          rows.checkIds = parsed.checkIds;
          rows.sections = cartSections(rows.tree);
          rows.known.clear();
          setCartCount(parsed.cartCount);
          loadOffers(parsed);
        } else if (phase === 'failed' && answer) {
          Toast.outdated(reasonOf(answer) || `${wholesale.coreConfig.CartName}加载失败`);
        }
        rows.draw();
        for (const done of loaded.splice(0)) done();
      }),
    );
  };

  /** Takes over what other pages have put into the cart: until it has been read, the user may count on here. */
  const followPages = () => {
    for (const goods of rows.shown) {
      const { gKey, discountType, auxRate, auxQty } = goods;
      const { quantity, translated = 1, unit: Name } = ProductStorage.getGoods(gKey).lines?.[discountType] ?? {};
      if (!quantity || goods.isExpire || lanes.waits(countKey(goods))) continue;
      if (translated !== auxRate) cart.changeCartUnit(goods, { Name, Translated: translated }, rows.digits);
      if (translated !== auxRate || quantity !== auxQty)
        cart.updateCartCount({ cartId: goods.id, num: quantity }, rows.tree);
    }
  };

  /** Only to see whether another device has changed it, the cart is read behind the user's back. */
  const load = (done?: () => void, isQuiet = false): void => {
    if (done) loaded.push(done);
    if (!isQuiet || phase === 'failed') phase = 'loading';
    followPages();
    rows.draw();
    const first = only(ask);
    const start = () => lanes.afterAll(first);
    // What has just been pressed in a list belongs into the cart; what hangs in the network must not keep it away.
    if (listChanges.busy) setTimeout(start, PATIENCE);
    listChanges.afterAll(start);
  };

  return {
    get phase() {
      return phase;
    },
    load,
    /** Runs a step with the cart as it is now, or with the one that is known where that takes too long. */
    whenFresh(step: () => void): void {
      if (isOld()) news.ask((end) => load(end, true));
      news.after(step);
    },
    clear(): void {
      only.cancel();
      given = undefined;
      phase = 'loading';
      for (const done of loaded.splice(0)) done();
    },
  };
}
