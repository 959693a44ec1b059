import { type Done, isLost, UNHEARD_TEXT } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { type Commands, pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { changes } from '@/core/flow/changes';
import { thisLogin } from '@/core/flow/thisLogin';
import { addCartCount } from '@/core/site/cartCount';
import { inBase, ProductStorage } from '@/core/storage/productStorage';
import { toFloat } from '@/core/utils/numbers';
import { compare } from '@/core/utils/records';
import { type CartContent, CartDiscount } from '@/models/cart/records';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { sellsUnstocked, takeUnit } from '@/models/goods/specs';
import { cartChangedText, compareHeld, isComing, isOld, load, readIfOld } from './cart';
import { keep, type Line, lineOf, lineType, takeHeld } from './cartLine';
import { type JoinResult, sendGoods } from './quickBuy';
import { whenPriced } from './specialPrices';

/** Who buys from a list, and by the site's rules. */
export interface ListBuyer {
  buyerId: number;
  quantityDigits?: number;
  /** The site sells without stock. */
  enableZeroStockBuy?: boolean;
  /** Staff collect goods for a customer: the page that holds them hears of each change, the server does not. */
  worker?: boolean;
}

export interface ListCartOptions {
  /** Names the list in "refresh_product_number". */
  type: 'category' | 'decorate' | 'favorite' | 'often';
  /** Asked at each use, since settings arrive late. */
  buyer: () => ListBuyer;
  /** Draws the list again. */
  changed: () => void;
}

declare module '@/core/events' {
  interface Commands {
    product_join_pickcart: { goodsList: ItemModel[] };
  }
}

/** What is told of a cart that another screen has changed. */
type ProductNumber = Commands['refresh_product_number'];

/**
 * Another page has changed a count: the product's rows take it over, of which a decorated page may have several. True if
 * one showed something else. For a product with several goods `quantity` is their sum, from the cart in base units.
 */
export function takeProductNumber(rows: readonly ItemModel[], { type, key, quantity = 0 }: ProductNumber): boolean {
  const take = (item: ItemModel) => {
    const before = lineOf(item);
    if (item.isSingle !== 1 || !takeHeld(item)) {
      item.cartCount = quantity;
      if (type === 'cart' && item.translated !== 1) {
        if (quantity % item.translated) takeUnit(item, item.unit, 1);
        else item.cartCount = quantity / item.translated;
      }
    }
    item.quantity = item.cartCount;
    if (item.isSingle === 1) priceByLadder(item, item.cartCount);
    return !compare(before, lineOf(item));
  };
  // A group buy or presale can't be counted in a list: its row keeps the activity's price.
  const counted = rows.filter(({ showStepper }) => showStepper);
  const items = key ? counted.filter(({ pKey }) => key === pKey || key.startsWith(`${pKey}_`)) : [];
  return items.filter(take).length > 0;
}

const renew = (item: ItemModel) => takeProductNumber([item], { key: item.gKey, quantity: item.cartCount });

/** Rows that come into sight again show what other lists are still sending. True if one showed something else. */
export const takeSending = (items: readonly ItemModel[]): boolean =>
  items.filter((item) => known.has(changeKey(item)) && renew(item)).length > 0;

/** What staff have chosen for a customer. */
export function handOver(goodsList: ItemModel[]): void {
  keep(...goodsList);
  pushCommander('product_join_pickcart', { goodsList });
}

/** Loads the cart in the background if it is old. Lists are told what has changed in it. */
export function keepUp(isDue = isOld()): void {
  if (flags.isLogin && !ProductStorage.isBasket && isDue) load(user.fkId);
}

/**
 * Whether some rows count goods of which only the sum over all prices is known. A cart would tell them apart: load it with
 * `keepUp(areSums(rows))`. False while one is on its way.
 */
export const areSums = (items: readonly ItemModel[]): boolean =>
  items.some(
    ({ gKey, goodsId, cartCount }) =>
      cartCount > 0 && !Object.keys(ProductStorage.getGoods(gKey).lines ?? {}).length && !isComing(goodsId),
  );

/**
 * The prices are known now: goods count only what the cart holds at theirs, not what is left there from an activity that
 * is over. True if one showed something else.
 */
export function takeLines(items: readonly ItemModel[]): boolean {
  const counted = items.filter((item) => item.cartCount > 0 && !known.has(changeKey(item)));
  const held = counted.filter(({ isSingle }) => isSingle === 1);
  const changed = held.filter(renew);
  // What another device takes out is only told of products that the cart has been read with.
  const isUnread = ({ pKey, goodsId }: ItemModel) => !ProductStorage.getProduct(pKey).quantity && !isComing(goodsId);
  if (counted.length) keepUp(areSums(held) || counted.some(isUnread) || isOld());
  return changed.length > 0;
}

/** Counts that are being sent to the cart, from all lists: one request at a time for each goods. */
export const listChanges = changes();
/** The last counts that the server has accepted of goods that are being changed. */
const known = new Map<string, Line>();
/** The key of a goods in `listChanges` and `known`: what waited when a login ended says nothing of the next one. */
const changeKey = ({ goodsKey }: ItemModel) => `${flags.loginCount} ${goodsKey}`;

/** Writes the quantities of a list's rows to the cart. A row is changed in place, before the server answers. */
export function listCart({ type, buyer, changed }: ListCartOptions) {
  const putBack = (item: ItemModel, { quantity, unit, translated }: Line) => {
    item.cartCount = quantity;
    item.quantity = quantity;
    takeUnit(item, unit, translated);
    keep(item);
    changed();
  };

  const write = (item: ItemModel, before: Line) => {
    const { goodsKey, goodsId } = item;
    const key = changeKey(item);
    const { buyerId: userId, quantityDigits, worker } = buyer();
    if (worker) return handOver([item]);
    /** What lies there at each price, as far as that is known. Until then a row counts all of it. */
    const { lines = {} } = ProductStorage.getGoods(item.gKey);
    /** The cart has told what lies there at the price of this row. */
    let isRead = false;
    keep(item);

    /** Where another account has logged in while something was awaited, nothing more is sent or shown. */
    const isSameLogin = thisLogin();
    if (!known.has(key)) known.set(key, before);
    const send = (end: () => void) => {
      const held = known.get(key) ?? before;
      const wish = lineOf(item);
      if (compare(held, wish)) return end();
      let isLooked = false;
      const sent = { ...item };
      const join = () => sendGoods([sent], { isStepper: true, quantityDigits, userId }, joined);
      const joined: Done<JoinResult | null> = (ok, answer) => {
        if (!isSameLogin()) return end();
        if (isLost(answer) && !isLooked) return look();
        if (ok) {
          known.set(key, wish);
          pushCommander('refresh_product_number', { type, key: goodsKey, quantity: wish.quantity });
          addCartCount(Number(wish.quantity > 0) - Number(held.quantity > 0));
        } else {
          const left = known.get(key) ?? held;
          if (!listChanges.waits(key)) {
            putBack(item, left);
            pushCommander('refresh_product_number', { type, key: goodsKey, quantity: left.quantity });
          }
          if (answer) feedback.message(answer);
        }
        end();
      };
      const shown = { ...held, goodsId, discountType: lineType(item) };
      /** Sends it, unless the cart holds something else than the list showed. It is given only if it has just been read. */
      const joinTo = (cart?: CartContent) => {
        if (!isSameLogin()) return end();
        const found = cart && compareHeld(cart, shown);
        if (!found || found.state === 'same') return join();
        const { quantity = 0, translated = held.translated, unit = held.unit } = found.line;
        known.set(key, { quantity, unit, translated });
        if (found.state === 'changed') {
          listChanges.drop(key);
          return joined(false, cartChangedText());
        }
        isRead = true;
        // Who has chosen another unit means as many of it.
        if (held.translated === item.translated) {
          const part = (quantity * translated) / item.translated + item.cartCount - held.quantity;
          putBack(item, { ...lineOf(item), quantity: Math.max(0, toFloat(part, 6)) });
        }
        send(end);
      };
      /** No reply: it is sent once more if the cart still has the old count. Another device may have ordered it since. */
      const look = () => {
        isLooked = true;
        load(userId, (ok, cart) => {
          if (!ok) return joined(false, UNHEARD_TEXT);
          const { line, state } = compareHeld(cart, shown);
          // The cart holds what was wanted: only the reply was lost.
          if (state !== 'same' && inBase(line) === inBase(wish)) joined(true, null);
          else joinTo(cart);
        });
      };
      // Where nothing tells of a special price, all lies there at the ordinary one: reading the cart would hold it up.
      const isTold = Object.keys(lines).length > 0 || shown.discountType === CartDiscount.SpecialPrice;
      const isSum = flags.isLogin && !isRead && isTold && inBase(lines[shown.discountType]) !== inBase(before);
      readIfOld(userId, joinTo, isSum || undefined);
    };
    listChanges.put(key, (done) => {
      // It counts as being sent already while its price is loading, so that other lists show the new count.
      const start = (end: Done<null>) =>
        whenPriced(item, () => {
          if (!isSameLogin()) return end(true, null);
          // Another list may have counted on meanwhile.
          if (!listChanges.waits(key)) keep(item);
          send(() => end(true, null));
        });
      ProductStorage.writing([goodsId], start, () => {
        if (!listChanges.waits(key)) known.delete(key);
        done();
      });
    });
  };

  return {
    /** A stepper's new quantity, in the chosen unit. */
    setCount(item: ItemModel, count: number): void {
      const before = lineOf(item);
      item.cartCount = count;
      item.quantity = count;
      priceByLadder(item, count);
      changed();
      write(item, before);
    },

    /** Counts in another unit, unless the stock is too small for as many of it. */
    setUnit(item: ItemModel, name: string, rate: number): void {
      // A group buy is sold in its own unit: the goods' ordinary line in the cart is not meant.
      if (!item.showStepper) return;
      const { stock, buyUpperLimit: upper, cartCount } = item;
      const isUnstocked = sellsUnstocked(item, buyer().enableZeroStockBuy);
      const most = isUnstocked ? upper || Number.POSITIVE_INFINITY : Math.min(upper || stock, stock);
      if (cartCount > 0 && cartCount > Math.floor(most / (rate || 1))) {
        return feedback.message('库存不足，无法切换到单位');
      }
      if (!isUnstocked) item.buyUpperLimit = most;
      const before = lineOf(item);
      takeUnit(item, name, rate);
      changed();
      if (cartCount > 0) write(item, before);
    },
  };
}

export type ListCart = ReturnType<typeof listCart>;
