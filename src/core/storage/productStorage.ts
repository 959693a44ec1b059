import type { Data, Done } from '../answer';
import { flags } from '../context/flags';
import { feedback } from '../feedback';
import { PATIENCE } from '../flow/awaited';
import { forThisLogin, thisLogin } from '../flow/thisLogin';
import { toFloat, toInt } from '../utils/numbers';
import { isZero, list, num, text } from '../utils/read';
import { SqliteDatabase } from './database';
import { StorageUtils } from './storage';

type Id = number | string;

/** How much of a goods lies in the cart, in the goods' own unit. */
export interface GoodsQuantity {
  quantity?: number;
  price?: number;
  /** Base units in one unit of this goods. */
  translated?: number;
  unit?: string;
}

/** What lies in the cart at one price; carts number the activities that make others. Without one it is the whole. */
export interface GoodsLine extends GoodsQuantity {
  discountType?: number;
}

export interface GoodsEntry extends Required<GoodsQuantity> {
  key: string;
  /** Its lines by their `discountType`, as far as they are known. */
  lines: Record<number, GoodsQuantity>;
  seller: number;
  sellerId: number;
  productId: number;
  goodsId: number;
}

export interface ProductEntry {
  key: string;
  seller: number;
  sellerId: number;
  productId: number;
  /** The sum over its goods, in base units. */
  quantity: number;
  price: number;
  translated: number;
  goods: Record<string, GoodsEntry>;
}

export interface HeldGoods extends GoodsLine {
  /** The seller's flag; the wholesaler's own by itself. */
  seller?: Id;
  sellerId: Id;
  productId: Id;
  goodsId: Id;
}

/** For whom `saveCartGoods` keeps a row. */
export interface CartBuyer {
  fkFlag: number;
  fkId: number;
  buyerId: number;
  buyerName: string;
  callback?: (ok: boolean) => void;
}

const KEY = 'global_product_storage_key';

/** A goods key without its goods id; a product key stays as it is. */
const productKeyOf = (key: string) => (key.split('_').length > 3 ? key.slice(0, key.lastIndexOf('_')) : key);

/** In base units: boxes and bottles can only be added up as bottles. */
export const inBase = ({ quantity = 0, translated }: GoodsQuantity = {}): number =>
  toFloat(quantity * (translated || 1), 4);

const sumOf = (rows: GoodsQuantity[]) => rows.reduce((sum, row) => sum + inBase(row), 0);

/** What the cart holds of a product, to be compared. */
const textOf = ({ goods }: ProductEntry) =>
  Object.values(goods)
    .filter(({ quantity }) => quantity > 0)
    .map(({ goodsId, quantity, translated, lines }) => {
      const parts = Object.entries(lines).map(([type, line]) => inBase(line) && `${type}:${inBase(line)}`);
      return [goodsId, quantity, translated, ...parts.filter(Boolean)].join(' ');
    })
    .sort()
    .join();

/** Grows with every question and change, to tell which came first. */
let moment = 0;
/** By a goods' id: the key of its entry, and since which moment that is true. */
const known = new Map<number, { key: string; since: number }>();
/** Counts on their way to the server. One waits until no other of the same goods is sent. */
interface Write {
  goodsIds: number[];
  isSent: boolean;
  start: () => void;
}
const writes = new Set<Write>();

const writesOf = (ids: number[]) => [...writes].filter(({ goodsIds }) => goodsIds.some((id) => ids.includes(id)));
const startWaiting = () => {
  for (const one of writes) if (!writesOf(one.goodsIds).some(({ isSent }) => isSent)) one.start();
};
/** Whether a reply that was asked for at that moment is out of date for this goods. */
const isNewer = (goodsId: number, asked: number) =>
  (known.get(goodsId)?.since ?? 0) > asked || writesOf([goodsId]).length > 0;

/** Whose goods a reply tells. */
type Owner = Pick<HeldGoods, 'seller' | 'sellerId' | 'productId'>;

/** Base units in the unit of a row's count, as its model takes it: a product's own comes before that of the cart. */
const rateOf = (row: Data) => (row.IsSingle === undefined ? 0 : num(row.Radix)) || num(row.AuxRate) || 1;

