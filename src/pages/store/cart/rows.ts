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

/** What the parts of a buyer's cart share: its rows as they stand on the screen, and the changes on their way. */
export class CartRows {
  tree: CartSeller[] = [];
  checkIds: CheckMap = {};
  sections: CartSection[] = [];
  totals = cart.caculate([], {});
  /** Counts what the user does: a cart read before it is old. */
  edits = 0;
  readonly lanes = changes();
  /** What the server is known to hold of that which the user has changed. */
  readonly known = new Map<string, unknown>();

  constructor(private owner: CartOwner) {}

  get buyerId() {
    return this.owner.buyerId();
  }

  get digits() {
    return this.owner.digits();
  }

  /** All that can be seen. */
  get shown(): CartGoods[] {
    return this.sections.flatMap(({ data }) => data.map(({ goods }) => goods));
  }

  draw = (): void => {
    this.totals = cart.caculate(this.tree, this.checkIds);
    this.owner.changed();
  };

  /** After a change of the user's. */
  recount = (): void => {
    this.edits += 1;
    this.draw();
  };

  /** The same where rows have come or gone. */
  rearrange = (): void => {
    this.sections = cartSections(this.tree);
    this.recount();
    setCartCount(this.shown.length);
  };

  clear(): void {
    this.lanes.clear();
    this.known.clear();
    [this.tree, this.checkIds, this.sections] = [[], {}, []];
  }
}

/** The change of a row's count, by its name among those on their way. */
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
  ProductStorage.change(2, sellerId, productId, goodsId, { discountType, unit, translated, quantity });
  const sum = ProductStorage.getProductByGoodKey(key).quantity ?? 0;
  pushCommander('refresh_product_number', { type: 'cart', key, quantity: sum });
}
