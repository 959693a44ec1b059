import { correctCounts } from '@/components/cart/limits';
import { askWithoutOffers } from '@/components/cart/offers';
import { type Done, IN_DOUBT_TEXT, isLost, reasonOf } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { thisLogin } from '@/core/flow/thisLogin';
import { toFloat } from '@/core/utils/numbers';
import { type CartGoods, type CartRule, type CartSubmitItem, cart, RowStatus, RuleType } from '@/models/cart';
import type { AuxiliaryUnit } from '@/models/goods/prices';
import { CartService, cartChangedText, DEARER_TEXT } from '@/services/cart/cart';
import { heldIn, keyOf, setsKeyOf } from '@/services/cart/customerCart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { cartReading } from './reading';
import { rowRemoval } from './removal';
import { type CartOwner, CartRows, type Counted, countKey, globalProductNumberNotice, setsKey, sizeOf } from './rows';
import { cartTicks } from './ticks';

const QUIET = 800;

/** How a row is counted, and what that costs. */
const countOf = (goods: CartGoods) => {
  const { quantity, auxQty, auxRate, translated, auxUnit, unit } = goods;
  const { priceRules, ladders, salesPrice, salesIntegral } = goods;
  return { quantity, auxQty, auxRate, translated, auxUnit, unit, priceRules, ladders, salesPrice, salesIntegral };
};

/** Something of the cart that the user changes step by step. */
interface Changing<S> {
  key: string;
  read: () => S;
  write: (state: S) => void;
  send: (buyerId: number, answered: Done<unknown>) => void;
  /** Its name in what `heldIn` tells of a cart. */
  heldAs: string;
}

/**
 * One buyer's cart. Each change is shown at once and sent in the background. If the server refuses it, the old value is
 * shown again.
 */
