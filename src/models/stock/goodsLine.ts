import type { LineText } from '@/core/flow/joinLines';
import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { cdata, toXml } from '@/core/utils/xml';
import type { ItemModel } from '@/models/goods/itemModel';
import { type AuxiliaryUnit, parsePriceRulesByQuantity, toMoney } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { type LineUnit, unitsFor, unitsWith } from './documentGoods';

/** A goods of a document with its price: chosen freely, or from an order, whose price then holds. */
export interface GoodsLine {
  id: number;
  productId: number;
  pic?: ImageSource;
  name: string;
  spec: string;
  code: string;
  /** Of the unit in use; on a line from an order, of a base unit. */
  auxPrice: number;
  /** Staff have typed the price. */
  isTyped?: boolean;
  auxSalesIntegral: number;
  /** Points that may be deducted: shown on a line from an order only. */
  diGrade: number;
  /** Of a base unit. */
  weight: number;
  /** As ordered, in base units. */
  quantity: number;
  /** Of a line from an order: the most that can move, in base units. */
  buyUpperLimit: number;
  /** What moves, in the unit in use. */
  count: number;
  baseUnit: string;
  auxiliaryunits: LineUnit[];
  unitindex: number;
  /** Its order has set the price. */
  isOrdered?: boolean;
  orderId: number;
  orderItemId: number;
  oddNumber: string;
  /** Its prices by quantity and unit. */
  rules?: Parameters<typeof parsePriceRulesByQuantity>[0];
}

/** `DefaultUnit`, else `Unit`: the one in which it is counted; it holds `Radix` base units. */
export interface DocumentGoods {
  GoodsId: number;
  ProductId?: number;
  DefaultPic?: string;
  ProductName?: string;
  GoodsName?: string;
  SpecValue?: string;
  GoodsCode?: string;
  /** Before its discounts. */
  Price?: number;
  QuotaDiscount?: number;
  QuotaAdjust?: number;
  Weight?: number;
  Quantity?: number;
  DefaultUnit?: string;
  Unit?: string;
  Radix?: number;
  AuxiliaryUnits?: readonly AuxiliaryUnit[];
  OrderId?: number;
  OrderItemId?: number;
}

export const unitOf = (line: GoodsLine): LineUnit =>
  line.auxiliaryunits[line.unitindex] ?? { Name: line.baseUnit, Translated: 1 };

/** What one of the unit in use costs. */
export const priceOf = (line: GoodsLine): number =>
  line.isOrdered ? toFloat(line.auxPrice * unitOf(line).Translated, 6) : line.auxPrice;

/** What is written of it. Not every server keeps more than four decimals of a price. */
export const lineText: LineText<GoodsLine> = (line) => [
  line.id,
  line.count,
  unitOf(line).Name,
  toFloat(priceOf(line), 4),
];

/** Its own price for the quantity in the unit in use, where it has one. */
function priced(line: GoodsLine): GoodsLine {
  if (!line.rules) return line;
  const { success, price, integral } = parsePriceRulesByQuantity(
    { ...line.rules, translated: unitOf(line).Translated },
    line.count,
  );
  return success ? { ...line, auxPrice: price, isTyped: false, auxSalesIntegral: integral } : line;
}

/** Another quantity or unit may have another price. One that was typed stays until the unit changes. */
export const repriced = (line: GoodsLine, was: GoodsLine): GoodsLine =>
  line.isTyped && line.unitindex === was.unitindex ? line : priced(line);

/** In another unit, at as much for the same goods, unless the price was typed: it may be meant for the new unit. */
export function inUnit(line: GoodsLine, name: string): GoodsLine {
  const next = { ...line, unitindex: line.auxiliaryunits.findIndex(({ Name }) => Name === name) };
  if (line.isOrdered || line.isTyped) return next;
  const share = unitOf(next).Translated / unitOf(line).Translated;
  // With all its decimals a can's price gives that of the box again.
  return { ...next, auxPrice: toFloat(line.auxPrice * share, share < 1 ? 6 : 4) };
}

/** Goods from the catalogue: one of the unit in which they are sold. */
export function fromCatalogue(goods: ItemModel): GoodsLine {
  const hasRules = Object.keys(goods.translatedPrices ?? {}).length > 0;
  return priced({
    id: goods.goodsId,
    productId: goods.productId || 0,
    pic: getImageUrl(goods.defaultPic),
    name: goods.productName,
    spec: specText(goods.specValue),
    code: goods.goodsCode || '',
    auxPrice: goods.auxPrice,
    auxSalesIntegral: goods.auxSalesIntegral,
    diGrade: goods.auxDeductionIntegral,
    weight: goods.weight || 0,
    quantity: 0,
    buyUpperLimit: 0,
    count: 1,
    baseUnit: goods.unit,
    ...unitsFor(goods),
    orderId: 0,
    orderItemId: 0,
    oddNumber: '',
    rules: hasRules ? goods : undefined,
  });
}

