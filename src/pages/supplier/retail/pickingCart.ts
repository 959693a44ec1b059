import { correctCounts } from '@/components/cart/limits';
import { askWithoutOffers } from '@/components/cart/offers';
import { pickLimits } from '@/components/goods/rules';
import { type Done, isLost, reading, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { feedback } from '@/core/feedback';
import { awaited } from '@/core/flow/awaited';
import { changes } from '@/core/flow/changes';
import { latest } from '@/core/flow/latest';
import { mayBeDone } from '@/core/flow/lookFirst';
import { CHANGED_TEXT, sharedRecord } from '@/core/flow/sharedRecord';
import { forThisLogin } from '@/core/flow/thisLogin';
import { StorageUtils } from '@/core/storage/storage';
import { toFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import { Toast } from '@/kit/overlays/Toast';
import {
  CartDiscount,
  type PickCartGoods,
  type PickCartRule,
  type PickCartSummary,
  picking,
  RuleType,
} from '@/models/cart';
import type { CartContent } from '@/models/cart/records';
import { CartService, DEARER_TEXT } from '@/services/cart/cart';
import { counting, heldIn, keyOf, loadCart, piecesOf, setsKeyOf } from '@/services/cart/customerCart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { PickingService } from '@/services/cart/picking';

const QUIET = 800;
/** For this time the phone keeps prices whose cart was not closed by the user. */
const HOURS = 4 * 3_600_000;
const CHANGED = { success: '', failure: '修改失败！' };
const DELETED = { success: '删除成功！', failure: '删除失败！' };
const NOTHING: PickCartSummary = { checkIds: [], amount: 0, quantity: 0, discount: 0, integral: 0 };

const ownCart = { ...CartService, ...PackedSaleService };
/** The site keeps the goods in the customer's own cart, or in one that staff fill beside it. Both work alike. */
const service = () => (wholesale.coreConfig.IsPickingFromCart ? ownCart : PickingService);

const rowsIn = (rules: readonly PickCartRule[]) => rules.flatMap(({ data }) => data);
/** The pieces of a row, in all sets of its package. */
const packedPieces = (row: PickCartGoods) => piecesOf(row) * (num(row.Multiple) || 1);
export const isAgreed = ({ SalesPrice, OriginalPrice }: PickCartGoods) => SalesPrice !== OriginalPrice;
const isPacked = (row: PickCartGoods) => num(row.DiscountType) === CartDiscount.Package;
const isPackage = ({ RuleType: type }: PickCartRule) => num(type) === RuleType.Package;
/** What these rows are counted by: each by itself, those of a package in its sets. */
const keysOf = (rules: readonly PickCartRule[], ids: readonly number[]) =>
  rules.flatMap((rule) => {
    const rows = rule.data.filter(({ Id }) => ids.includes(Id));
    if (!rows.length || !isPackage(rule)) return rows.map(keyOf);
    return [undefined, ...rows].map((row) => setsKeyOf(rule.RuleId, row));
  });

/** What is on its way for each customer: his cart may be opened again before it has arrived. */
const queues = new Map<string, ReturnType<typeof changes>>();
function changesFor(buyerId: number) {
  const of = `${flags.loginCount} ${buyerId}`;
  const queue = queues.get(of) ?? changes();
  queues.set(of, queue);
  return queue;
}

interface Options {
  buyerId: number;
  /** Draws the cart again. */
  changed: () => void;
  /** Whether the cart's page is the one on the screen. */
  isOnTop: () => boolean;
}

/** The cart of a customer, as staff fill it. Every change shows at once; after a refusal the cart is read anew. */
export function pickingCart({ buyerId, changed, isOnTop }: Options) {
  let rules: PickCartRule[] = [];
  let summary = NOTHING;
  let allCheck = false;
  let phase: 'loading' | 'ready' | 'failed' = 'loading';
  /** The cart is being loaded: the screen may lack goods that another page has added. */
  let isReading = false;
  /** Before the order the cart is checked for changes by colleagues. */
  let isSettling = false;
  /** Goes up with each change by the user. A cart that was loaded before the change is out of date. */
  let edits = 0;
  /** Goes up with each refused change, which stops a running `settle`. */
  let refusals = 0;
  /** Refused changes that still stand on the screen, as the cart could not be read since. */
  const astray = new Set<string>();
  const loaded: ((isRead: boolean) => unknown)[] = [];
  const only = latest();
  const sendQueue = changesFor(buyerId);
  /** Promotions that are being loaded: an order names them, so it waits for them. */
  const promotions = awaited();
  /** What they give has not been told yet, or got no reply. */
  let lacksOffers = false;
  const digits = () => wholesale.coreConfig;
  /** How many of each row, or package, the server had last. Colleagues fill the same cart: another number is theirs. */
  let known = new Map<string, number>();
  /** Ticks that the server has not confirmed. They stay when the cart is loaded again. */
  const ticks = new Map<number, boolean>();

  /** The prices agreed on, which the server hears of with the order only: a phone may end the app during a call. */
  const note = `agreed_${user.managerId}_${user.userName}_${buyerId}`;
  /** The agreed prices have been given up: no late answer notes them again. */
  let isGivenUp = false;
  const keepNote = () => isGivenUp || StorageUtils.setItem(note, rowsIn(rules).filter(isAgreed), HOURS);

  const take = (next: PickCartRule[], sums: PickCartSummary) => {
    rules = next;
    summary = sums;
    edits += 1;
    keepNote();
    changed();
  };
  const takeTicks = (next: PickCartRule[], all: boolean, sums: PickCartSummary) => {
    allCheck = all;
    take(next, sums);
  };

  const takeOut = (ids: readonly number[]) => {
    for (const id of ids) astray.delete(`count ${id}`);
    picking.removePickCart(rules, [...ids], takeTicks);
  };

  // ---- loading

  const parse = ({ Sellers }: CartContent) => {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = digits();
    return picking.parseCartList(Sellers, { priceDigits, quantityDigits });
  };

  /** The server knows what the counts earn. */
  let askGifts = () => {};

  const bindOffers = ({ sellerIds, productIds, goodsIds }: ReturnType<typeof picking.parseCartList>) => {
    const mine = rules;
    const request = { buyerId, sellerIds: sellerIds.join(',') };
    lacksOffers = goodsIds.length > 0;
    if (sellerIds.length && productIds.length) {
      const newest = latest();
      const give: Parameters<typeof PickingService.loadGifts>[0]['callback'] = (ok, gifts) => {
        if (ok && mine === rules) picking.bindCartGifts(rules, gifts, digits().QuantityDigits, changed);
      };
      askGifts = () => service().loadGifts({ ...request, productIds: productIds.join(','), callback: newest(give) });
      askGifts();
    }
    if (sellerIds.length && goodsIds.length) {
      promotions.ask((end) =>
        service().loadPromotions({
          ...request,
          goodsIds: goodsIds.join(','),
          callback(ok, found) {
            if (mine === rules) lacksOffers = !ok && isLost(found);
            if (ok && mine === rules) picking.bindCartPromotions(rules, found, summary, changed);
            end();
          },
        }),
      );
    }
  };

  /** A price agreed with the customer stays as long as the ladder price is the same. */
  const keepPrices = (former: PickCartRule[], next: PickCartRule[]) => {
    const shown = former.length ? rowsIn(former) : ((StorageUtils.getItem(note) ?? []) as PickCartGoods[]);
    const agreed = new Map(shown.filter(isAgreed).map((row) => [row.Id, row]));
    for (const row of rowsIn(next)) {
      const old = agreed.get(row.Id);
      if (old?.OriginalPrice !== row.OriginalPrice) continue;
      const change = { cartId: row.Id, price: old.SalesPrice, priceDigits: digits().PriceDigits };
      picking.changePickingPrice(next, change, (_, sums) => {
        summary = sums;
      });
    }
  };

  const keepTicks = (former: PickCartRule[], held: typeof known) => {
    // If a lower count was refused, the old one comes back: that is no sign that somebody has added goods.
    const most = (row: PickCartGoods) => Math.max(packedPieces(row), held.get(keyOf(row)) ?? 0);
    const before = new Map(rowsIn(former).map((row) => [row.Id, most(row)]));
    for (const row of rowsIn(rules)) {
      const checked = ticks.get(row.Id);
      if (checked === undefined) continue;
      // The server may show the same tick by now. And if goods were added since, they are to be ordered.
      const isPutIn = packedPieces(row) > (before.get(row.Id) ?? 0);
      if (isPutIn || checked === (num(row.IsChecked) === 1)) ticks.delete(row.Id);
      else {
        picking.checkedItem(rules, row.Id, checked, (_, all, sums) => {
          allCheck = all;
          summary = sums;
        });
      }
    }
  };

  const ask = () => {
    const before = edits;
    loadCart(
      buyerId,
      only((ok, answer) => {
        // The user has changed something meanwhile: load again after that has been sent.
        if (ok && before !== edits) return sendQueue.afterAll(ask);
        isReading = false;
        phase = ok ? 'ready' : rules.length ? 'ready' : 'failed';
        if (ok) {
          if (astray.size) feedback.message(CHANGED_TEXT);
          astray.clear();
          const held = known;
          known = heldIn(answer);
          const parsed = parse(answer);
          const former = rules;
          ({ sources: rules, summary, allCheck } = parsed);
          keepPrices(former, rules);
          // What was ordered as the app ended is gone: its number may be given to other goods.
          keepNote();
          keepTicks(former, held);
          bindOffers(parsed);
        } else if (answer) Toast.outdated(String(answer));
        changed();
        for (const done of loaded.splice(0)) done(ok);
      }),
    );
  };
  const load = (done?: (typeof loaded)[number]) => {
    phase = rules.length ? phase : 'loading';
    isReading = true;
    changed();
    if (done) loaded.push(done);
    sendQueue.afterAll(ask);
  };

  // ---- changes

  /** Sends a change. After a refusal the cart is loaded again. */
  const send = (key: string, words: typeof CHANGED, write: (done: Done<unknown>) => void, quiet = 0) => {
    astray.delete(key);
    const answered =
      (end: () => void): Done<unknown> =>
      (ok, message) => {
        if (ok && words.success) feedback.success(words.success);
        if (!ok) refusals += 1;
        if (!ok && message) {
          feedback.error(reasonOf(message) || words.failure);
          load((isRead) => isRead || astray.add(key));
        }
        end();
      };
    sendQueue.put(key, (end) => write(forThisLogin(mayBeDone(answered(end)))), quiet);
  };

  const readHeld = (done: Done<typeof known>) => loadCart(buyerId, reading(heldIn, done));

  /** Sends a new count, unless a colleague has changed it since the cart was loaded. */
  const recount = (key: string, wanted: number, send: (done: Done<unknown>) => void) => (done: Done<unknown>) => {
    let isNews = false;
    const look = (now: typeof known) => {
      isNews = [...known.keys(), ...now.keys()].some((one) => one !== key && known.get(one) !== now.get(one));
      return now.get(key) ?? 0;
    };
    const held = sharedRecord<number>({
      name: `picking ${buyerId} ${key}`,
      read: (told) => readHeld(reading(look, told)),
      isChanged: (now, shown) => now !== shown,
      renew: () => {},
    });
    const writing = {
      shown: known.get(key) ?? 0,
      send: (sent: Done<unknown>) => send(forThisLogin(counting(buyerId, [[key, wanted]], sent))),
      isDone: (now: number) => now === wanted,
      // The same for every count: after a lost reply the next one may follow at once. Before an order all are checked.
      wanted: 'a count',
    };
    held.write(writing, (...answer) => {
      if (answer[0]) {
        known.set(key, wanted);
        askGifts();
      }
      done(...answer);
      // Colleagues have changed other rows.
      if (answer[0] && isNews) load();
    });
  };

  const sendCount = (row: PickCartGoods) => (callback: Done<unknown>) => {
    const { ProductId: productId, GoodsId: goodsId, AuxQty: auxQty, AuxRate: auxRate } = row;
    const sale = { discountType: Number(row.DiscountType) || 0, discountId: Number(row.DiscountId) || 0 };
    const unit = { auxQty, auxRate, auxUnit: String(row.AuxUnit ?? '') };
    const quantity = toFloat(auxQty * auxRate, digits().QuantityDigits);
    const specValue = String(row.SpecValue ?? '');
    service().changeCartCount({ buyerId, productId, goodsId, specValue, ...sale, ...unit, quantity, callback });
  };

  const sendRow = (row: PickCartGoods) =>
    send(`count ${row.Id}`, CHANGED, recount(keyOf(row), piecesOf(row), sendCount({ ...row })), QUIET);

  const sendSets = (packageId: number, multiple: number) => {
    const write = (done: Done<unknown>) => service().changePackageMultiple({ buyerId, packageId, multiple }, done);
    send(`sets ${packageId}`, CHANGED, recount(setsKeyOf(packageId), multiple, write), QUIET);
  };

  /**
   * Sends the counts that failed once more, as they stand by now. What was deleted is not: the same goods may have been
   * added since.
   */
  const sendAstray = () => {
    for (const rule of rules) {
      const id = num(rule.RuleId);
      if (isPackage(rule) && astray.has(`sets ${id}`)) sendSets(id, num(rule.Multiple) || 1);
      for (const row of rule.data) if (astray.has(`count ${row.Id}`)) sendRow(row);
    }
  };

  const setCount = (row: PickCartGoods, quantity: number) => {
    if (quantity === row.AuxQty) return;
    const change = { cartId: row.Id, quantity, quantityDigits: digits().QuantityDigits };
    picking.changeQuantity(rules, change, take);
    sendRow(row);
  };

  const correct = (ticked: readonly PickCartGoods[]) => {
    const wanted = ticked.map((row) => ({
      name: text(row.GoodsName),
      count: row.AuxQty,
      unit: text(row.AuxUnit),
      limits: pickLimits(row),
      setCount: (count: number) => setCount(row, count),
    }));
    return correctCounts(wanted, digits().QuantityDigits);
  };

  const sendTicks = (ids: readonly number[], checked: boolean) => {
    const request = { buyerId, ids: ids.join(','), status: checked ? 1 : 0 };
    for (const id of ids) ticks.set(id, checked);
    sendQueue.put(`ticks ${request.ids}`, (end) => {
      const callback: Done<unknown> = (ok, _) => {
        if (ok) for (const id of ids) if (ticks.get(id) === checked) ticks.delete(id);
        end();
      };
      service().updateCheckStatus({ ...request, callback });
    });
  };

  return {
    get rules() {
      return rules;
    },
    get summary() {
      return summary;
    },
    get allCheck() {
      return allCheck && summary.checkIds.length > 0;
    },
    get phase() {
      return phase;
    },
    get isReady() {
      return phase === 'ready' && !isReading && !isSettling;
    },
    load(done?: () => void): void {
      sendAstray();
      load(done);
    },
    /** Sends waiting changes at once. */
    flush: sendQueue.flush,
    close: only.cancel,
    /** Drops the prices that were agreed on. An order of other goods, or the end of a login, leaves them there. */
    giveUp(): void {
      isGivenUp = true;
      StorageUtils.remove(note);
    },

    check(row: PickCartGoods, checked: boolean): void {
      picking.checkedItem(rules, row.Id, checked, takeTicks);
      sendTicks([row.Id], checked);
    },
    checkAll(checked: boolean): void {
      picking.checkedAll(rules, checked, (next, ids, sums) => {
        takeTicks(next, checked, sums);
        sendTicks(ids, checked);
      });
    },
    setCount,
    setPrice(row: PickCartGoods, price: number): void {
      picking.changePickingPrice(rules, { cartId: row.Id, price, priceDigits: digits().PriceDigits }, take);
    },
    remove(ids: readonly number[]): void {
      for (const id of ids) sendQueue.drop(`count ${id}`);
      takeOut(ids);
      const request = { buyerId, ids: ids.join(',') };
      // A count on its way would put the row into the cart again.
      sendQueue.afterAll(() =>
        send(`remove ${request.ids}`, DELETED, (callback) => service().delCart({ ...request, callback })),
      );
    },

    checkPackage(packageId: number, checked: boolean): void {
      picking.onCheckedPackage(rules, packageId, checked, takeTicks);
      // A promotion may have the same id as the package.
      const held = rules.filter(({ RuleId }) => num(RuleId) === packageId).flatMap(({ data }) => data.filter(isPacked));
      for (const { Id } of held) ticks.delete(Id);
      const request = { buyerId, packageId, status: checked ? 1 : 0 };
      send(`tick ${packageId}`, CHANGED, (done) => service().changePackageChecked(request, done));
    },
    setPackageCount(packageId: number, multiple: number): void {
      picking.changeMultiple(rules, { packageId, multiple }, summary, take);
      sendSets(packageId, multiple);
    },
    removePackage(packageId: number): void {
      sendQueue.drop(`sets ${packageId}`);
      picking.removePackage(rules, packageId, takeTicks);
      const request = { buyerId, packageId };
      sendQueue.afterAll(() =>
        send(`remove ${packageId}`, DELETED, (done) => service().deletePackageInCart(request, done)),
      );
    },

    /**
     * Prepares the ticked goods for the order page, after all changes have been sent. A refused one stops it, and so does
     * a price that has gone up: the customer has been told the former one.
     */
    settle(done: (productinfo: string, ids: number[]) => void): void {
      const before = refusals;
      const end = () => {
        isSettling = false;
        changed();
      };
      const look = () => {
        if (before !== refusals) return end();
        const order = picking.confirmBuyPickCart(rules);
        if (!order) feedback.message('请选择需要购买的商品！', 2);
        if (!order) return end();
        const ids = [...summary.checkIds];
        const ticked = rowsIn(rules).filter((row) => ids.includes(row.Id));
        if (correct(ticked.filter((row) => !isPacked(row)))) return end();
        // Compare with what this order was made from: the cart may be loaded again meanwhile.
        const [shown, ordered, keys] = [edits, known, keysOf(rules, ids)];
        loadCart(buyerId, (ok, cart) => {
          // The user has changed something meanwhile: begin again with what is shown now.
          if (shown !== edits) return sendQueue.afterAll(look);
          end();
          if (!ok) return feedback.message(cart);
          const held = heldIn(cart);
          const isSame = keys.every((key) => held.get(key) === ordered.get(key));
          const now = new Map(rowsIn(parse(cart).sources).map((row) => [row.Id, row.OriginalPrice]));
          const isDearer = ticked.some((row) => !isAgreed(row) && (now.get(row.Id) ?? 0) > row.OriginalPrice);
          if (isSame && !isDearer) return done(toBase64(order), ids);
          feedback.message(isSame ? DEARER_TEXT : CHANGED_TEXT);
          load();
        });
      };
      isSettling = true;
      changed();
      const start = () => {
        sendAstray();
        sendQueue.afterAll(look);
      };
      const stop = () => {
        end();
        load();
      };
      promotions.after(() => (lacksOffers ? askWithoutOffers(isOnTop, start, stop) : start()));
    },
    /** Takes out what has been ordered. */
    drop: takeOut,
  };
}
