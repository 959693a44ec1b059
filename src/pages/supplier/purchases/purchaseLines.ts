import { addUp, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { cdata, toXml } from '@/core/utils/xml';
import type { ItemModel } from '@/models/goods/itemModel';
import { fromCatalogue, fromDocument, type GoodsLine, unitOf } from '@/models/stock/goodsLine';
import type { DepotRow } from '@/services/orders/annex';
import type { PurchaseDetail, PurchaseItem } from '@/services/stock/purchases';

/** A goods bought from a vendor. */
export interface PurchaseLine extends GoodsLine {
  barCode: string;
  /** Of a base unit. */
  volume: number;
}

/** How the whole document is reckoned. */
export interface Terms {
  /** 1: no discount. */
  discount: number;
  /** In percent. */
  tax: number;
  /** Taken off in the end. */
  cutOff: number;
}

/** The rate with the fewest digits that gives this amount of the sum, to the cent. */
function rateOf(amount: number, sum: number): number {
  const rate = (digits: number) => toFloat(amount / sum, digits);
  return rate([2, 3, 4, 5, 6, 7, 8, 9].find((digits) => toFloat(sum * rate(digits), 2) === amount) ?? 10);
}

/** The rates of a saved document: its lines name them, or else its head, as rates or as amounts. */
export function ratesOf(purchase: PurchaseDetail): Pick<Terms, 'discount' | 'tax'> {
  const { Discount, Tax, CutOffMoney, RealDealMoney, Bills = [] } = purchase;
  const [line] = Bills;
  if (num(line?.Discount) || num(line?.Tax)) return { discount: num(line.Discount) || 1, tax: num(line.Tax) };
  const [discount, tax, cutOff, paid] = [Discount, Tax, CutOffMoney, RealDealMoney].map(num);
  const sum = addUp(Bills, ({ TotalMoney }) => num(TotalMoney), 2);
  // A discount of some cents looks like a rate: what was paid tells.
  const isAmount = toFloat(sum - discount + tax - cutOff, 2) === paid;
  if (discount > 0 && discount <= 1 && !isAmount) return { discount, tax };
  return { discount: toFloat(1 - rateOf(discount, sum), 10), tax: toFloat(rateOf(tax, sum) * 100, 8) };
}

/** Purchase prices start with those of the catalogue, and are changed from there. */
export const toPurchase = (goods: ItemModel): PurchaseLine => ({
  ...fromCatalogue(goods),
  auxPrice: goods.auxPrice,
  auxSalesIntegral: 0,
  rules: undefined,
  barCode: goods.barCode || '',
  volume: goods.volume || 0,
});

export function fromBill(row: PurchaseItem): PurchaseLine {
  const line = fromDocument({ ...row, GoodsId: row.GID, ProductId: row.PID, Quantity: row.Qty });
  const each = (all?: number) => num(all) / line.count / unitOf(line).Translated;
  return { ...line, barCode: row.BarCode ?? '', weight: each(row.Weight), volume: each(row.Volume) };
}

/** Of one line, as its row and the totals count it. */
export const moneyOf = ({ count, auxPrice }: PurchaseLine): number => toFloat(count * auxPrice, 2);
export const weightOf = (line: PurchaseLine): number => toFloat(line.count * unitOf(line).Translated * line.weight, 2);
export const volumeOf = (line: PurchaseLine): number => toFloat(line.count * unitOf(line).Translated * line.volume, 2);

export function totalsOf(lines: readonly PurchaseLine[], { discount, tax, cutOff }: Terms) {
  const sum = (of: (line: PurchaseLine) => number) => addUp(lines, of, 2);
  const goods = sum(moneyOf);
  const discounted = toFloat(goods * (1 - discount), 2);
  const taxed = toFloat((goods * tax) / 100, 2);
  return {
    weight: sum(weightOf),
    volume: sum(volumeOf),
    product_amount: goods,
    discount_amount: discounted,
    tax_amount: taxed,
    payable_price: toFloat(goods - discounted + taxed - cutOff, 2),
  };
}

export const billsXml = (
  lines: readonly PurchaseLine[],
  { discount, tax }: Terms,
  depot: DepotRow,
  priceDigits: number,
): string =>
  toXml({
    row: lines.map((line) => {
      const { auxPrice: price, count } = line;
      const unit = unitOf(line);
      return {
        Id: '',
        SINID: depot.Id,
        PID: line.productId,
        GID: line.id,
        SINName: cdata(depot.Name),
        ProductCode: line.code,
        ProductName: cdata(line.name),
        SpecValue: cdata(line.spec),
        BarCode: line.barCode,
        Unit: unit.Name,
        Qty: count,
        DefaultUnit: unit.Name,
        Radix: unit.Translated,
        Weight: weightOf(line),
        Volume: volumeOf(line),
        Price: price,
        TotalMoney: moneyOf(line),
        Discount: discount,
        DiscountedPrice: toFloat(price * (1 - discount), priceDigits || 2),
        DiscountedMoney: toFloat(count * price * discount, 2),
        Tax: tax,
        TaxedPrice: toFloat((price * tax) / 100, 2),
        TaxedMoney: toFloat((count * price * tax) / 100, 2),
        TaxMoney: '0.00',
        RootMainID: '',
        RootID: '',
        RootBillType: '',
      };
    }),
  });
