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

/** Tells the lists what was bought of a product elsewhere. A single goods counts in the unit that was chosen there. */
export function tellProductNumber(told: ProductNumber, goodsList: readonly ItemModel[]): void {
  if (goodsList.length === 1) keep(goodsList[0]);
  pushCommander('refresh_product_number', { ...told });
}

/**
 * Takes the new count over into the product's row. How much there is of a single goods, and in which unit, stands in the
 * product storage; the cart tells the sum of several in base units.
 */
export function takeProductNumber(rows: ItemModel[], { type, key = '', quantity = 0 }: ProductNumber): void {
  const item = rows.find(({ pKey }) => key === pKey || key.startsWith(`${pKey}_`));
  if (!item) return;
  const left = item.isSingle === 1 ? ProductStorage.getGoods(item.gKey) : {};
  const unit = item.auxiliaryUnits.find(({ Translated }) => Translated === left.translated);
  item.cartCount = left.quantity ?? quantity;
  if (unit && unit.Translated !== item.translated) takeUnit(item, unit.Name ?? '', unit.Translated ?? 1);
  if (type === 'cart' && left.quantity === undefined && item.translated > 1) {
    if (quantity % item.translated) takeUnit(item, item.unit, 1);
    else item.cartCount = quantity / item.translated;
  }
  item.quantity = item.cartCount;
  if (item.isSingle === 1) priceByLadder(item, item.cartCount);
}

const lineOf = ({ cartCount, auxUnit, translated }: ItemModel) => ({ cartCount, auxUnit, translated });
type Line = ReturnType<typeof lineOf>;

/** Changes on their way into the cart: one request a goods at a time, whichever list it comes from. */
export const listChanges = changes();
/** What the cart holds of the goods that are being changed. */
const known = new Map<string, Line>();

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
    joinBuy([item], { isQuiet: true, isStepper: true, quantityDigits, userId }, (ok, answer) => {
      // The cart takes the same quantity twice without harm.
      if (isLost(answer) && !isAgain) join(item, done, true);
      else if (ok) done(true, answer);
      else done(false, answer);
    });
  };

  const write = (item: ItemModel, before: Line) => {
    const { goodsKey } = item;
    keep(item);
    if (buyer().worker) return pushCommander('product_join_pickcart', { goodsList: [item] });

    const login = flags.loginCount;
    if (!known.has(goodsKey)) known.set(goodsKey, before);
    listChanges.put(goodsKey, (done) => {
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
          if (!listChanges.waits(goodsKey)) putBack(item, held);
          if (answer) feedback.message(answer);
        }
        end();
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
