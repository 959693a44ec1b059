import { type Done, isLost } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { type Commands, pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { changes } from '@/core/flow/changes';
import { addCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { compare } from '@/core/utils/records';
import { CartDiscount } from '@/models/cart/records';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import { sellsUnstocked, takeUnit } from '@/models/goods/specs';
import { cartChangedText, findOther, inBase, isOld, load, readIfOld } from './cart';
import { getJoinBuyXml, type JoinOptions, type JoinResult, joinBuy, offeredGoods, sendGoods } from './quickBuy';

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

/** Goods at a special price have a line of their own in the cart. */
const lineType = ({ discountType }: ItemModel) =>
  discountType === ItemDiscount.SpecialPrice ? CartDiscount.SpecialPrice : CartDiscount.None;
const heldLine = (item: ItemModel) => ProductStorage.getLine(item.gKey, lineType(item));

const idsOf = ({ fkFlag: seller, fkId: sellerId, productId, goodsId }: ItemModel) => ({
  seller,
  sellerId,
  productId,
  goodsId,
});

const keep = (item: ItemModel) =>
  ProductStorage.change({
    ...idsOf(item),
    translated: item.translated,
    unit: item.auxUnit,
    quantity: item.cartCount,
    price: item.salesPrice,
    discountType: unpriced.has(item) && !item.isMarket ? undefined : lineType(item),
  });

const lineOf = ({ cartCount, auxUnit, translated }: ItemModel) => ({ cartCount, auxUnit, translated });
type Line = ReturnType<typeof lineOf>;

/** Takes over how much the cart holds of a goods, and in which unit; nothing when that isn't known. */
function takeHeld(item: ItemModel): boolean {
  const { quantity, translated } = heldLine(item);
  if (quantity === undefined) return false;
  const unit = item.auxiliaryUnits.find(({ Translated }) => Translated === translated);
  item.cartCount = quantity;
  if (quantity && unit && translated !== item.translated) takeUnit(item, unit.Name ?? '', translated ?? 1);
  return true;
}

/**
 * Another page has changed a count: the product's row takes it over. True if the row showed something else. For a product
 * with several goods `quantity` is their sum, from the cart in base units.
 */
export function takeProductNumber(rows: readonly ItemModel[], { type, key, quantity = 0 }: ProductNumber): boolean {
  const item = key && rows.find(({ pKey }) => key === pKey || key.startsWith(`${pKey}_`));
  if (!item) return false;
  const before = lineOf(item);
  if (item.isSingle !== 1 || !takeHeld(item)) {
    item.cartCount = quantity;
    if (type === 'cart' && item.translated > 1) {
      if (quantity % item.translated) takeUnit(item, item.unit, 1);
      else item.cartCount = quantity / item.translated;
    }
  }
  item.quantity = item.cartCount;
  if (item.isSingle === 1) priceByLadder(item, item.cartCount);
  return !compare(before, lineOf(item));
}

/**
 * Goods on a product's page or panel, as they were when they last showed what the cart holds. What differs now is the
 * user's choice.
 */
const followed = new WeakMap<ItemModel, Line>();
const isChosen = (goods: ItemModel) => !compare(followed.get(goods), lineOf(goods));

/**
 * Lets goods on a product's page or panel show what the cart holds now. True if that has changed. A count or unit that the
 * user has chosen there stays.
 */
export function followCart(goodsList: readonly ItemModel[]): boolean {
  const changed = goodsList.filter((goods) => {
    const { quantity, translated } = heldLine(goods);
    const isHeld = goods.cartCount === quantity && (!quantity || goods.translated === translated);
    if (goods.groupId || (followed.has(goods) && isChosen(goods) && !isHeld)) return false;
    const before = lineOf(goods);
    takeHeld(goods);
    followed.set(goods, lineOf(goods));
    const isOther = !compare(before, lineOf(goods));
    if (isOther) priceByLadder(goods, goods.cartCount);
    return isOther;
  });
  return changed.length > 0;
}

/** Drops the user's choice: the goods shows what the cart holds. True if he had chosen another count. */
export function dropChosen(goods: ItemModel): boolean {
  // Group buys have no cart.
  const { cartCount, auxUnit, translated } = followed.get(goods) ?? { ...lineOf(goods), cartCount: 0 };
  if (cartCount === goods.cartCount) return false;
  goods.cartCount = cartCount;
  takeUnit(goods, auxUnit, translated);
  return true;
}

/** The goods have been loaded again: they take over the counts and units that the user had chosen. */
export function keepChosen(former: readonly ItemModel[], goodsList: readonly ItemModel[]): void {
  followCart(goodsList);
  for (const goods of goodsList) {
    const before = former.find(({ goodsId }) => goodsId === goods.goodsId);
    if (!before || !(before.groupId || (followed.has(before) && isChosen(before)))) continue;
    // The user had chosen only another unit, and by now there are some in the cart.
    if (!before.cartCount && goods.cartCount) continue;
    goods.cartCount = before.cartCount;
    takeUnit(goods, before.auxUnit, before.translated);
  }
}

/**
 * Adds goods that are being sent to the counts on the screen, so that the next press adds to them. Call the returned
 * function if the server refuses: it restores the old counts, unless they have changed since.
 */
function countIn(goodsList: readonly ItemModel[]): () => void {
  const takeBack = goodsList.map((goods) => {
    const { gKey } = goods;
    const [line, held] = [followed.get(goods), { ...heldLine(goods), discountType: lineType(goods) }];
    keep(goods);
    const kept = ProductStorage.getGoods(gKey);
    return () => {
      if (ProductStorage.getGoods(gKey) !== kept) return;
      ProductStorage.change({ ...held, ...idsOf(goods) });
      if (line) followed.set(goods, line);
    };
  });
  return () => {
    for (const step of takeBack) step();
  };
}

/**
 * Puts the goods chosen on a product's page or panel into the cart. Goods that the user has not changed there are not
 * sent, so that changes from other devices stay.
 */
export function joinChosen(
  goodsList: readonly ItemModel[],
  options: JoinOptions,
  done?: Done<JoinResult | null>,
): void {
  if (!getJoinBuyXml(goodsList, options).success) return joinBuy(goodsList, options, done);
  const offered = offeredGoods(goodsList, options);
  const chosen = offered.filter(isChosen);
  const rows = chosen.length ? chosen : offered;
  const sent = rows.map((goods) => ({ ...goods }));
  const held = rows.map(heldLine);
  const login = flags.loginCount;
  readIfOld(user.fkId, (cart) => {
    // Another account has logged in: this is not for its cart.
    if (login !== flags.loginCount) return done?.(false, '');
    const others = cart ? rows.filter((goods, at) => inBase(heldLine(goods)) !== inBase(held[at])) : [];
    if (others.length) {
      // They are shown as another device has left them.
      for (const goods of others) followed.delete(goods);
      pushCommander('refresh_product_number', { type: 'goods', key: others[0].gKey });
      return done?.(false, cartChangedText());
    }
    const takeBack = countIn(rows);
    // Lists count a product with one sort as it lies there.
    const tell = () =>
      goodsList.length === 1 && pushCommander('refresh_product_number', { type: 'goods', key: goodsList[0].gKey });
    tell();
    joinBuy(sent, { ...options, isStepper: true }, (...answer) => {
      if (!answer[0] && !isLost(answer[1])) {
        takeBack();
        tell();
      }
      done?.(...answer);
    });
  });
}

/** What staff have chosen for a customer. */
export function handOver(goodsList: ItemModel[]): void {
  goodsList.forEach(keep);
  pushCommander('product_join_pickcart', { goodsList });
}

/** Loads the cart in the background if it is old. Lists are told what has changed in it. */
export function keepUp(isDue = isOld()): void {
  if (flags.isLogin && !ProductStorage.isBasket && isDue) load(user.fkId);
}

/** The special prices are known now: such goods count only what the cart holds at that price. */
export function takeLines(items: readonly ItemModel[]): void {
  const isOffer = ({ isSingle, discountType }: ItemModel) =>
    isSingle === 1 && discountType === ItemDiscount.SpecialPrice;
  const held = items.filter((item) => isOffer(item) && item.cartCount > 0 && !known.has(item.goodsKey));
  for (const item of held) takeProductNumber([item], { key: item.gKey, quantity: item.cartCount });
  // If only the sum over all prices is known, the cart is loaded: it has a line for each.
  const isSum = held.some(({ gKey }) => !Object.keys(ProductStorage.getGoods(gKey).lines ?? {}).length);
  if (held.length) keepUp(isSum || undefined);
}

/** Counts that are being sent to the cart, from all lists: one request at a time for each goods. */
export const listChanges = changes();
/** The last counts that the server has accepted of goods that are being changed. */
const known = new Map<string, Line>();

/** Rows whose special prices are being loaded, with the steps that wait for that. */
const unpriced = new WeakMap<ItemModel, Set<() => void>>();
/** The longest time that a press waits for them. */
const PATIENCE = 4000;

/** Nothing is bought from these rows until the returned function is called. */
export function awaitPrices(items: readonly ItemModel[]): () => void {
  const steps = new Set<() => void>();
  for (const item of items) unpriced.set(item, steps);
  return () => {
    for (const item of items) unpriced.delete(item);
    for (const step of steps) step();
  };
}

/** Runs once it is known whether an activity sells the row at a price of its own. */
export function whenPriced(item: ItemModel, then: () => void): void {
  const steps = unpriced.get(item);
  if (!steps || item.isMarket) return then();
  const go = () => {
    clearTimeout(timer);
    steps.delete(go);
    then();
  };
  const timer = setTimeout(() => {
    // Loading takes too long: the goods is bought at the price on the screen, also if a special price is found later.
    item.isMarket = true;
    go();
  }, PATIENCE);
  steps.add(go);
}

/** Writes the quantities of a list's rows to the cart. A row is changed in place, before the server answers. */
export function listCart({ type, buyer, changed }: ListCartOptions) {
  const putBack = (item: ItemModel, { cartCount, auxUnit, translated }: Line) => {
    item.cartCount = cartCount;
    item.quantity = cartCount;
    takeUnit(item, auxUnit, translated);
    keep(item);
    changed();
  };

  const write = (item: ItemModel, before: Line) => {
    const { goodsKey, goodsId } = item;
    const { buyerId: userId, quantityDigits, worker } = buyer();
    if (worker) return handOver([item]);
    keep(item);

    const login = flags.loginCount;
    if (!known.has(goodsKey)) known.set(goodsKey, before);
    const send = (end: () => void, isAgain = false) => {
      const held = known.get(goodsKey) ?? before;
      const wish = lineOf(item);
      // Another account has logged in: the change is not sent.
      if (login !== flags.loginCount || compare(held, wish)) return end();
      const sent = { ...item };
      const join = () => sendGoods([sent], { isStepper: true, quantityDigits, userId }, joined);
      const joined: Done<JoinResult | null> = (ok, answer) => {
        // No reply: send it once more. Setting the same quantity twice does no harm.
        if (login !== flags.loginCount || (isLost(answer) && !isAgain)) return send(end, true);
        if (ok) {
          known.set(goodsKey, wish);
          pushCommander('refresh_product_number', { type, key: goodsKey, quantity: wish.cartCount });
          addCartCount(Number(wish.cartCount > 0) - Number(held.cartCount > 0));
        } else {
          const left = known.get(goodsKey) ?? held;
          if (!listChanges.waits(goodsKey)) {
            putBack(item, left);
            pushCommander('refresh_product_number', { type, key: goodsKey, quantity: left.cartCount });
          }
          if (answer) feedback.message(answer);
        }
        end();
      };
      if (isAgain) return join();
      const shown = { goodsId, discountType: lineType(item), quantity: held.cartCount, translated: held.translated };
      findOther(userId, shown, (other) => {
        if (login !== flags.loginCount) return end();
        if (!other) return join();
        const { quantity: cartCount = 0, translated = held.translated, unit: auxUnit = held.auxUnit } = other;
        known.set(goodsKey, { cartCount, auxUnit, translated });
        listChanges.drop(goodsKey);
        joined(false, cartChangedText());
      });
    };
    listChanges.put(goodsKey, (done) => {
      // It counts as being sent already while its price is loading, so that other lists show the new count.
      const start = (end: Done<null>) =>
        whenPriced(item, () => {
          keep(item);
          send(() => end(true, null));
        });
      ProductStorage.writing([goodsId], start, () => {
        if (!listChanges.waits(goodsKey)) known.delete(goodsKey);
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
