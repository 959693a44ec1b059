import { type Done, IN_DOUBT_TEXT, isLost, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { feedback } from '@/core/feedback';
import { toFloat } from '@/core/utils/numbers';
import { type CartGoods, type CartRule, type CartSubmitItem, cart, RowStatus } from '@/models/cart';
import type { AuxiliaryUnit } from '@/models/goods/prices';
import { CartService, cartChangedText } from '@/services/cart/cart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { leavingRows } from './leaving';
import { cartReading } from './reading';
import { type CartOwner, CartRows, countKey, globalProductNumberNotice } from './rows';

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
  send: (answered: Done<unknown>) => void;
}

/**
 * One buyer's cart. Each change is shown at once and sent in the background. If the server refuses it, the old value is
 * shown again.
 */
export function buyerCart(owner: CartOwner) {
  const rows = new CartRows(owner);
  const { lanes, known, recount } = rows;
  const reading = cartReading(rows);
  let refusals = 0;
  /** Ticks that have not been sent yet. */
  const ticks = new Map<number, boolean>();

  /** Loads the cart again: a change got no reply, or another device has changed the cart. */
  const readAnew = (why = IN_DOUBT_TEXT) => {
    refusals += 1;
    feedback.message(why);
    reading.load();
  };
  const leaving = leavingRows(rows, readAnew);

  // ---- counts

  /** Sends the last state when the user has changed nothing for 0.8 seconds. */
  const save = <S>({ key, read, write, send }: Changing<S>, before: S) => {
    const login = flags.loginCount;
    if (!known.has(key)) known.set(key, before);
    const start = (done: () => void, isAgain = false) => {
      const sent = read();
      send((ok, answer) => {
        // Another account has logged in: this was not its cart.
        if (login !== flags.loginCount) return done();
        // No reply: send it once more. Setting the same count twice does no harm.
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
          if (answer) feedback.message(reasonOf(answer) || '修改失败');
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

  const counting = (goods: CartGoods): Changing<ReturnType<typeof countOf>> => ({
    key: countKey(goods),
    read: () => countOf(goods),
    write: (count) => {
      Object.assign(goods, count);
      globalProductNumberNotice(goods);
    },
    send: (callback) => {
      const { productId, goodsId, specValue, discountType, discountId, auxRate, auxUnit, auxQty } = goods;
      const row = { buyerId: rows.buyerId, productId, goodsId, specValue, discountType, discountId };
      const quantity = toFloat(auxQty * auxRate, rows.digits.quantityDigits);
      const { auxQty: shown, auxRate: translated } = known.get(countKey(goods)) as ReturnType<typeof countOf>;
      CartService.findOther(row.buyerId, { goodsId, discountType, quantity: shown, translated }, (other) => {
        if (other) return callback(false, cartChangedText());
        globalProductNumberNotice(goods);
        CartService.changeCartCount({ ...row, auxRate, auxUnit, auxQty, quantity, callback });
      });
    },
  });

  const setSets = (rule: CartRule, multiple: number) => {
    rule.multiple = multiple;
    for (const goods of rule.products.flatMap((product) => product.goods)) goods.multiple = multiple;
  };

  // ---- ticks

  const sendTicks = (done: () => void) => {
    const [checked] = ticks.values();
    const ids = [...ticks].filter((tick) => tick[1] === checked).map(([id]) => id);
    for (const id of ids) ticks.delete(id);
    const callback = () => {
      if (ticks.size) lanes.put('ticks', sendTicks);
      done();
    };
    CartService.updateCheckStatus({ buyerId: rows.buyerId, ids: ids.join(','), status: checked ? 1 : 0, callback });
  };
  const saveTicks = (ids: readonly number[], checked: boolean) => {
    for (const id of ids) ticks.set(id, checked);
    if (ids.length) lanes.put('ticks', sendTicks);
  };

  /** The cart's rows as a text, to see whether they have changed. */
  const print = () =>
    JSON.stringify(rows.shown.map(({ id, auxQty, auxRate, multiple }) => [id, auxQty, auxRate, multiple]));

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
    isChecked: (goods: CartGoods): boolean => rows.checkIds[goods.id] === true,
    /** The ticked rows, or those that cannot be bought any more. */
    rows: (which: 'checked' | 'gone'): CartGoods[] =>
      cart
        .getCheckeds(rows.tree, which === 'gone' ? 1 : 0, rows.checkIds)
        .list.filter((goods) => goods.showStatus !== RowStatus.Hidden),

    load: reading.load,
    /** Sends waiting changes at once. */
    flush: lanes.flush,
    /** Forgets everything, as for another account. */
    clear(): void {
      // Stops a running `settle`.
      refusals += 1;
      ticks.clear();
      leaving.clear();
      reading.clear();
      rows.clear();
      rows.draw();
    },

    /** Ticks a seller's goods, or with 0 all of them. */
    checkAll(sellerId: number, checked: boolean): void {
      cart.selectAllStatus(rows.tree, sellerId, checked, (_, map, ids) => {
        rows.checkIds = map;
        recount();
        saveTicks(ids, checked);
      });
    },
    check(goods: CartGoods, checked: boolean): void {
      goods.isChecked = checked ? 1 : 0;
      rows.checkIds[goods.id] = checked;
      recount();
      saveTicks([goods.id], checked);
    },
    checkPackage(rule: CartRule, checked: boolean): void {
      cart.selectPackageStatus(rows.tree, rule.id, checked, rows.checkIds, recount);
      lanes.put(`tick ${rule.id}`, (done) => {
        const row = { buyerId: rows.buyerId, packageId: rule.id, status: rule.isChecked ? 1 : 0 };
        PackedSaleService.changePackageChecked(row, done);
      });
    },

    setCount: (goods: CartGoods, num: number): void =>
      change(counting(goods), () => cart.updateCartCount({ cartId: goods.id, num }, rows.tree)),
    setUnit: (goods: CartGoods, unit: AuxiliaryUnit): void =>
      change(counting(goods), () => {
        const { success, message } = cart.changeCartUnit(goods, unit, rows.digits);
        if (!success) feedback.message(message);
      }),
    setPackageCount: (rule: CartRule, multiple: number): void =>
      change(
        {
          key: `sets ${rule.id}`,
          read: () => rule.multiple,
          write: (count) => setSets(rule, count),
          send: (answered) => {
            const row = { buyerId: rows.buyerId, packageId: rule.id, multiple: rule.multiple };
            PackedSaleService.changePackageMultiple(row, answered);
          },
        },
        () => setSets(rule, multiple),
      ),

    delete: leaving.delete,
    deletePackage: leaving.deletePackage,
    favour: leaving.favour,

    /**
     * Prepares the ticked goods for the order page, after all changes have been sent. It stops if the server refuses
     * one of them, or if another device has changed the cart.
     */
    settle(done: (...answer: [ok: true, items: CartSubmitItem[], productinfo: string] | [ok: false]) => void): void {
      const before = refusals;
      const [pressed, shown] = [rows.edits, print()];
      const pack = () => {
        if (before !== refusals) return done(false);
        if (pressed === rows.edits && shown !== print()) {
          feedback.message(cartChangedText());
          return done(false);
        }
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
      reading.whenFresh(() => lanes.afterAll(pack));
    },
  };
}
