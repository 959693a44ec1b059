import { addUp, toFloat } from '@/core/utils/numbers';
import { difference, num } from '@/core/utils/read';
import { cdata, toXml, type XmlFields } from '@/core/utils/xml';
import { toMoney } from '@/models/goods/prices';
import { PaidBy, paysLater } from '@/models/orders/orderStates';
import { type RefundWay, refundType } from '@/models/returns/retreat';
import type { CashAccount } from '@/services/payment/bankAccounts';
import type { GoodsBatch } from '@/services/returns/documents';
import type { ReturnableGoods } from '@/services/returns/storeReturns';

/** A line of the order as the application holds it: `return_quantity` counts the unit in use. */
export interface ReturnLine extends ReturnableGoods {
  morebatch?: (GoodsBatch & { count: number })[];
}

export interface Digits {
  priceDigits: number;
  quantityDigits: number;
}

/** Batches start with all that may go back; how much that is, their steppers decide. */
export function toLine(row: ReturnableGoods): ReturnLine {
  const batches = (row.morebatch ?? []) as GoodsBatch[];
  if (!batches.length) return row;
  let left = row.max_quantity;
  const morebatch = batches.map((batch) => {
    const count = Math.min(num(batch.num), left);
    left = difference(left, count);
    return { ...batch, count };
  });
  return { ...row, morebatch, return_quantity: difference(row.max_quantity, left) };
}

export function setBatch(line: ReturnLine, at: number, count: number): ReturnLine {
  const morebatch = (line.morebatch ?? []).map((batch, i) => (i === at ? { ...batch, count } : batch));
  return { ...line, morebatch, return_quantity: addUp(morebatch, ({ count }) => count) };
}

/** In base units. */
export const baseQuantity = (line: ReturnLine): number => toFloat(line.return_quantity * line.translated, 6);

/** Counts the same goods in another unit; what would be more than may go back is rounded down. */
export function setUnit(line: ReturnLine, unitindex: number, siteDigits: number): ReturnLine {
  const translated = line.auxiliaryunits[unitindex]?.Translated || 1;
  // One 斤 stays 0.5 kg, also where the site counts whole ones.
  const digits = translated === 1 ? 6 : siteDigits;
  const exact = (line.return_quantity * line.translated) / translated;
  const near = toFloat(exact, digits);
  const isTooMuch = near * translated > line.max_quantity;
  return { ...line, unitindex, translated, return_quantity: isTooMuch ? toFloat(exact, digits, 0, 'floor') : near };
}

/** The lines that go back: ticked, and some of them. */
export const chosenLines = (lines: readonly ReturnLine[]): ReturnLine[] =>
  lines.filter((line) => line.IsChecked && line.return_quantity > 0);

export function totalsOf(lines: readonly ReturnLine[], orderPrice: number, { priceDigits, quantityDigits }: Digits) {
  const chosen = chosenLines(lines);
  const sum = (of: (line: ReturnLine) => number) => chosen.reduce((all, line) => all + of(line), 0);
  const worth = sum((line) => toMoney(baseQuantity(line) * line.pay_price, priceDigits));
  return {
    category_num: chosen.length,
    quantity: toFloat(sum(baseQuantity), quantityDigits),
    payable_price: toFloat(orderPrice > 0 ? Math.min(worth, orderPrice) : worth, 2),
  };
}

/** The ways on which the money of an order can go back. */
export function refundWays(payTypeId: number, isBackToSource: boolean): RefundWay[] {
  const own: RefundWay[] =
    payTypeId === PaidBy.credit
      ? ['退款至授信账户']
      : paysLater(payTypeId)
        ? ['退款至银行卡']
        : ['退款至账户余额', '退款至银行卡'];
  return isBackToSource ? ['退款至原付款账户', ...own] : own;
}

interface Application extends Digits {
  lines: readonly ReturnLine[];
  orderId: number;
  orderPrice: number;
  reason: string;
  isReturn: boolean;
  /** As far as one is asked for. */
  way?: RefundWay;
  bank?: CashAccount;
}

export function applicationXml(of: Application): string {
  const { lines, isReturn, way, bank } = of;
  const part: XmlFields = {
    amount: totalsOf(lines, of.orderPrice, of).payable_price,
    RefundType: refundType(way ?? ''),
    ...(way === '退款至银行卡' && {
      BankName: bank?.BankName,
      AccountName: bank?.Name,
      Account: bank?.BlockAccount || bank?.Account,
    }),
    Items: {
      item: chosenLines(lines).map((line) => ({
        ItemId: line.Id,
        GoodsId: line.GoodsId,
        Quantity: baseQuantity(line),
        OrderId: num(line.OrderId),
      })),
    },
  };
  return toXml({
    Reason: cdata(of.reason),
    OrderId: of.orderId,
    ReType: isReturn ? 1 : 2,
    ContextXml: isReturn ? { Refund: part } : part,
  });
}
