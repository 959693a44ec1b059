import { thumbImage } from '@/core/utils/images';
import { addUp, toFloat } from '@/core/utils/numbers';
import type { ItemModel } from '@/models/goods/itemModel';
import { toMoney } from '@/models/goods/prices';
import { unitsFor } from '@/models/stock/documentGoods';
import type { SupplierOrderProductLine } from './routes';

/** Chosen goods as a new line of an order. */
export function toLine(goods: ItemModel): SupplierOrderProductLine {
  const { goodsId, productId, productName, specValue, goodsCode, barCode, defaultPic, auxPrice, unit } = goods;
  const auxRate = goods.auxRate || 1;
  const auxQty = Math.max(0, Math.min(1, goods.stock));
  return {
    goodsId,
    productId,
    productName,
    specValue,
    goodsCode,
    barCode,
    defaultPic,
    auxPrice,
    unit,
    auxRate,
    auxQty,
    orderItemId: 0,
    sellerId: goods.sellerId || 0,
    salePrice: auxPrice,
    defaultUnit: unit,
    status: 1,
    isGift: 0,
    imageSource: thumbImage(defaultPic),
    // These orders are paid in money: what costs points alone is sold at its list price.
    auxSalesIntegral: goods.saleMode === 1 ? 0 : goods.auxSalesIntegral,
    stock: goods.stock,
    quantity: toFloat(auxQty * auxRate, 6),
    auxUnit: goods.auxUnit || unit,
    auxiliaryUnits: unitsFor(goods).auxiliaryunits.map(({ Name, Translated }) => ({
      name: Name,
      translated: Translated,
    })),
    weight: goods.weight || 0,
    volume: goods.volume || 0,
  };
}

export interface GiftType {
  Id: number;
  Name: string;
}

export const NO_GIFT: GiftType = { Id: 0, Name: '无' };

const giftOf = ({ giftType = 0, giftTypeText = '' }: SupplierOrderProductLine) => giftType > 0 || giftTypeText !== '';

export const giftAt = (types: readonly GiftType[], line: SupplierOrderProductLine): number =>
  types.findIndex(({ Id, Name }) =>
    line.giftType ? Id === line.giftType : line.giftTypeText ? Name === line.giftTypeText : Id === 0,
  );

/** Makes a gift of a line, or sells it again at its former price. */
export function asGift(line: SupplierOrderProductLine, { Id, Name }: GiftType): SupplierOrderProductLine {
  // Chosen again it is what it was, with its remark.
  if (giftOf(line) && (line.giftType ? Id === line.giftType : Name === line.giftTypeText)) return line;
  // A saved order calls it a gift because of its kind; one without a kind stays a gift.
  const { isGiftByKind = giftOf(line) && !line.giftType } = line;
  if (Id > 0) {
    const salePrice = giftOf(line) ? line.salePrice : line.auxPrice;
    return { ...line, isGiftByKind, giftType: Id, giftTypeText: Name, buyRemark: Name, salePrice, auxPrice: 0 };
  }
  if (!giftOf(line)) return line;
  const isGift = isGiftByKind ? 0 : line.isGift;
  return { ...line, isGift, giftType: 0, giftTypeText: '', buyRemark: '', auxPrice: line.salePrice || 0 };
}

export interface SalesSums {
  kinds: number;
  quantity: number;
  goods: number;
  taxes: number;
  payables: number;
}

/** What an order comes to; each line is rounded to the digits of the site's prices, but keeps its cents. */
export function sumsOf(
  lines: readonly SupplierOrderProductLine[],
  { taxRate, discount, priceDigits }: { taxRate: number; discount: number; priceDigits: number },
): SalesSums {
  const live = lines.filter(({ status }) => status !== -1);
  const sum = (of: (line: SupplierOrderProductLine) => number) => addUp(live, of);
  const goods = sum((line) => toMoney(line.auxQty * Number(line.auxPrice), priceDigits));
  const taxes = toFloat((goods * taxRate) / 100, 6);
  return {
    kinds: new Set(live.map(({ goodsId }) => goodsId)).size,
    quantity: sum(({ auxQty }) => auxQty),
    goods,
    taxes,
    payables: toFloat(goods + taxes - discount),
  };
}
