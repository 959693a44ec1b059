import type { Goods } from '../goods/seed.ts';
import type { Order } from '../orders/order.ts';

/**
 * A goods lies in depots (`Depots`, in base units). What buyers have ordered is promised to them until it leaves: the
 * mall sells what is left of the sum (`Stock`).
 */
export const stockIn = (goods: Goods, depotId: number): number => goods.Depots[depotId] ?? 0;

/** Takes ordered goods out of a depot. */
export function sendOut(goods: Goods, depotId: number, quantity: number): void {
  goods.Depots[depotId] = stockIn(goods, depotId) - quantity;
}

/** Puts goods into a depot, from where they can be sold. */
export function takeIn(goods: Goods, depotId: number, quantity: number): void {
  goods.Depots[depotId] = stockIn(goods, depotId) + quantity;
  goods.Stock += quantity;
}

/** The depot that sends a product, and has most of it. */
export const depotOf = (productId: number): number => (productId % 3 ? 1 : 2);

/** Fills the depots with what can be sold and what open orders wait for. */
export function fillDepots(products: readonly { Goods: Goods[] }[], orders: readonly Order[]): void {
  const promised = new Map<number, number>();
  for (const order of orders) {
    if (![1, 2, 3, 4, 5, 10].includes(order.Status)) continue;
    for (const item of order.Children) {
      promised.set(item.GoodsId, (promised.get(item.GoodsId) ?? 0) + item.Quantity - item.SippingQuantity);
    }
  }
  for (const goods of products.flatMap((one) => one.Goods)) {
    const all = goods.Stock + (promised.get(goods.GoodsId) ?? 0);
    const most = Math.ceil(all * 0.7);
    const main = depotOf(goods.ProductId);
    goods.Depots = { [main]: most, [3 - main]: all - most };
  }
}
