import { flags } from '@/core/context/flags';
import { locks } from '@/core/context/locks';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { addCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/ModelService';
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

const listTypes = ['category', 'decorate', 'favorite', 'often'] as const;
type ListType = (typeof listTypes)[number];

export interface ListCartOptions {
  /** Names the list in "refresh_product_number". */
  type: ListType;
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

/**
 * Takes the new count over into the product's row. The cart tells it in base units, everyone else in the unit chosen
 * there; lists leave that unit, and the count last wished for, in the product storage.
 */
export function takeProductNumber(rows: ItemModel[], { type, key = '', quantity = 0 }: ProductNumber): void {
  const item = rows.find(({ pKey }) => key === pKey || key.startsWith(`${pKey}_`));
  if (!item) return;
  const left = listTypes.some((list) => list === type) ? ProductStorage.getGoods(key) : {};
  const unit = item.auxiliaryUnits.find(({ Translated }) => Translated === left.translated);
  item.cartCount = left.quantity ?? quantity;
  if (unit && unit.Translated !== item.translated) takeUnit(item, unit.Name ?? '', unit.Translated ?? 1);
  if (type === 'cart' && item.translated > 1) {
    if (quantity % item.translated) takeUnit(item, item.unit, 1);
    else item.cartCount = quantity / item.translated;
  }
  item.quantity = item.cartCount;
  if (item.isSingle === 1) priceByLadder(item, item.cartCount);
}

interface Wish {
  login: number;
  /** What would be sent now. */
  line: () => string;
  send: (done: (ok: boolean) => void) => void;
}

/** The last change of each goods that came while an earlier one was under way. */
const waiting = new Map<string, Wish>();

/** One request a goods at a time, whichever list it comes from; the last change is never lost. */
function inTurn(goodsKey: string, wish: Wish): void {
  const lock = `category_change_${goodsKey}`;
  if (locks.get(lock)) {
    waiting.set(goodsKey, wish);
    return;
  }
  const sent = wish.line();
  locks.lock(lock);
  wish.send((ok) => {
    locks.unlock(lock);
    const next = waiting.get(goodsKey);
    waiting.delete(goodsKey);
    // What another account wished for ends with its login.
    if (next?.login === flags.loginCount && !(ok && next.line() === sent)) inTurn(goodsKey, next);
  });
}

/** Writes the quantities of a list's rows to the cart. A row is changed in place, before the server answers. */
export function listCart({ type, buyer, changed }: ListCartOptions) {
  /** Goods that enter the cart: the badge grows once the server has taken them. */
  const entering = new Set<string>();

  const write = (item: ItemModel) => {
    const { goodsKey } = item;
    const { worker, buyerId, quantityDigits } = buyer();
    ProductStorage.change(item.fkFlag, item.fkId, item.productId, item.goodsId, {
      translated: item.translated,
      unit: item.unit,
      quantity: item.cartCount,
      price: item.salesPrice,
    });
    if (worker) return pushCommander('product_join_pickcart', { goodsList: [item] });

    const send: Wish['send'] = (done) => {
      const quantity = item.cartCount;
      joinBuy([item], { isQuiet: true, isStepper: true, quantityDigits, userId: buyerId }, (ok, answer) => {
        if (ok) {
          pushCommander('refresh_product_number', { type, key: goodsKey, quantity });
          if (entering.delete(goodsKey) && quantity > 0) addCartCount(1);
        } else if (answer) {
          feedback.message(answer);
        }
        done(ok);
      });
    };
    inTurn(goodsKey, { login: flags.loginCount, line: () => `${item.cartCount} ${item.translated}`, send });
  };

  return {
    /** A stepper's new quantity, in the chosen unit. */
    setCount(item: ItemModel, count: number): void {
      if (!item.cartCount) entering.add(item.goodsKey);
      item.cartCount = count;
      item.quantity = count;
      priceByLadder(item, count);
      changed();
      write(item);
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
      takeUnit(item, name, rate);
      changed();
      if (cartCount > 0) write(item);
    },
  };
}

export type ListCart = ReturnType<typeof listCart>;
