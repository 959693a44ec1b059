import { findGoods } from '../cart/quote.ts';
import type { Goods } from '../goods/seed.ts';
import { leftOf } from '../ledger.ts';
import { clean } from '../money.ts';
import type { Order } from '../orders/order.ts';
import type { State } from '../state.ts';

/**
 * A goods lies in depots (`Depots`, in base units). What buyers have ordered is promised to them until it leaves: the
 * mall sells what is left of the sum (`Stock`).
 */
export const stockIn = (goods: Goods, depotId: number): number => goods.Depots[depotId] ?? 0;

export const promisedOf = ({ Depots, Stock }: Goods): number =>
  clean(Object.values(Depots).reduce((sum, one) => sum + one, 0) - Stock);

/** What of a depot's goods nobody waits for yet: the sum over all depots is what the mall sells. */
export function freeIn(goods: Goods, depotId: number): number {
  let promised = promisedOf(goods);
  const first = depotOf(goods.ProductId);
  const others = Object.keys(goods.Depots).map(Number);
  for (const id of [first, ...others.filter((one) => one !== first)]) {
    const part = Math.min(promised, stockIn(goods, id));
    if (id === depotId) return stockIn(goods, id) - part;
    promised -= part;
  }
  return 0;
}

/** Promises goods to a buyer; below 0 they can be sold again. */
export function promise(state: State, goodsId: number, quantity: number): void {
  const goods = findGoods(state, goodsId)?.goods;
  if (goods) goods.Stock = clean(goods.Stock - quantity);
}

/** Takes ordered goods out of a depot. */
export function sendOut(goods: Goods, depotId: number, quantity: number): void {
  goods.Depots[depotId] = clean(stockIn(goods, depotId) - quantity);
}

/** Takes goods out of a depot that nobody has ordered. */
export function takeOut(goods: Goods, depotId: number, quantity: number): void {
  sendOut(goods, depotId, quantity);
  goods.Stock = clean(goods.Stock - quantity);
}

/** Puts goods into a depot, from where they can be sold. */
export function takeIn(goods: Goods, depotId: number, quantity: number): void {
  goods.Depots[depotId] = clean(stockIn(goods, depotId) + quantity);
  goods.Stock = clean(goods.Stock + quantity);
}

/** The depot that sends a product, and has most of it. */
export const depotOf = (productId: number): number => (productId % 3 ? 1 : 2);

/** Fills the depots with what can be sold and what open orders wait for. */
export function fillDepots(products: readonly { Goods: Goods[] }[], orders: readonly Order[]): void {
  const promised = new Map<number, number>();
  for (const order of orders) {
    if (order.Status < 0 || order.Status === 8) continue;
    for (const item of order.Children) promised.set(item.GoodsId, (promised.get(item.GoodsId) ?? 0) + leftOf(item));
  }
  for (const goods of products.flatMap((one) => one.Goods)) {
    const all = goods.Stock + (promised.get(goods.GoodsId) ?? 0);
    const main = depotOf(goods.ProductId);
    const [other, long] = [Math.floor(all * 0.25), Math.floor(all * 0.05)];
    goods.Depots = { [main]: all - other - long, [3 - main]: other, 3: long };
  }
}
