import { type Done, isLost } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { changes } from '@/core/flow/changes';
import { addCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { compare } from '@/core/utils/records';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { takeUnit } from '@/models/goods/specs';
import { joinBuy } from './quickBuy';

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

/** What "refresh_product_number" tells of a cart that another screen has changed. */
export interface ProductNumber {
  type?: string;
  key?: string;
  quantity?: number;
}

const keep = (item: ItemModel) =>
  ProductStorage.change(item.fkFlag, item.fkId, item.productId, item.goodsId, {
    translated: item.translated,
    unit: item.unit,
    quantity: item.cartCount,
    price: item.salesPrice,
  });

/** Tells the lists what was bought of a product elsewhere, each goods in the unit that was chosen there. */
export function tellProductNumber(told: ProductNumber, bought: readonly ItemModel[]): void {
  for (const goods of bought) keep(goods);
  pushCommander('refresh_product_number', { ...told });
}

/** Takes over how much the cart holds of a goods, and in which unit; nothing when that isn't known. */
function takeHeld(item: ItemModel): boolean {
  const { quantity, translated } = ProductStorage.getGoods(item.gKey);
  const unit = item.auxiliaryUnits.find(({ Translated }) => Translated === translated);
  if (quantity !== undefined) item.cartCount = quantity;
  if (unit && unit.Translated !== item.translated) takeUnit(item, unit.Name ?? '', unit.Translated ?? 1);
  return quantity !== undefined;
}

/** Takes the new count over into the product's row. The cart tells the sum of several goods in base units. */
export function takeProductNumber(rows: ItemModel[], { type, key = '', quantity = 0 }: ProductNumber): void {
  const item = rows.find(({ pKey }) => key === pKey || key.startsWith(`${pKey}_`));
  if (!item) return;
  if (item.isSingle !== 1 || !takeHeld(item)) {
    item.cartCount = quantity;
    if (type === 'cart' && item.translated > 1) {
      if (quantity % item.translated) takeUnit(item, item.unit, 1);
      else item.cartCount = quantity / item.translated;
    }
  }
  item.quantity = item.cartCount;
  if (item.isSingle === 1) priceByLadder(item, item.cartCount);
}

/**
 * Brings goods that are being chosen up to what the cart holds by now, and tells whether that was something else. Where
 * the user has counted, that stays.
 */
export function followCart(goodsList: readonly ItemModel[]): boolean {
  const changed = goodsList.filter((goods) => {
    const { quantity, translated } = ProductStorage.getGoods(goods.gKey);
    if (quantity === undefined || goods.groupId || ![goods.quantity, quantity].includes(goods.cartCount)) return false;
    const isOther = goods.cartCount !== quantity || (quantity > 0 && goods.translated !== translated);
    if (isOther) takeHeld(goods);
    goods.quantity = quantity;
    if (isOther) priceByLadder(goods, quantity);
    return isOther;
  });
  return changed.length > 0;
}

const lineOf = ({ cartCount, auxUnit, translated }: ItemModel) => ({ cartCount, auxUnit, translated });
type Line = ReturnType<typeof lineOf>;

/** Changes on their way into the cart: one request a goods at a time, whichever list it comes from. */
export const listChanges = changes();
/** What the cart holds of the goods that are being changed. */
const known = new Map<string, Line>();

/** Rows whose activities are being asked for, with what waits for their price. */
const unpriced = new WeakMap<ItemModel, (() => void)[]>();

/** Nothing is bought from these rows until the result is called. */
export function awaitPrices(items: readonly ItemModel[]): () => void {
  const steps: (() => void)[] = [];
  for (const item of items) unpriced.set(item, steps);
  return () => {
    for (const item of items) unpriced.delete(item);
    for (const step of steps) step();
  };
}

/** Runs once it is known whether an activity sells the row at a price of its own. */
export function whenPriced(item: ItemModel, then: () => void): void {
  const steps = unpriced.get(item);
  if (steps) steps.push(then);
  else then();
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

  const join = (item: ItemModel, done: Done<unknown>, isAgain = false): void => {
    const { buyerId: userId, quantityDigits } = buyer();
    joinBuy([item], { isStepper: true, quantityDigits, userId }, (ok, answer) => {
      // The cart takes the same quantity twice without harm.
      if (isLost(answer) && !isAgain) join(item, done, true);
      else if (ok) done(true, answer);
      else done(false, answer);
    });
  };

  const write = (item: ItemModel, before: Line) => {
    const { goodsKey } = item;
    keep(item);
    if (buyer().worker) {
      return whenPriced(item, () => pushCommander('product_join_pickcart', { goodsList: [item] }));
    }

    const login = flags.loginCount;
    if (!known.has(goodsKey)) known.set(goodsKey, before);
    const send = (done: () => void) => {
      const held = known.get(goodsKey) ?? before;
      const wish = lineOf(item);
      const end = () => {
        if (!listChanges.waits(goodsKey)) known.delete(goodsKey);
        done();
      };
      // What another account wished for ends with its login.
      if (login !== flags.loginCount || compare(held, wish)) return end();
      join({ ...item }, (ok, answer) => {
        if (ok) {
          known.set(goodsKey, wish);
          pushCommander('refresh_product_number', { type, key: goodsKey, quantity: wish.cartCount });
          addCartCount(Number(wish.cartCount > 0) - Number(held.cartCount > 0));
        } else {
          if (!listChanges.waits(goodsKey)) {
            putBack(item, held);
            pushCommander('refresh_product_number', { type, key: goodsKey, quantity: held.cartCount });
          }
          if (answer) feedback.message(answer);
        }
        end();
      });
    };
    listChanges.put(goodsKey, (done) => whenPriced(item, () => send(done)));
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
      const { stock, buyUpperLimit, cartCount } = item;
      if (!buyer().enableZeroStockBuy) {
        const most = buyUpperLimit > 0 ? Math.min(buyUpperLimit, stock) : stock;
        if (cartCount > 0 && cartCount > Math.floor(most / (rate || 1))) {
          return feedback.message('库存不足，无法切换到单位');
        }
        item.buyUpperLimit = most;
      }
      const before = lineOf(item);
      takeUnit(item, name, rate);
      changed();
      if (cartCount > 0) write(item, before);
    },
  };
}

export type ListCart = ReturnType<typeof listCart>;