/** If a reply's row is out of date it is corrected, otherwise its count is taken over. */
function compare(row: Data, asked: number, owner?: Owner): void {
  const goodsId = num(row.ProductGoodsId) || num(row.GoodsId);
  const { key = '' } = known.get(goodsId) ?? {};
  const { seller, sellerId = 0, productId, quantity, translated, unit } = ProductStorage.getGoods(key);
  const { isBasket } = ProductStorage;
  // A product with several goods tells their sum.
  const isSum = isZero(row.IsSingle);
  const sum = (ProductStorage.getProduct(key).quantity ?? 0) / rateOf(row);
  if (isBasket) row.Collected = isSum ? sum : quantity;
  const told = row.CartCount ?? row.AuxQty;
  const of = productId ? { seller, sellerId, productId } : owner;
  if (!of || !goodsId || told === undefined || isSum) return;
  if (isBasket || isNewer(goodsId, asked)) {
    if (!productId) return;
    Object.assign(row, { CartCount: quantity, AuxQty: quantity });
    if (quantity && unit) Object.assign(row, { AuxUnit: unit, AuxRate: translated, Radix: translated });
  } else {
    put({ ...of, goodsId, quantity: num(told), translated: rateOf(row), unit: text(row.AuxUnit) });
  }
}

/** Notes what the cart holds of a goods; `ProductStorage.keep` writes it down on the phone. */
function put({ seller = 2, sellerId, productId, goodsId, ...values }: HeldGoods): void {
  const ids = [seller, sellerId, productId, goodsId].map((id) => toInt(id, 0));
  if (ids.some((id) => id < 1)) {
    if (flags.isDeveloper) feedback.message('数据格式不正确。关键Id值不正确！', 2);
    return;
  }
  const owner = { seller: ids[0], sellerId: ids[1], productId: ids[2] };
  const productKey = ids.slice(0, 3).join('_');
  const key = ids.join('_');
  ProductStorage.products[productKey] ??= {
    key: productKey,
    ...owner,
    quantity: 0,
    price: 0,
    translated: 1,
    goods: {},
  };
  const product = ProductStorage.products[productKey];
  const { discountType, quantity = 0, price = 0, unit = '' } = values;
  const translated = values.translated || 1;
  const before = product.goods[key];
  // Some replies tell the whole, others one of the lines: what is told again changes nothing.
  const isKnown =
    quantity > 0 && [before, ...Object.values(before?.lines ?? {})].some((one) => inBase(one) === inBase(values));
  const lines = { ...((discountType !== undefined || isKnown) && before?.lines) };
  if (discountType !== undefined) lines[discountType] = { quantity, translated, unit };
  const parts = Object.values(lines);
  const all = parts.length ? toFloat(sumOf(parts) / translated, 6) : quantity;
  product.goods[key] = { ...owner, goodsId: ids[3], quantity: all, price, translated, unit, lines, key };
  product.quantity = sumOf(Object.values(product.goods));
  moment += 1;
  known.set(ids[3], { key, since: moment });
}

/** The whole cart, while it is being read. */
export interface Renewal {
  /** Takes over what it holds. The result: the products of which that is something else than was known. */
  take(cart: readonly HeldGoods[]): ProductEntry[];
  /** Nothing has been heard of this goods since, so the cart will tell of it. */
  tells(goodsId: number): boolean;
}

