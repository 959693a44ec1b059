import type { PageEntries } from '@/frame/entries';
import type { ItemModel } from '@/models/goods/itemModel';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierProductList: undefined;
    SupplierProductChoose: {
      productIds: number[];
      maxCount: number;
      onCallBack: (
        ids: number[],
        items: { productId: number; productName: string; defaultPic: string; salesPrice: number }[],
      ) => void;
    };
    SupplierGoodsChoose: {
      isShowArea?: boolean;
      isShowScan: boolean;
      isShowStock: boolean;
      isShowGift?: boolean;
      storeId?: number;
      goodsIds?: number[];
      giftIds?: number[];
      maxCount?: number;
      onCallBack: (ids: number[], items: ItemModel[]) => void;
    };
    SupplierProductDetail: { productId: number; refresh?: (changed: boolean) => void };
    /** `productId` 0 makes a new product. */
    SupplierProductAdd: { productId: number; refresh: (changed: boolean) => void };
  }
}

export const routes = {
  SupplierProductList: { load: () => import('./SupplierProductList') },
  SupplierProductChoose: { load: () => import('./SupplierProductChoose') },
  SupplierGoodsChoose: { load: () => import('./SupplierGoodsChoose') },
  SupplierProductDetail: { load: () => import('./SupplierProductDetail') },
  SupplierProductAdd: { load: () => import('./SupplierProductAdd') },
} satisfies PageEntries;
