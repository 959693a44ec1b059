import { ago, stamp } from '../dates.ts';
import type { Goods, GoodsState, Product } from '../goods/seed.ts';

export interface CartState {
  carts: CartRow[];
}

/** A line in a store's cart, or in the one that staff fill for it. */
export interface CartRow {
  Id: number;
  StoreId: number;
  ProductId: number;
  GoodsId: number;
  /** In the chosen unit, whose rate is `AuxRate`. */
  AuxQty: number;
  AuxUnit: string;
  AuxRate: number;
  IsChecked: 0 | 1;
  /** 2 a special price, 5 a package with its id. */
  DiscountId: number;
  DiscountType: number;
  /** Sets of a package; `AuxQty` is what one set holds. */
  Multiple: number;
  /** When it was put there. */
  AddTime: string;
}

export const cartRow = (Id: number, StoreId: number, product: Product, goods: Goods, AuxQty: number): CartRow => ({
  Id,
  StoreId,
  ProductId: product.ProductId,
  GoodsId: goods.GoodsId,
  AuxQty,
  AuxUnit: product.AuxUnit,
  AuxRate: product.AuxRate,
  IsChecked: 1,
  DiscountId: 0,
  DiscountType: 0,
  Multiple: 1,
  AddTime: stamp(new Date()),
});

export function seedCarts({ products }: GoodsState): CartState {
  const lines: [store: number, product: number, quantity: number][] = [
    [101, 1001, 10],
    [101, 1036, 5],
    [101, 1023, 6],
    [102, 1031, 3],
  ];
  const carts = lines.flatMap(([store, id, quantity], at) => {
    const product = products.find((one) => one.ProductId === id);
    const row = product?.Goods[0] && cartRow(at + 1, store, product, product.Goods[0], quantity);
    return row ? [{ ...row, AddTime: ago(at) }] : [];
  });
  return { carts };
}
