import { type GoodsQuantity, ProductStorage } from '@/core/storage/productStorage';
import { toFloat } from '@/core/utils/numbers';
import { CartDiscount } from '@/models/cart/records';
import type { ItemModel } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import { takeUnit } from '@/models/goods/specs';
import { isUnpriced } from './specialPrices';

/** Goods at a special price have a line of their own in the cart. */
export const lineType = ({ discountType }: ItemModel) =>
  discountType === ItemDiscount.SpecialPrice ? CartDiscount.SpecialPrice : CartDiscount.None;
/** What the cart holds of an item at its price; all of it as long as that is not known. */
export const heldLine = (item: ItemModel): GoodsQuantity =>
  isUnpriced(item) ? ProductStorage.getGoods(item.gKey) : ProductStorage.getLine(item.gKey, lineType(item));

export const idsOf = ({ fkFlag: seller, fkId: sellerId, productId, goodsId }: ItemModel) => ({
  seller,
  sellerId,
  productId,
  goodsId,
});

/** The cart holds as much of these items now as they show. */
export const keep = (...items: ItemModel[]) =>
  ProductStorage.change(
    ...items.map((item) => ({
      ...idsOf(item),
      ...lineOf(item),
      price: item.salesPrice,
      discountType: isUnpriced(item) ? undefined : lineType(item),
    })),
  );

/** How much of an item is shown, and in which unit. */
export const lineOf = ({ cartCount, auxUnit, translated }: ItemModel) => ({
  quantity: cartCount,
  unit: auxUnit,
  translated,
});
export type Line = ReturnType<typeof lineOf>;

/** Takes over how much the cart holds of a goods, and in which unit; nothing when that isn't known. */
export function takeHeld(item: ItemModel): boolean {
  const { quantity, translated = 1 } = heldLine(item);
  if (quantity === undefined) return false;
  const units = item.auxiliaryUnits;
  const unit = units.find(({ Translated }) => Translated === translated);
  item.cartCount = quantity;
  if (quantity && units.length && !unit) {
    // The goods has not been sold by that box since it was put in: its pieces are counted.
    item.cartCount = toFloat(quantity * translated, 6);
    takeUnit(item, item.unit, 1);
  } else if (quantity && unit && translated !== item.translated) takeUnit(item, unit.Name ?? '', translated);
  return true;
}
