import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PostProduct } from '@/models/feed/posts';

/** Opens a product that a post shows: staff see it as their own, others to buy it. */
export function openGoods({ productId, sellerId }: PostProduct): void {
  if (user.isStaff()) NavigateHelper.navigate('SupplierProductDetail', { productId });
  else NavigateHelper.navigate('ProductDetail', { productId, sellerId });
}
