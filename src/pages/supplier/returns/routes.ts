import type { PageEntries } from '@/frame/entries';
import type { GoodsLine } from '@/models/stock/goodsLine';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` when something was written, so that the opener is true again. */
    SupplierRetreatList: { storeId?: number; storeName?: string; refresh?: (changed: boolean) => void };
    SupplierRetreatDetail: { oddNumber: string; refresh?: (changed: boolean) => void };
    SupplierRetreatApply: { storeId?: number; storeName?: string; refresh?: (changed: boolean) => void };
    SupplierOrderChoose: {
      storeId: number;
      selectGoods: GoodsLine[];
      onCallBack: (goodsIds: number[], lines: GoodsLine[]) => void;
    };
  }
}

export const routes = {
  SupplierRetreatList: { load: () => import('./SupplierRetreatList') },
  SupplierRetreatDetail: { load: () => import('./SupplierRetreatDetail') },
  SupplierRetreatApply: { load: () => import('./SupplierRetreatApply') },
  SupplierOrderChoose: { load: () => import('./SupplierOrderChoose') },
} satisfies PageEntries;
