import { PATIENCE } from '@/core/flow/awaited';
import type { ItemModel } from '@/models/goods/itemModel';

/** Rows whose special prices are being loaded, with the steps that wait for that. */
const unpriced = new WeakMap<ItemModel, Set<() => void>>();

/** It is not known yet whether the row has a special price. */
export const isUnpriced = (item: ItemModel): boolean => unpriced.has(item) && !item.isMarket;

/** Nothing is bought from these rows until the returned function is called. */
export function awaitPrices(items: readonly ItemModel[]): () => void {
  const steps = new Set<() => void>();
  for (const item of items) unpriced.set(item, steps);
  return () => {
    for (const item of items) unpriced.delete(item);
    for (const step of steps) step();
  };
}

/** Runs once it is known whether an activity sells the row at a price of its own. */
export function whenPriced(item: ItemModel, then: () => void): void {
  const steps = unpriced.get(item);
  if (!steps || item.isMarket) return then();
  const go = () => {
    clearTimeout(timer);
    steps.delete(go);
    then();
  };
  const timer = setTimeout(() => {
    // Loading takes too long: the goods is bought at the price on the screen, also if a special price is found later.
    item.isMarket = true;
    go();
  }, PATIENCE);
  steps.add(go);
}
