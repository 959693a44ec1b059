import { toFloat } from '@/core/utils/numbers';
import { calculateProductAmount, type OrderGoods } from '@/models/orders/goodsLines';
import type { OrderModel } from '@/models/orders/orderRecord';
import type { PayType } from '@/services/orders/order';
import type { AreaAddress } from '@/services/places/address';
import { NO_DISCOUNT, type OrderSums, reckon, type WholeDiscount, withPayables, withTaxes } from './orderSums';

export type Line = ReturnType<typeof toLine>;

/** What staff may change of an order. */
export interface OrderForm {
  lines: Line[];
  sums: OrderSums;
  discount: WholeDiscount;
  remark: string;
  consignee: Partial<AreaAddress>;
  /** Chosen here; without it the order keeps its own. */
  payType?: PayType;
  /** Taxes and freight as they were typed, until something else of the order is changed that they depend on. */
  typed?: Partial<Pick<OrderSums, 'Taxes' | 'Freight'>>;
}

export function sumsOf(order: OrderModel): OrderSums {
  const { ProductAmount, CouponDiscount, PayableIntegral, DeductionIntegral, Taxes, Freight, Payables } = order;
  const OrderDiscount = toFloat(order.OrderDiscount + CouponDiscount);
  const sums = { ProductAmount, OrderDiscount, PayableIntegral, Taxes, Freight, Payables };
  if (!(DeductionIntegral > 0)) return sums;
  // No field names the money that points have taken off: it stays off.
  const byPoints = toFloat(withPayables(sums, NO_DISCOUNT).Payables - Payables);
  return { ...sums, OrderDiscount: toFloat(OrderDiscount + Math.max(0, byPoints)) };
}

/** A line with the units in which it can be sold, as the goods' page takes them. */
const toLine = ({ market: _, ...item }: OrderModel['data'][number]) => ({
  ...item,
  auxiliaryUnits: [
    { name: item.unit, translated: 1 },
    ...(item.auxRate && item.auxRate !== 1 ? [{ name: item.auxUnit, translated: item.auxRate }] : []),
  ],
});

/** The order as it is. */
export function toForm(order: OrderModel) {
  const { RealName: name, Mobile: mobile, Province: province, City: city, Area: area, Address: street } = order;
  return {
    consignee: { name, mobile, province, city, area, detail: province + city + area + street, isDefault: true },
    lines: order.data.map(toLine),
    sums: sumsOf(order),
    remark: order.BuyRemark,
  };
}

type Item = Pick<OrderGoods, 'orderItemId' | 'goodsId' | 'auxQty' | 'auxPrice' | 'auxUnit' | 'buyRemark' | 'status'>;

export const lineText = ({ goodsId, auxQty, auxPrice, auxUnit, buyRemark = '', status }: Item): string =>
  JSON.stringify([goodsId, auxQty, auxPrice, auxUnit, buyRemark, status]);

/** What the lines cost depends on these; a remark changes nothing. */
export const costText = (lines: readonly Item[]): string =>
  lines.map((line) => lineText({ ...line, buyRemark: '' })).join();

const isGiven = ({ isGift, giftTypeText }: Pick<OrderGoods, 'isGift' | 'giftTypeText'>) =>
  isGift === 1 || !!giftTypeText;

/** The lines as a colleague has left them, with those that were changed or added here. */
function mergeLines(before: OrderModel, now: OrderModel, mine: readonly Line[]): Line[] {
  const added = mine.filter(({ orderItemId }) => !orderItemId);
  const lines = now.data.map((item) => {
    const isIt = ({ orderItemId }: Item) => orderItemId === item.orderItemId;
    const was = before.data.find(isIt);
    // A line that was added here may be in the order already: it was saved, but the reply got lost.
    const isSame = (line: Line) => !was && line.goodsId === item.goodsId && isGiven(line) === isGiven(item);
    const own = mine.find(isIt) ?? added.find(isSame);
    if (own && !own.orderItemId) added.splice(added.indexOf(own), 1);
    const isOwn = own && lineText(own) !== lineText(was ?? item);
    return isOwn ? { ...own, orderItemId: item.orderItemId, quotaDiscount: item.quotaDiscount } : toLine(item);
  });
  return [...lines, ...added];
}

/** The discount on the order as it is now, if each line still had the discount that it had before. */
function carried(before: OrderModel, now: OrderModel): number {
  const quotaOf = (id: number) => before.data.find(({ orderItemId }) => orderItemId === id)?.quotaDiscount ?? 0;
  return calculateProductAmount(now.data.map((item) => ({ ...toLine(item), quotaDiscount: quotaOf(item.orderItemId) })))
    .discountMoney;
}

/** The freight depends on these. */
const freightBase = ({ data, OrderDiscount, Province, City, Area, Address }: OrderModel): string =>
  JSON.stringify([costText(data), OrderDiscount, Province, City, Area, Address]);

/**
 * The order as a colleague has left it, with what was changed here since it was read. `isFreightOpen`: both have changed
 * what the freight depends on, and nobody knows yet what it comes to.
 */
export function merge(before: OrderModel, now: OrderModel, mine: OrderForm): OrderForm & { isFreightOpen?: boolean } {
  const theirs = toForm(now);
  const remark = mine.remark === before.BuyRemark ? now.BuyRemark : mine.remark;
  const consignee = mine.consignee.id ? mine.consignee : theirs.consignee;
  // What was paid stays as it is.
  if (now.PayStatus !== 0) return { ...theirs, remark, consignee, discount: NO_DISCOUNT, payType: undefined };

  // If the order's discount has grown, a colleague may have given the one that was entered here: it is not given twice.
  const isAsBefore = [before.OrderDiscount, carried(before, now)].includes(now.OrderDiscount);
  const discount = isAsBefore ? mine.discount : NO_DISCOUNT;
  const amount = (name: 'Taxes' | 'Freight') =>
    discount !== mine.discount || mine.sums[name] === before[name] ? now[name] : mine.sums[name];
  const sums = { ...theirs.sums, Taxes: amount('Taxes'), Freight: amount('Freight') };
  const form = { ...theirs, remark, consignee, discount, payType: mine.payType };

  const lines = mergeLines(before, now, mine.lines);
  const [was, is, next] = [before.data, now.data, lines].map(costText);
  // With a discount or another address, taxes and freight were calculated here, but for the old goods.
  const isReckoned = !!discount.type || consignee.detail !== theirs.consignee.detail;
  const due =
    next !== is
      ? reckon(sums, lines, discount, now.TaxRate)
      : is !== was && isReckoned
        ? withTaxes(sums, discount, now.TaxRate)
        : sums;
  const { typed } = mine;
  const isFreightOpen =
    typed?.Freight === undefined && freightBase(now) !== freightBase(before) && (next !== is || isReckoned);
  return { ...form, lines, sums: withPayables({ ...due, ...typed }, discount), isFreightOpen };
}