/** A goods as a document keeps it: in its unit, at the price that was written down. */
export function fromDocument(row: DocumentGoods): GoodsLine {
  const own = { Name: row.DefaultUnit || row.Unit || '', Translated: num(row.Radix) || 1 };
  const units = unitsWith(own, row.AuxiliaryUnits);
  return {
    id: row.GoodsId,
    productId: row.ProductId ?? 0,
    pic: getImageUrl(row.DefaultPic),
    name: row.ProductName || row.GoodsName || '',
    spec: specText(row.SpecValue),
    code: row.GoodsCode ?? '',
    auxPrice: toFloat(num(row.Price) - num(row.QuotaDiscount) - num(row.QuotaAdjust), 6),
    auxSalesIntegral: 0,
    diGrade: 0,
    quantity: 0,
    buyUpperLimit: 0,
    oddNumber: '',
    weight: num(row.Weight),
    count: num(row.Quantity) || 1,
    baseUnit: units.auxiliaryunits.find(({ Translated }) => Translated === 1)?.Name ?? '',
    ...units,
    orderId: num(row.OrderId),
    orderItemId: num(row.OrderItemId),
  };
}

/** A line of a customer's order: all that can still go back, counted in base units. */
export function fromOrder(row: Record<string, unknown>): GoodsLine {
  const unit = { Name: text(row.Unit), Translated: 1 };
  const rate = num(row.AuxRate) || 1;
  const left = num(row.RetreateQuantity);
  return {
    id: num(row.GoodsId),
    productId: num(row.ProductId),
    pic: getImageUrl(text(row.DefaultPic)),
    name: text(row.Name),
    spec: specText(text(row.SpecValue)),
    code: text(row.GoodsCode),
    auxPrice: toFloat(num(row.Price) - num(row.QuotaDiscount) - num(row.QuotaAdjust), 6),
    auxSalesIntegral: num(row.SalesIntegral),
    diGrade: num(row.DeductionIntegral),
    weight: num(row.Weight),
    quantity: num(row.Quantity),
    buyUpperLimit: left,
    count: left,
    baseUnit: unit.Name,
    auxiliaryunits: rate === 1 ? [unit] : [unit, { Name: text(row.AuxUnit), Translated: rate }],
    unitindex: 0,
    isOrdered: true,
    orderId: num(row.OrderId),
    orderItemId: num(row.Id),
    oddNumber: text(row.OddNumber),
  };
}

export function totalsOf(lines: readonly GoodsLine[], { priceDigits = 2, quantityDigits = 0 } = {}) {
  const counted = lines.filter((line) => line.count > 0);
  const sum = (of: (line: GoodsLine) => number) => counted.reduce((all, line) => all + of(line), 0);
  return {
    category_num: counted.length,
    quantity: toFloat(
      sum((line) => line.count),
      quantityDigits,
    ),
    payable_price: toFloat(sum((line) => toMoney(line.count * priceOf(line), priceDigits))),
  };
}

/** What stands on an order goes back in its base units, whichever it was counted in: not every server reads `Radix`. */
const inOrderUnits = (line: GoodsLine): GoodsLine =>
  line.isOrdered ? { ...line, count: toFloat(line.count * unitOf(line).Translated, 6), unitindex: 0 } : line;

/** The goods of a document that staff enter. */
export function goodsXml(lines: readonly GoodsLine[], name: 'item' | 'RetreatItem' = 'item', DepotId = 0): string {
  const rows = lines
    .filter((line) => line.count > 0)
    .map(inOrderUnits)
    .map((line) => ({
      OrderId: line.orderId,
      OrderItemId: line.orderItemId,
      GoodsId: line.id,
      ProductId: line.productId,
      GoodsName: cdata(line.name),
      ...(name === 'RetreatItem' && { ProductCode: cdata(line.code) }),
      SpecValue: cdata(line.spec),
      DepotId,
      Weight: line.weight,
      Quantity: line.count,
      Price: priceOf(line),
      DefaultUnit: unitOf(line).Name,
      Radix: unitOf(line).Translated,
    }));
  return toXml({ [name]: rows });
}
