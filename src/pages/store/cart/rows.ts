import { pushCommander } from '@/core/events';
import { changes } from '@/core/flow/changes';
import { setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { type CartDiscount, type CartGoods, type CartSeller, type CheckMap, cart } from '@/models/cart';
import { type CartSection, cartSections } from './sections';

export interface CartOwner {
  buyerId: () => number;
  digits: () => { priceDigits: number; quantityDigits: number };
  /** Draws the cart again. */
  changed: () => void;
}

/** Shared by the parts of a buyer's cart: the rows on the screen, and changes that are being sent. */
export class CartRows {
  tree: CartSeller[] = [];
  checkIds: CheckMap = {};
  sections: CartSection[] = [];
  totals = cart.calculate([], {});
  /** Goes up with each change by the user. A cart that was loaded before the change is out of date. */
  edits = 0;
  /** What stands on the screen is being ordered. */
  isSettling = false;
  readonly sendQueue = changes();
  /** The last values that the server has accepted, to show them again if it refuses the next change. */
  readonly known = new Map<string, unknown>();

  constructor(private owner: CartOwner) {}

  get buyerId() {
    return this.owner.buyerId();
  }

  get digits() {
    return this.owner.digits();
  }

  /** The rows on the screen. */
  get shown(): CartGoods[] {
    return this.sections.flatMap(({ data }) => data.map(({ goods }) => goods));
  }

  draw = (): void => {
    this.totals = cart.calculate(this.tree, this.checkIds);
    this.owner.changed();
  };

  /** Call it after each change by the user. */
  recount = (): void => {
    this.edits += 1;
    this.draw();
  };

  /** Call it after rows were added or removed. */
  rearrange = (): void => {
    this.sections = cartSections(this.tree);
    this.recount();
    setCartCount(this.shown.length);
  };

  clear(): void {
    this.sendQueue.clear();
    this.known.clear();
    this.isSettling = false;
    [this.tree, this.checkIds, this.sections] = [[], {}, []];
  }
}

/** The key under which a row's count is sent. */
export const countKey = (goods: CartGoods) => `count ${goods.id}`;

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
  ProductStorage.change({ sellerId, productId, goodsId, discountType, unit, translated, quantity });
  const sum = ProductStorage.getProduct(key).quantity ?? 0;
  pushCommander('refresh_product_number', { type: 'cart', key, quantity: sum });
}
