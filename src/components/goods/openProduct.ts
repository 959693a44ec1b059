import { NavigateHelper } from '@/core/navigation/navigate';
import type { ItemModel } from '@/models/goods/itemModel';

/**
 * Opens a product of a list, to be bought. Its page asks by itself for activities that the list does not know yet.
 * `ruleId`: the promotion that the list is of.
 */
export function openProduct(item: ItemModel, ruleId = 0): void {
  const { sellerId, productId, isMarket, discountType, discountId } = item;
  const activity = isMarket && { discountType, discountId };
  NavigateHelper.navigate('ProductDetail', { sellerId, productId, ruleId, ...activity });
}
