import { pushCommander } from '@/core/events';
import { changes } from '@/core/flow/changes';
import { setCartCount } from '@/core/site/cartCount';
import { ProductStorage } from '@/core/storage/productStorage';
import { toFloat } from '@/core/utils/numbers';
import {
  type CartDiscount,
  type CartGoods,
  type CartRule,
  type CartSeller,
  type CheckMap,
  cart,
  RowStatus,
  RuleType,
} from '@/models/cart';
import { allGoods } from '@/models/cart/select';
import { type CartSection, cartSections } from './sections';

export interface CartOwner {
  buyerId: () => number;
  digits: () => { priceDigits: number; quantityDigits: number };
  /** Draws the cart again. */
  changed: () => void;
  /** Whether the cart's page is the one on the screen. */
  isOnTop: () => boolean;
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
  readonly known = new Map<string, Counted>();
  /** Changes of what another device has changed too. They are not sent. */
  readonly outdone = new Set<string>();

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

  /** Shows the cart as it has been read. What the user is changing or removing stays as he left it. */
  take(tree: CartSeller[]): void {
    const { sendQueue, known, outdone } = this;
    const read = new Map(allGoods(tree).map((found) => [found.goods.id, found]));
    for (const { rule, goods } of allGoods(this.tree)) {
      const found = read.get(goods.id);
      const isPacked = rule.discountType === RuleType.Package;
      const key = isPacked ? setsKey(rule) : countKey(goods);
      const isLeaving = goods.showStatus === RowStatus.Hidden;
      if (!isLeaving && !sendQueue.has(key)) continue;
      const isSame = sizeOf(found?.goods, isPacked) === sizeOf(known.get(key), isPacked);
      if (!found || !(isLeaving || isSame)) outdone.add(key);
      else if (isPacked) found.seller.data[found.r] = Object.assign(rule, { isChecked: found.rule.isChecked });
      else found.product.goods[found.g] = goods;
    }
    for (const key of known.keys()) if (!sendQueue.has(key)) known.delete(key);
    this.tree = tree;
    this.sections = cartSections(tree);
  }

  clear(): void {
    this.sendQueue.clear();
    this.known.clear();
    this.outdone.clear();
    this.isSettling = false;
    [this.tree, this.checkIds, this.sections] = [[], {}, []];
  }
}

/** The keys under which a row's count, and the sets of a package, are sent. */
export const countKey = (goods: CartGoods) => `count ${goods.id}`;
export const setsKey = (rule: CartRule) => `sets ${rule.id}`;

/** What the user changes of a row. */
export type Counted = Partial<Pick<CartGoods, 'auxQty' | 'auxRate' | 'multiple'>>;
/** The sets of a package, or the pieces of a goods. */
export const sizeOf = ({ auxQty = 0, auxRate = 1, multiple }: Counted = {}, isPacked: boolean) =>
  isPacked ? multiple : toFloat(auxQty * auxRate, 6);

interface Told {
  sellerId: number;
  productId: number;
  goodsId: number;
  discountType?: CartDiscount;
  auxUnit?: string;
  auxRate?: number;
  auxQty?: number;
}

/** Tells lists and product pages how much of a goods the cart holds, in base units. */
export function globalProductNumberNotice(row: Told): void {
  const { sellerId, productId, goodsId, discountType, auxUnit: unit, auxRate: translated, auxQty: quantity } = row;
  const key = [2, sellerId, productId, goodsId].join('_');
  ProductStorage.change({ sellerId, productId, goodsId, discountType, unit, translated, quantity });
  const sum = ProductStorage.getProduct(key).quantity ?? 0;
  pushCommander('refresh_product_number', { type: 'cart', key, quantity: sum });
}
