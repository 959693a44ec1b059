import type { PageEntries } from '@/frame/entries';
import type { ItemModel } from '@/models/goods/itemModel';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierGiftList: undefined;
    SupplierGiftAdd: { refresh: (changed: boolean) => void };
    SupplierGiftModify: { giftId: number; refresh: (changed: boolean) => void };
    /** `giftIds` are the rows' `id`, not their `goodsId`. */
    SupplierGiftChoose: {
      productId: number;
      giftIds: number[];
      maxCount?: number;
      onCallBack: (giftIds: number[], rows: { id: number }[]) => void;
    };
    SupplierGiftTypeList: undefined;
    SupplierGiftProductChoose: {
      goodsIds: number[];
      maxCount?: number;
      onCallBack: (goodsIds: number[], rows: ItemModel[]) => void;
    };
    SupplierProductGiftList: { productId: number };
  }
}

export const routes = {
  SupplierGiftList: { load: () => import('./SupplierGiftList') },
  SupplierGiftAdd: { load: () => import('./SupplierGiftAdd') },
  SupplierGiftModify: { load: () => import('./SupplierGiftModify') },
  SupplierGiftChoose: { load: () => import('./SupplierGiftChoose') },
  SupplierGiftTypeList: { load: () => import('./SupplierGiftTypeList') },
  SupplierGiftProductChoose: { load: () => import('./SupplierGiftProductChoose') },
  SupplierProductGiftList: { load: () => import('./SupplierProductGiftList') },
} satisfies PageEntries;
