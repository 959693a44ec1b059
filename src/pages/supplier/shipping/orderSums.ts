import { toFloat } from '@/core/utils/numbers';
import { calculateProductAmount, type OrderGoods } from '@/models/orders/goodsLines';

/** A discount on the whole order; without a kind none was asked for. */
export interface WholeDiscount {
  type?: '' | 'Rebate' | 'Mins';
  /** A rate up to 1, or an amount. */
  value: number | null;
}

export interface OrderSums {
  ProductAmount: number;
  OrderDiscount: number;
  PayableIntegral: number;
  Taxes: number | null;
  Freight: number | null;
  Payables: number;
}

export const NO_DISCOUNT: WholeDiscount = { value: null };

const baseOf = ({ ProductAmount, OrderDiscount }: OrderSums) => toFloat(ProductAmount - OrderDiscount);

/** What the discount on the whole order takes off. */
export function wholeDiscount(sums: OrderSums, { type, value }: WholeDiscount): number {
  const base = baseOf(sums);
  if (!value || value < 0) return 0;
  if (type === 'Mins') return Math.min(value, Math.max(0, base));
  return type === 'Rebate' && value <= 1 ? base * (1 - value) : 0;
}

/** What the discount is reckoned from, after it. */
export const discounted = (sums: OrderSums, discount: WholeDiscount): number =>
  toFloat(baseOf(sums) - toFloat(wholeDiscount(sums, discount)));

/** The amount that an order is to be reduced by is never more than the order. */
export const limited = (sums: OrderSums, discount: WholeDiscount): WholeDiscount =>
  discount.type === 'Mins' && Number(discount.value) > baseOf(sums)
    ? { ...discount, value: Math.max(0, baseOf(sums)) }
    : discount;

export const withPayables = (sums: OrderSums, discount: WholeDiscount): OrderSums => ({
  ...sums,
  Payables: toFloat(discounted(sums, discount) + toFloat(sums.Taxes ?? 0) + toFloat(sums.Freight ?? 0)),
});

/** The taxes on what the order comes to; without a rate they stay as they are. */
export function withTaxes(sums: OrderSums, discount: WholeDiscount, taxRate: number): OrderSums {
  const Taxes = taxRate > 0 ? toFloat(taxRate * discounted(sums, discount)) : sums.Taxes;
  return withPayables({ ...sums, Taxes }, discount);
}

/** What the order comes to with these lines; its freight is another question. */
export function reckon(
  sums: OrderSums,
  lines: readonly OrderGoods[],
  discount: WholeDiscount,
  taxRate: number,
): OrderSums {
  const { totalMoney, discountMoney, totalIntegral } = calculateProductAmount(lines);
  const goods = {
    ...sums,
    ProductAmount: totalMoney,
    OrderDiscount: discountMoney,
    PayableIntegral: toFloat(totalIntegral, 0),
  };
  return withTaxes(goods, discount, taxRate);
}