export function buyerCart(owner: CartOwner) {
  const rows = new CartRows(owner);
  const { sendQueue, known, outdone, recount } = rows;
  const ticks = cartTicks(rows);
  const reading = cartReading(rows, ticks);
  /** Goes up with whatever stops a running `settle`: a refusal, or a cart that has to be read anew. */
  let stops = 0;

  /** Loads the cart again: a change got no reply. */
  const readAnew = () => {
    stops += 1;
    feedback.message(IN_DOUBT_TEXT);
    reading.load();
  };
  const removal = rowRemoval(rows, readAnew);

  // ---- counts

  /** Sends the last state when the user has changed nothing for 0.8 seconds. */
  const save = <S extends Counted>({ key, read, write, send, heldAs }: Changing<S>, before: S) => {
    const isSameLogin = thisLogin();
    const { buyerId } = rows;
    if (outdone.delete(key) || !known.has(key)) known.set(key, before);
    /** Shows what the server had last, unless a later count is still to be sent. */
    const takeBack = () => {
      if (sendQueue.waits(key)) return;
      write(known.get(key) as S);
      recount();
    };
    /** Where the cart can't be read anew either, a count that stayed there would vanish later without a word. */
    const lose = () => {
      takeBack();
      readAnew();
    };
    const take = (sent: S) => {
      known.set(key, sent);
      reading.askGifts();
    };
    const sendNow = (done: () => void, isAgain = false) => {
      const sent = read();
      send(buyerId, (ok, answer) => {
        // Another account has logged in: this was not its cart.
        if (!isSameLogin()) return done();
        if (isLost(answer) && !isAgain) return look(sent, done);
        if (ok) take(sent);
        else if (isLost(answer)) lose();
        else if (!sendQueue.waits(key)) {
          stops += 1;
          takeBack();
          if (answer) feedback.message(reasonOf(answer) || '修改失败');
          // The goods may have run out or be off the shelf: the cart tells.
          reading.load({ isQuiet: true });
        }
        done();
      });
    };
    /** No reply: it is sent once more if the cart still has the old count. Another device may have ordered it since. */
    const look = (sent: S, done: () => void) =>
      CartService.load(buyerId, (...cart) => {
        const held = cart[0] ? (heldIn(cart[1]).get(heldAs) ?? 0) : undefined;
        const isHeld = (count: Counted = {}) => held === sizeOf(count, 'multiple' in count);
        if (isSameLogin()) {
          if (isHeld(known.get(key))) return sendNow(done, true);
          if (isHeld(sent)) take(sent);
          else {
            // A later count would undo what the other device has done.
            if (cart[0]) sendQueue.drop(key);
            lose();
          }
        }
        done();
      });
    const start = (done: () => void) =>
      reading.whenRenewed(() => {
        // Sent now, it would go into the cart of who has logged in meanwhile.
        if (!isSameLogin()) return done();
        if (!outdone.delete(key)) return sendNow(done);
        stops += 1;
        known.delete(key);
        sendQueue.drop(key);
        feedback.message(cartChangedText());
        done();
      });
    if (!sendQueue.busy) reading.lookAhead();
    sendQueue.put(key, start, QUIET);
  };
  const change = <S extends Counted>(changing: Changing<S>, step: () => void) => {
    const before = changing.read();
    step();
    recount();
    if (JSON.stringify(before) !== JSON.stringify(changing.read())) save(changing, before);
  };

  const counting = (goods: CartGoods): Changing<ReturnType<typeof countOf>> => ({
    key: countKey(goods),
    read: () => countOf(goods),
    write: (count) => {
      Object.assign(goods, count);
      globalProductNumberNotice(goods);
    },
    send: (buyerId, callback) => {
      const { productId, goodsId, specValue, discountType, discountId, auxRate, auxUnit, auxQty } = goods;
      const row = { buyerId, productId, goodsId, specValue, discountType, discountId };
      const quantity = toFloat(auxQty * auxRate, rows.digits.quantityDigits);
      globalProductNumberNotice(goods);
      CartService.changeCartCount({ ...row, auxRate, auxUnit, auxQty, quantity, callback });
    },
    heldAs: keyOf({ GoodsId: goods.goodsId, DiscountType: goods.discountType }),
  });

  const setSets = (rule: CartRule, multiple: number) => {
    rule.multiple = multiple;
    for (const goods of rule.products.flatMap((product) => product.goods)) goods.multiple = multiple;
  };

  const setCount = (goods: CartGoods, num: number) =>
    change(counting(goods), () => cart.updateCartCount({ cartId: goods.id, num }, rows.tree));
  const setPackageCount = (rule: CartRule, sets: number) =>
    change(
      {
        key: setsKey(rule),
        read: () => ({ multiple: rule.multiple }),
        write: ({ multiple }) => setSets(rule, multiple),
        send: (buyerId, answered) => {
          const row = { buyerId, packageId: rule.id, multiple: rule.multiple };
          PackedSaleService.changePackageMultiple(row, answered);
        },
        heldAs: setsKeyOf(rule.id),
      },
      () => setSets(rule, sets),
    );

  const correct = () => {
    const ticked = rows.sections.flatMap(({ data }) => data).filter(({ goods }) => ticks.isChecked(goods));
    const wanted = ticked.flatMap(({ goods, rule, isFirst }) => {
      if (rule.discountType !== RuleType.Package) {
        const setTo = (count: number) => setCount(goods, count);
        return { name: goods.goodsName, count: goods.auxQty, unit: goods.auxUnit, limits: goods, setCount: setTo };
      }
      const limits = { zeroStockBuy: 1, buyUpperLimit: rule.maxBuy };
      const setTo = (count: number) => setPackageCount(rule, count);
      return isFirst ? { name: rule.discountName, count: rule.multiple, unit: '套', limits, setCount: setTo } : [];
    });
    return correctCounts(wanted, rows.digits.quantityDigits);
  };

  /** The cart's rows and ticks as a text, to see whether they have changed. */
  const snapshot = () =>
    JSON.stringify(
      rows.shown.map((goods) => [goods.id, goods.auxQty, goods.auxRate, goods.multiple, ticks.isChecked(goods)]),
    );

  return {
    get sections() {
      return rows.sections;
    },
    get totals() {
      return rows.totals;
    },
    get phase() {
      return reading.phase;
    },
    /** The ticked rows, or those that cannot be bought any more. */
    rows: (which: 'checked' | 'gone'): CartGoods[] =>
      cart
        .getCheckeds(rows.tree, which === 'gone' ? 1 : 0, rows.checkIds)
        .list.filter((goods) => goods.showStatus !== RowStatus.Hidden),

    load: reading.load,
    /** Sends waiting changes at once. Where an earlier one still hangs, the other pages show the new count all the same. */
    flush(): void {
      for (const goods of rows.shown) if (sendQueue.waits(countKey(goods))) globalProductNumberNotice(goods);
      sendQueue.flush();
    },
    /** Forgets everything, as for another account. */
    clear(): void {
      // Stops a running `settle`.
      stops += 1;
      ticks.clear();
      removal.clear();
      reading.clear();
      rows.clear();
      rows.draw();
    },

    isChecked: ticks.isChecked,
    check: ticks.check,
    checkAll: ticks.checkAll,
    checkPackage: ticks.checkPackage,

    setCount,
    setUnit: (goods: CartGoods, unit: AuxiliaryUnit): void =>
      change(counting(goods), () => {
        const { success, message } = cart.changeCartUnit(goods, unit, rows.digits);
        if (!success) feedback.message(message);
      }),
    setPackageCount,

    delete: removal.delete,
    deletePackage: removal.deletePackage,
    favour: removal.favour,

    /**
     * Prepares the ticked goods for the order page, after all changes have been sent. It stops if the server refuses
     * one of them, if another device has changed the cart, or if it costs more than it did.
     */
    settle(settled: (...answer: [ok: true, items: CartSubmitItem[], productinfo: string] | [ok: false]) => void): void {
      const done: typeof settled = (...answer) => {
        rows.isSettling = false;
        settled(...answer);
      };
      rows.isSettling = true;
      const before = stops;
      const [pressed, shown, money] = [rows.edits, snapshot(), rows.totals.money];
      /** What others have done meanwhile. */
      const news = () => {
        if (pressed !== rows.edits) return '';
        if (shown !== snapshot()) return cartChangedText();
        return rows.totals.money > money ? DEARER_TEXT : '';
      };
      const pack = () => {
        if (before !== stops) return done(false);
        if (news()) {
          feedback.message(news());
          return done(false);
        }
        if (correct()) return done(false);
        const counts = rows.shown.map((goods) => ({ goods, count: countOf(goods) }));
        cart.submitOrder(rows.tree, rows.checkIds, (...answer) => {
          if (answer[0]) return done(...answer);
          // A count was above or below its limit and has been corrected: save the new one.
          for (const { goods, count } of counts) {
            if (goods.quantity !== count.quantity) save(counting(goods), count);
          }
          recount();
          feedback.message(answer[2]);
          done(false);
        });
      };
      const stop = () => done(false);
      const start = () => sendQueue.afterAll(pack, stop);
      // A cart that has changed elsewhere is not ordered anyway.
      reading.whenFresh(() =>
        reading.lacksOffers && !news() ? askWithoutOffers(owner.isOnTop, start, stop) : start(),
      );
    },
  };
}
