import { IN_DOUBT_TEXT, isLost, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { awaited } from '@/core/flow/awaited';
import { changes } from '@/core/flow/changes';
import { latest } from '@/core/flow/latest';
import { setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { toFloat } from '@/core/utils/numbers';
import { Toast } from '@/kit/overlays/Toast';
import {
  CartDiscount,
  type CartGoods,
  type CartParseResult,
  type CartRule,
  type CartSeller,
  type CartSubmitItem,
  type CheckMap,
  cart,
  RowStatus,
} from '@/models/cart';
import { cartChangedText, isOld } from '@/models/cart/requests';
import type { AuxiliaryUnit } from '@/models/goods/prices';
import { listChanges } from '@/services/cart/listCart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { ProductService } from '@/services/goods/product';
import { type CartSection, cartSections } from './sections';

const QUIET = 800;
const PATIENCE = 4000;

interface Options {
  buyerId: () => number;
  digits: () => { priceDigits: number; quantityDigits: number };
  /** Draws the cart again. */
  changed: () => void;
}

interface Counted {
  sellerId: number;
  productId: number;
  goodsId: number;
  discountType?: CartDiscount;
  auxUnit?: string;
  auxRate?: number;
  auxQty?: number;
}

/** Tells lists and product pages how much of a goods the cart holds, in base units. */
export function globalProductNumberNotice(row: Counted): void {
  const { sellerId, productId, goodsId, discountType, auxUnit: unit, auxRate: translated, auxQty: quantity } = row;
  const key = [2, sellerId, productId, goodsId].join('_');
  ProductStorage.change(2, sellerId, productId, goodsId, { discountType, unit, translated, quantity });
  const sum = ProductStorage.getProductByGoodKey(key).quantity ?? 0;
  pushCommander('refresh_product_number', { type: 'cart', key, quantity: sum });
}

/** How a row is counted, and what that costs. */
const countOf = (goods: CartGoods) => {
  const { quantity, auxQty, auxRate, translated, auxUnit, unit } = goods;
  const { priceRules, ladders, salesPrice, salesIntegral } = goods;
  return { quantity, auxQty, auxRate, translated, auxUnit, unit, priceRules, ladders, salesPrice, salesIntegral };
};

/** Whoever has been sent to the login page knows why: the answer is empty then. */
const tell = (show: (text: string) => void, answer: unknown, words: string): void => {
  if (answer) show(reasonOf(String(answer)) || words);
};

type Answered = (ok: boolean, answer: unknown) => void;

/** Something of the cart that the user changes step by step. */
interface Changing<S> {
  key: string;
  read: () => S;
  write: (state: S) => void;
  send: (answered: Answered) => void;
}

/**
 * One buyer's cart. Every change shows at once and is sent behind the user's back; what the server refuses is put back
 * as it was.
 */
export function buyerCart({ buyerId, digits, changed }: Options) {
  let tree: CartSeller[] = [];
  let checkIds: CheckMap = {};
  let sections: CartSection[] = [];
  let totals = cart.caculate([], {});
  let phase: 'loading' | 'ready' | 'failed' = 'loading';
  /** Counts what the user does: a cart read before it is old. */
  let edits = 0;
  let refusals = 0;
  const loaded: (() => void)[] = [];
  const only = latest();
  const lanes = changes();
  /** What is settled waits for it: the cart as other devices have left it, and what promotions give on its goods. */
  const news = awaited();
  /** The promotions that were read last. */
  let given: Parameters<typeof cart.parsePromotion>[1];
  /** What the server is known to hold of that which the user has changed. */
  const known = new Map<string, unknown>();
  /** Rows on their way out, as they were. */
  const leaving = new Map<CartGoods, Pick<CartGoods, 'showStatus' | 'isExpire' | 'isChecked'>>();
  /** Ticks that the server has not heard of. */
  const ticks = new Map<number, boolean>();

  const draw = () => {
    totals = cart.caculate(tree, checkIds);
    changed();
  };
  /** What lies in the cart, to be compared. */
  const print = () =>
    JSON.stringify(
      sections.flatMap(({ data }) =>
        data.map(({ goods: { id, auxQty, auxRate, multiple } }) => [id, auxQty, auxRate, multiple]),
      ),
    );
  const recount = () => {
    edits += 1;
    draw();
  };
  const rearrange = () => {
    sections = cartSections(tree);
    recount();
    setCartCount(totals.cartCount - leaving.size);
  };

  // ---- loading

  const loadOffers = ({ sellerIds, productIds, goodsIds }: CartParseResult) => {
    const mine = tree;
    const bind =
      <T>(attach: (content: T) => void) =>
      (...[ok, content]: [ok: true, content: T] | [ok: false, message: string]) => {
        if (!ok || mine !== tree) return;
        attach(content);
        draw();
      };
    const request = { buyerId: buyerId(), sellerIds: sellerIds.join(',') };
    if (sellerIds.length && productIds.length) {
      const products = { ...request, productIds: productIds.join(',') };
      cart.loadCoupons({ ...products, callback: bind((found) => cart.parseCoupons(tree, found)) });
      cart.loadGifts({ ...products, callback: bind((found) => cart.parseGifts(tree, found, digits())) });
    }
    if (sellerIds.length && goodsIds.length) {
      // Until they are read anew, those that were known go on.
      cart.parsePromotion(tree, given);
      const take = bind<typeof given>((found) => {
        given = found;
        cart.parsePromotion(tree, found);
      });
      news.ask((end) =>
        cart.loadPromotions({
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
    const before = edits;
    cart.load(
      buyerId(),
      only((ok, answer) => {
        // The user has gone on meanwhile: the cart is read again once that has been sent.
        if (ok && before !== edits) return lanes.afterAll(only(ask));
        if (ok || phase === 'loading') phase = ok ? 'ready' : 'failed';
        if (ok) {
          const parsed = cart.parseList(answer.Sellers, digits());
          tree = parsed.sources;
          checkIds = parsed.checkIds;
          sections = cartSections(tree);
          known.clear();
          setCartCount(parsed.cartCount);
          loadOffers(parsed);
        } else if (phase === 'failed') {
          tell(Toast.outdated, answer, `${wholesale.coreConfig.CartName}加载失败`);
        }
        draw();
        for (const done of loaded.splice(0)) done();
      }),
    );
  };

  /** Takes over what other pages have put into the cart: until it has been read, the user may count on here. */
  const followPages = () => {
    for (const goods of sections.flatMap(({ data }) => data.map((line) => line.goods))) {
      const { gKey, discountType, auxRate, auxQty } = goods;
      const { quantity, translated = 1, unit: Name } = ProductStorage.getGoods(gKey).lines?.[discountType] ?? {};
      if (!quantity || goods.isExpire || lanes.waits(countKey(goods))) continue;
      if (translated !== auxRate) cart.changeCartUnit(goods, { Name, Translated: translated }, digits());
      if (translated !== auxRate || quantity !== auxQty)
        cart.updateCartCount({ cartId: goods.id, num: quantity }, tree);
    }
  };

  /** Only to see whether another device has changed it, the cart is read behind the user's back. */
  const load = (done?: () => void, isQuiet = false): void => {
    if (done) loaded.push(done);
    if (!isQuiet || phase === 'failed') phase = 'loading';
    followPages();
    draw();
    const first = only(ask);
    const start = () => lanes.afterAll(first);
    // What has just been pressed in a list belongs into the cart; what hangs in the network must not keep it away.
    if (listChanges.busy) setTimeout(start, PATIENCE);
    listChanges.afterAll(start);
  };

  /** Only the cart itself can tell what has become of a change without an answer, or another device has left. */
  const readAnew = (why = IN_DOUBT_TEXT) => {
    refusals += 1;
    feedback.message(why);
    load();
  };

  // ---- changes

  /** Sends the state that stands once the user has come to rest. */
  const save = <S>({ key, read, write, send }: Changing<S>, before: S) => {
    const login = flags.loginCount;
    if (!known.has(key)) known.set(key, before);
    const start = (done: () => void, isAgain = false) => {
      const sent = read();
      send((ok, answer) => {
        // The next account's cart is another one.
        if (login !== flags.loginCount) return done();
        // The cart takes the same count twice without harm.
        if (isLost(answer) && !isAgain) return start(done, true);
        if (ok) known.set(key, sent);
        else if (isLost(answer)) readAnew();
        else if (answer === cartChangedText()) {
          lanes.drop(key);
          readAnew(cartChangedText());
        } else if (!lanes.waits(key)) {
          refusals += 1;
          write(known.get(key) as S);
          recount();
          tell(feedback.message, answer, '修改失败');
        }
        done();
      });
    };
    lanes.put(key, start, QUIET);
  };
  const change = <S>(changing: Changing<S>, step: () => void) => {
    const before = changing.read();
    step();
    recount();
    if (JSON.stringify(before) !== JSON.stringify(changing.read())) save(changing, before);
  };

  const countKey = (goods: CartGoods) => `count ${goods.id}`;
  const counting = (goods: CartGoods): Changing<ReturnType<typeof countOf>> => ({
    key: countKey(goods),
    read: () => countOf(goods),
    write: (count) => {
      Object.assign(goods, count);
      globalProductNumberNotice(goods);
    },
    send: (callback) => {
      const { productId, goodsId, specValue, discountType, discountId, auxRate, auxUnit, auxQty } = goods;
      const row = { buyerId: buyerId(), productId, goodsId, specValue, discountType, discountId };
      const quantity = toFloat(auxQty * auxRate, digits().quantityDigits);
      const { auxQty: shown, auxRate: translated } = known.get(countKey(goods)) as ReturnType<typeof countOf>;
      cart.findOther(row.buyerId, { goodsId, discountType, quantity: shown, translated }, (other) => {
        if (other) return callback(false, cartChangedText());
        globalProductNumberNotice(goods);
        cart.changeCartCount({ ...row, auxRate, auxUnit, auxQty, quantity, callback });
      });
    },
  });

  const setSets = (rule: CartRule, multiple: number) => {
    rule.multiple = multiple;
    for (const goods of rule.products.flatMap((product) => product.goods)) goods.multiple = multiple;
  };

  const sendTicks = (done: () => void) => {
    const [checked] = ticks.values();
    const ids = [...ticks].filter((tick) => tick[1] === checked).map(([id]) => id);
    for (const id of ids) ticks.delete(id);
    const callback = () => {
      if (ticks.size) lanes.put('ticks', sendTicks);
      done();
    };
    cart.updateCheckStatus({ buyerId: buyerId(), ids: ids.join(','), status: checked ? 1 : 0, callback });
  };
  const saveTicks = (ids: readonly number[], checked: boolean) => {
    for (const id of ids) ticks.set(id, checked);
    if (ids.length) lanes.put('ticks', sendTicks);
  };

  // ---- rows that leave

  const hide = (rows: readonly CartGoods[]) => {
    for (const goods of rows) {
      const { showStatus, isExpire } = goods;
      leaving.set(goods, { showStatus, isExpire, isChecked: checkIds[goods.id] ? 1 : 0 });
      Object.assign(goods, { showStatus: RowStatus.Hidden, isExpire: true, isChecked: 0 });
      delete checkIds[goods.id];
      if (lanes.waits(countKey(goods))) Object.assign(goods, known.get(countKey(goods)));
      lanes.drop(countKey(goods));
    }
    rearrange();
  };

  const bringBack = (rows: readonly CartGoods[]) => {
    for (const goods of rows) {
      Object.assign(goods, leaving.get(goods));
      if (goods.isChecked) checkIds[goods.id] = true;
      leaving.delete(goods);
    }
    if (rows.length) rearrange();
  };

  /** Ends the way out of rows that the server has deleted, or has not. */
  const leave = (rows: readonly CartGoods[], done: string, failed: string) => (ok: boolean, answer: unknown) => {
    if (!ok) {
      bringBack(rows);
      if (isLost(answer)) return readAnew();
      return tell(feedback.error, answer, failed);
    }
    for (const goods of rows) leaving.delete(goods);
    const ids = rows.map((goods) => goods.id);
    cart.removeCart(tree, ids, rearrange);
    for (const { sellerId, productId, goodsId, auxRate, discountType } of rows) {
      // What lies there beside the package stays.
      if (discountType !== CartDiscount.Package) {
        globalProductNumberNotice({ sellerId, productId, goodsId, auxRate, discountType });
      }
    }
    if (done) feedback.success(done);
  };

  /** Waits for counts on their way: they would put the rows into the cart again. */
  const remove = (rows: readonly CartGoods[], send: (done: () => void) => void) => {
    hide(rows);
    lanes.afterAll(() => lanes.put(`remove ${rows[0]?.id}`, send));
  };

  const deleteRows = (rows: readonly CartGoods[], left: Answered, done: () => void) => {
    const ids = rows.map((goods) => goods.id).join(',');
    const callback: Answered = (ok, answer) => {
      left(ok, answer);
      done();
    };
    cart.delCart({ buyerId: buyerId(), ids, callback });
  };

  return {
    get sections() {
      return sections;
    },
    get totals() {
      return totals;
    },
    get phase() {
      return phase;
    },
    isChecked: (goods: CartGoods): boolean => checkIds[goods.id] === true,
    /** The ticked rows, or those that cannot be bought any more. */
    rows: (which: 'checked' | 'gone'): CartGoods[] =>
      cart.getCheckeds(tree, which === 'gone' ? 1 : 0, checkIds).list.filter((goods) => !leaving.has(goods)),

    load,
    /** Sends at once what still waits for the user to come to rest. */
    flush: lanes.flush,
    /** Forgets everything, as for another account. */
    clear(): void {
      only.cancel();
      lanes.clear();
      for (const kept of [known, leaving, ticks]) kept.clear();
      given = undefined;
      // What was being settled is gone.
      refusals += 1;
      [tree, checkIds, sections, phase] = [[], {}, [], 'loading'];
      draw();
      for (const done of loaded.splice(0)) done();
    },

    /** Ticks a seller's goods, or with 0 all of them. */
    checkAll(sellerId: number, checked: boolean): void {
      cart.selectAllStatus(tree, sellerId, checked, (_, map, ids) => {
        checkIds = map;
        recount();
        saveTicks(ids, checked);
      });
    },
    check(goods: CartGoods, checked: boolean): void {
      goods.isChecked = checked ? 1 : 0;
      checkIds[goods.id] = checked;
      recount();
      saveTicks([goods.id], checked);
    },
    checkPackage(rule: CartRule, checked: boolean): void {
      cart.selectPackageStatus(tree, rule.id, checked, checkIds, recount);
      lanes.put(`tick ${rule.id}`, (done) => {
        const row = { buyerId: buyerId(), packageId: rule.id, status: rule.isChecked ? 1 : 0 };
        PackedSaleService.changePackageChecked(row, done);
      });
    },

    setCount: (goods: CartGoods, num: number): void =>
      change(counting(goods), () => cart.updateCartCount({ cartId: goods.id, num }, tree)),
    setUnit: (goods: CartGoods, unit: AuxiliaryUnit): void =>
      change(counting(goods), () => {
        const { success, message } = cart.changeCartUnit(goods, unit, digits());
        if (!success) feedback.message(message);
      }),
    setPackageCount: (rule: CartRule, multiple: number): void =>
      change(
        {
          key: `sets ${rule.id}`,
          read: () => rule.multiple,
          write: (count) => setSets(rule, count),
          send: (answered) => {
            const row = { buyerId: buyerId(), packageId: rule.id, multiple: rule.multiple };
            PackedSaleService.changePackageMultiple(row, answered);
          },
        },
        () => setSets(rule, multiple),
      ),

    delete(rows: readonly CartGoods[]): void {
      remove(rows, (done) => deleteRows(rows, leave(rows, '删除成功', '删除失败'), done));
    },
    deletePackage(rule: CartRule): void {
      const rows = rule.products.flatMap((product) => product.goods);
      const left = leave(rows, '删除成功', '删除失败');
      lanes.drop(`sets ${rule.id}`);
      remove(rows, (done) =>
        PackedSaleService.deletePackageInCart({ buyerId: buyerId(), packageId: rule.id }, (ok, answer) => {
          left(ok, answer);
          done();
        }),
      );
    },
    /** Moves rows to the favourites: those that get there leave the cart. */
    favour(rows: readonly CartGoods[]): void {
      const wanted = new Map(rows.map(({ productId, sellerId }) => [productId, sellerId]));
      remove(rows, (done) => {
        let reason = '';
        const added = new Set<number>();
        const next = () => {
          const [product] = wanted;
          if (!product) {
            const left = rows.filter((goods) => added.has(goods.productId));
            bringBack(rows.filter((goods) => !added.has(goods.productId)));
            if (reason) tell(feedback.error, reason, '');
            if (added.size) pushCommander('refresh_favorite_product');
            if (!left.length) return done();
            return deleteRows(left, leave(left, reason ? '' : '操作成功', '操作失败'), done);
          }
          const [productId, sellerId] = product;
          wanted.delete(productId);
          ProductService.keepFavorite(productId, sellerId, (ok, answer) => {
            if (ok) added.add(productId);
            else reason = reasonOf(answer) || '操作失败';
            next();
          });
        };
        next();
      });
    },

    /**
     * Packs the ticked goods once every change has arrived; a change that was refused meanwhile stops it, and so does one
     * that another device has made.
     */
    settle(done: (...answer: [ok: true, items: CartSubmitItem[], productinfo: string] | [ok: false]) => void): void {
      const before = refusals;
      const [pressed, shown] = [edits, print()];
      const pack = () => {
        if (before !== refusals) return done(false);
        if (pressed === edits && shown !== print()) {
          feedback.message(cartChangedText());
          return done(false);
        }
        const counts = sections.flatMap(({ data }) => data.map(({ goods }) => ({ goods, count: countOf(goods) })));
        cart.submitOrder(tree, checkIds, (...answer) => {
          if (answer[0]) return done(...answer);
          // A count beyond its limits has been corrected.
          for (const { goods, count } of counts) {
            if (goods.quantity !== count.quantity) save(counting(goods), count);
          }
          recount();
          feedback.message(answer[2]);
          done(false);
        });
      };
      if (isOld()) news.ask((end) => load(end, true));
      news.after(() => lanes.afterAll(pack));
    },
  };
}
