import type { Product } from '../goods/seed.ts';
import type { Scenarios } from '../scenarios.ts';
import { cartRow } from './seed.ts';

export const scenarios: Scenarios = {
  /** Nobody has put anything into a cart. */
  emptyCart: (state) => state.carts.splice(0),
  /** 林溪便利店's cart holds butter that is no longer sold and pears that have run out. */
  staleCart: (state) => {
    for (const id of [1035, 1004]) {
      const product = state.products.find((one) => one.ProductId === id);
      const [goods] = product?.Goods ?? [];
      if (product && goods) state.carts.push(cartRow(id, 101, product, goods, 2));
      if (product && id === 1035) product.Shelved = 0;
    }
  },
  /** 林溪便利店 has two sets of a package in its cart, with a box of tea beside them. */
  packedCart: (state) => {
    state.carts.splice(1);
    const [held] = state.packages;
    for (const item of held?.Goods ?? []) {
      const product = state.products.find((one) => one.Goods.some((goods) => goods.GoodsId === item.GoodsId));
      const [goods] = product?.Goods ?? [];
      if (!product || !goods || !held) continue;
      const row = cartRow(state.carts.length + 1, 101, product, goods, item.Quantity);
      state.carts.push({ ...row, DiscountType: 5, DiscountId: held.Id, Multiple: 2 });
    }
  },
  /**
   * Of cashews at most 8 are sold, rice from 5 bags on, nuts in threes, shampoo also without stock. 林溪便利店's cart was
   * filled before these rules, and when there were more biscuits.
   */
  limits: (state) => {
    state.carts.splice(0);
    const limit = (id: number, own: Partial<Product>, count = 0, stock?: number) => {
      const product = state.products.find((one) => one.ProductId === id);
      const [goods] = product?.Goods ?? [];
      if (!product || !goods) return;
      Object.assign(product, own);
      goods.Stock = stock ?? goods.Stock;
      if (count) state.carts.push(cartRow(state.carts.length + 1, 101, product, goods, count));
    };
    limit(1026, { BuyUpperLimit: 8 }, 1);
    limit(1015, { BuyLowerLimit: 5 }, 2);
    limit(1025, { MultipleBuy: 3 }, 4);
    limit(1023, {}, 20, 12);
    limit(1047, { ZeroStockBuy: 1 }, 0, 0);
  },
  /** 林溪便利店 has 500 lines in its cart, all of which can be ordered. */
  fullCart: (state) => {
    state.carts.splice(0);
    const free = state.products.filter((one) => !one.BuyLowerLimit && !one.BuyUpperLimit && !one.MultipleBuy);
    const goods = free.flatMap((product) => product.Goods.map((one) => ({ product, one })));
    for (let i = 0; i < 500; i += 1) {
      const { product, one } = goods[i % goods.length] as (typeof goods)[number];
      state.carts.push(cartRow(i + 1, 101, product, one, 1 + (i % 9)));
    }
  },
};
