import { isLost, reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { awaited, PATIENCE } from '@/core/flow/awaited';
import { latest } from '@/core/flow/latest';
import { loadCartCount, setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { Toast } from '@/kit/overlays/Toast';
import { type CartParseResult, cart } from '@/models/cart';
import type { CartContent } from '@/models/cart/records';
import { CartService, isOld } from '@/services/cart/cart';
import { listChanges } from '@/services/cart/listCart';
import { type CartRows, countKey } from './rows';
import type { cartTicks } from './ticks';

export interface Loading {
  /** The user sees no loading state: it is only checked whether another device has changed the cart. */
  isQuiet?: boolean;
  done?: () => void;
}

/** Loads a buyer's cart, with the promotions, coupons and gifts of its goods. */
export function cartReading(rows: CartRows, ticks: Pick<ReturnType<typeof cartTicks>, 'keep' | 'forget'>) {
  const { sendQueue } = rows;
  let phase: 'loading' | 'ready' | 'failed' = 'loading';
  const loaded: (() => void)[] = [];
  const only = latest();
  /** Running loads that 结算 has to wait for: the cart itself, and its promotions. */
  const news = awaited();
  const renewal = awaited();
  /** When the cart on the screen was read, or is being read anew. */
  let readAt = 0;
  /** The promotions loaded last. */
  let given: Parameters<typeof cart.parsePromotion>[1];
  /** The goods that promotions may be for, and those whose promotions have been told. */
  let wanted: number[] = [];
  const told = new Set<number>();

  /** The server knows what the counts earn. */
  let askGifts = () => {};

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
    wanted = goodsIds;
    if (sellerIds.length && productIds.length) {
      const products = { ...request, productIds: productIds.join(',') };
      CartService.loadCoupons({ ...products, callback: bind((found) => cart.parseCoupons(tree, found)) });
      const newest = latest();
      const give = bind<Parameters<typeof cart.parseGifts>[1]>((found) => cart.parseGifts(tree, found, rows.digits));
      askGifts = () => CartService.loadGifts({ ...products, callback: newest(give) });
      askGifts();
    }
    if (sellerIds.length && goodsIds.length) {
      // Until the new promotions are loaded, the old ones are used.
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
            // Without a reply they are asked for again at 结算.
            if (!answer[0] && isLost(answer[1])) readAt = 0;
            else if (tree === rows.tree) for (const id of goodsIds) told.add(id);
            end();
          },
        }),
      );
    }
  };

  const show = ({ Sellers }: CartContent) => {
    const parsed = cart.parseList(Sellers, rows.digits);
    const shown = new Map(rows.shown.map((goods) => [goods.id, goods]));
    rows.take(parsed.sources);
    rows.checkIds = parsed.checkIds;
    ticks.keep(shown);
    setCartCount(parsed.cartCount);
    loadOffers(parsed);
  };

  const ask = () => {
    const [before, askedAt] = [rows.edits, Date.now()];
    CartService.load(
      rows.buyerId,
      only((ok, answer) => {
        // The user has changed something meanwhile: load again after that has been sent.
        if (ok && before !== rows.edits) return sendQueue.afterAll(only(ask));
        if (ok || phase === 'loading') phase = ok ? 'ready' : 'failed';
        if (ok) {
          readAt = askedAt;
          show(answer);
        } else if (phase === 'failed' && answer) {
          Toast.outdated(reasonOf(answer) || `${wholesale.coreConfig.CartName}加载失败`);
        }
        rows.draw();
        for (const done of loaded.splice(0)) done();
      }),
    );
  };

  /** Reads the cart while changes wait for it. */
  const renew = (end: () => void) => {
    const { tree, buyerId } = rows;
    const before = sendQueue.answers;
    readAt = Date.now();
    CartService.load(buyerId, (...answer) => {
      if (!answer[0]) readAt = 0;
      if (answer[0] && tree === rows.tree) {
        // The server has taken another change meanwhile, which may be missing here.
        if (before !== sendQueue.answers) return renew(end);
        show(answer[1]);
        rows.draw();
      }
      end();
    });
  };

  /** Shows counts that were changed on other pages. The user may change them here before the cart has been loaded. */
  const followPages = () => {
    for (const goods of rows.shown) {
      const { gKey, discountType, auxRate, auxQty } = goods;
      const { quantity, translated = 1, unit: Name } = ProductStorage.getGoods(gKey).lines?.[discountType] ?? {};
      if (!quantity || goods.isExpire || sendQueue.waits(countKey(goods))) continue;
      if (quantity * translated > auxQty * auxRate) ticks.forget(goods);
      if (translated !== auxRate) cart.changeCartUnit(goods, { Name, Translated: translated }, rows.digits);
      if (translated !== auxRate || quantity !== auxQty)
        cart.updateCartCount({ cartId: goods.id, num: quantity }, rows.tree);
    }
  };

  const load = ({ isQuiet, done }: Loading = {}): void => {
    if (done) loaded.push(done);
    if (!isQuiet || phase === 'failed') phase = 'loading';
    followPages();
    rows.draw();
    const first = only(ask);
    const start = () => sendQueue.afterAll(first);
    // Goods just added in a list must be sent first. But a slow network must not stop the cart from loading.
    if (listChanges.busy) setTimeout(start, PATIENCE);
    listChanges.afterAll(start);
  };

  return {
    get phase() {
      return phase;
    },
    /** Nobody knows yet what promotions give on some of the goods. */
    get lacksOffers() {
      return wanted.some((id) => !told.has(id));
    },
    load,
    askGifts: (): void => askGifts(),
    /**
     * Loads the cart again if it is old, then runs `step`. If loading takes too long, `step` runs with the old cart.
     */
    whenFresh(step: () => void): void {
      if (isOld(readAt)) news.ask((done) => load({ isQuiet: true, done }));
      news.after(step);
    },
    /**
     * Looks, while the user still counts, whether another device has ordered what is shown: his count would put it back.
     * Then the cart is read before anything is sent. Nothing waits for this.
     */
    lookAhead(): void {
      loadCartCount(rows.buyerId, (count) => {
        if (count < rows.shown.length) readAt = 0;
      });
    },
    /** Runs `step` once the rows show what other devices have changed, if they have stood there for a while. */
    whenRenewed(step: () => void): void {
      if (isOld(readAt)) renewal.ask(renew);
      renewal.after(step);
    },
    clear(): void {
      only.cancel();
      given = undefined;
      told.clear();
      phase = 'loading';
      for (const done of loaded.splice(0)) done();
    },
  };
}
