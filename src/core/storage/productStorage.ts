import type { Data } from '../answer';
import { flags } from '../context/flags';
import { feedback } from '../feedback';
import { toInt } from '../utils/numbers';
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

export interface GoodsEntry extends Required<GoodsQuantity> {
  key: string;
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

/** What `initialize` reads of the cart tree. */
export interface CartSeller {
  data: { products: { goods: CartGoods[] }[] }[];
}

export interface CartGoods {
  sellerFlag: Id;
  sellerId: Id;
  productId: Id;
  goodsId: Id;
  auxQty?: number;
  auxRate?: number;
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

/** The quantities of the cart, for the counts on product lists. */
export const ProductStorage = {
  products: {} as Record<string, ProductEntry>,

  initialize(sellers: readonly CartSeller[]): void {
    for (const seller of sellers) {
      for (const { products } of seller.data) {
        for (const row of products.flatMap((product) => product.goods)) {
          const values = { quantity: row.auxQty, translated: row.auxRate || 1 };
          ProductStorage.change(row.sellerFlag, row.sellerId, row.productId, row.goodsId, values, false);
        }
      }
    }
    ProductStorage.Writer();
  },

  addRange(seller: Id, sellerId: Id, productId: Id, goodsList: readonly (GoodsQuantity & { goodsId: Id })[]): void {
    for (const goods of goodsList) ProductStorage.change(seller, sellerId, productId, goods.goodsId, goods, false);
    ProductStorage.Writer();
  },

  add: (seller: Id, sellerId: Id, productId: Id, goodsId: Id, values: GoodsQuantity): void =>
    ProductStorage.change(seller, sellerId, productId, goodsId, values),

  change(seller: Id, sellerId: Id, productId: Id, goodsId: Id, values: GoodsQuantity, save = true): void {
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
    product.goods[key] = {
      ...owner,
      goodsId: ids[3],
      quantity: values.quantity || 0,
      price: values.price || 0,
      translated: values.translated || 1,
      unit: values.unit || '',
      key,
    };
    product.quantity = Object.values(product.goods).reduce((sum, row) => sum + row.quantity * row.translated, 0);
    if (save) ProductStorage.Writer();
  },

  getProduct: (productKey: string): Partial<ProductEntry> => ProductStorage.products[productKey] ?? {},
  getProductByKey: (key: string): Partial<ProductEntry> => ProductStorage.getProduct(productKeyOf(key)),
  getProductByGoodKey: (goodsKey: string): Partial<ProductEntry> => ProductStorage.getProductByKey(goodsKey),
  getGoods: (goodsKey: string): Partial<GoodsEntry> =>
    ProductStorage.getGoodsByProduct(ProductStorage.getProductByKey(goodsKey), goodsKey),
  getGoodsByProduct: (product: Partial<ProductEntry>, goodsKey: string): Partial<GoodsEntry> =>
    product.goods?.[goodsKey] ?? {},

  Writer: (): void => StorageUtils.setItem(KEY, ProductStorage.products, 0, 'json'),
  Reader: (): unknown => StorageUtils.getItem(KEY, 'json') ?? [],

  /** The next account has a cart of its own. */
  clear(): void {
    ProductStorage.products = {};
    StorageUtils.remove(KEY);
  },

  /** Sets the count on the list's item of that product. */
  changeProductNumber<T extends { pKey?: string; quantity?: unknown; cartCount?: unknown }>(
    key: string,
    list: T[],
    quantity: number,
  ): T[] {
    const item = list.find(({ pKey }) => pKey === productKeyOf(key));
    if (item) Object.assign(item, { quantity, cartCount: quantity });
    return list;
  },

  /** Keeps a server cart row in the local cart table. */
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