/** What the cart holds, with the changes that are still being sent. All pages read and change counts here. */
export const ProductStorage = {
  products: {} as Record<string, ProductEntry>,
  /** Staff collect goods for a customer: no server knows how many. */
  isBasket: false,

  /** Wraps the callback of a request that answers with counts: those that have changed since are corrected. */
  reading<T>(done: Done<T>, owner?: Owner): Done<T> {
    moment += 1;
    const asked = moment;
    const isSameLogin = thisLogin();
    return (...answer) => {
      const found = answer[0] && isSameLogin() ? answer[1] : null;
      for (const rows of Array.isArray(found) ? [found] : Object.values(found ?? {})) {
        for (const row of list(rows)) compare(row, asked, owner);
      }
      done(...answer);
    };
  },

  /** Sends counts of goods, those of one goods one after the other, whichever pages they come from. */
  writing<T>(goodsIds: number[], send: (done: Done<T>) => void, done?: Done<T>): void {
    const isSameLogin = thisLogin();
    // What an account wished for ends with its login.
    const told = forThisLogin<T>((...answer) => done?.(...answer));
    const end: Done<T> = (...answer) => {
      moment += 1;
      writes.delete(write);
      for (const id of goodsIds) Object.assign(known.get(id) ?? {}, { since: moment });
      told(...answer);
      startWaiting();
    };
    const start = () => {
      if (write.isSent) return;
      write.isSent = true;
      if (isSameLogin()) send(end);
      else end(false, '');
    };
    const write = { goodsIds, isSent: false, start };
    writes.add(write);
    startWaiting();
    if (!write.isSent) setTimeout(start, PATIENCE);
  },

  /** Call it when the whole cart is asked for. */
  renewing(): Renewal {
    moment += 1;
    const asked = moment;
    const isSameLogin = thisLogin();
    return {
      tells: (goodsId) => isSameLogin() && !isNewer(goodsId, asked),
      take(cart) {
        if (!isSameLogin() || ProductStorage.isBasket) return [];
        const newer = new Set([...known.keys()].filter((id) => isNewer(id, asked)));
        const putOlder = (held: HeldGoods) => {
          if (!newer.has(Number(held.goodsId))) put(held);
        };
        const products = Object.values(ProductStorage.products);
        const former = new Map(products.map((one) => [one.key, textOf(one)]));
        for (const goods of products.flatMap((one) => Object.values(one.goods))) putOlder({ ...goods, quantity: 0 });
        for (const goods of cart) putOlder(goods);
        ProductStorage.keep();
        return Object.values(ProductStorage.products).filter((one) => textOf(one) !== (former.get(one.key) ?? ''));
      },
    };
  },

  /** The cart holds other quantities of these goods. */
  change(...held: HeldGoods[]): void {
    for (const goods of held) put(goods);
    ProductStorage.keep();
  },

  /** By its own key, or by that of one of its goods. */
  getProduct: (key: string): Partial<ProductEntry> => ProductStorage.products[productKeyOf(key)] ?? {},
  getGoods: (goodsKey: string): Partial<GoodsEntry> => ProductStorage.getProduct(goodsKey).goods?.[goodsKey] ?? {},
  /** What lies there of a goods at that price; where only its whole is known, that. */
  getLine(goodsKey: string, discountType: number): GoodsQuantity {
    const goods = ProductStorage.getGoods(goodsKey);
    return Object.keys(goods.lines ?? {}).length ? (goods.lines?.[discountType] ?? { quantity: 0 }) : goods;
  },

  keep: (): void => StorageUtils.setItem(KEY, ProductStorage.products, 0, 'json'),
  /** What was kept; the app itself asks the server anew. */
  kept: (): unknown => StorageUtils.getItem(KEY, 'json') ?? [],

  /** The next account has a cart of its own. */
  clear(): void {
    ProductStorage.products = {};
    known.clear();
    StorageUtils.remove(KEY);
  },

  /** Keeps a server cart row in the local cart table. Offered to pages still to come: no page of this app calls it. */
  saveCartGoods(row: Data, { fkFlag, fkId, buyerId, buyerName, callback }: CartBuyer): void {
    const values = {
      fkFlag,
      fkId,
      userId: buyerId,
      userName: buyerName,
      cartId: row.Id,
      productId: row.ProductId,
      goodsId: row.GoodsId,
      productName: row.ProductName,
      goodsName: row.GoodsName,
      specValue: row.SpecValue,
      quantity: row.Quantity,
      unit: row.Unit,
      auxUnit: row.AuxUnit,
      auxQty: row.AuxQty,
      auxRate: row.AuxRate,
    };
    const where = { fkId, fkFlag, userId: buyerId, cartId: row.Id };
    SqliteDatabase.insertOrUpdate('cart', values, where, {
      success: () => callback?.(true),
      failed: () => callback?.(false),
    });
  },
};
