import { addUp, toFloat } from '@/core/utils/numbers';

interface PackedGoods {
  price: number;
  /** How many of it one set holds. */
  count: number;
}

/** What so many sets of a package cost: as in an order, each goods is rounded up to the cent once, for all sets. */
export const setsPrice = (goods: readonly PackedGoods[], sets = 1): number =>
  addUp(goods, ({ price, count }) => toFloat(price * count * sets, 2, 0, 'ceil'));
