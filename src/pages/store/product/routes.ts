import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    ProductDetail: {
      productId?: number | string;
      goodsId?: number | string;
      sellerId?: number | string;
      discountType?: number | string;
      discountId?: number | string;
      ruleId?: number;
      showBack?: boolean;
    };
  }
}

export const routes = {
  ProductDetail: { load: () => import('./ProductDetail'), visit: ['ProductDetail', '商品详情'] },
} satisfies PageEntries;
