import { NavigateHelper } from '@/core/navigation/navigate';
import type { ItemModel } from '@/models/goods/itemModel';

/** Opens a product of a list, to be bought. Its page asks by itself for activities that the list does not know yet. */
export function openProduct({ sellerId, productId, isMarket, discountType, discountId }: ItemModel): void {
  NavigateHelper.navigate('ProductDetail', { sellerId, productId, ...(isMarket && { discountType, discountId }) });
}
