import { comingSoon, type PageEntries } from '../../entries';

export interface SupplierOrderChooseLine {
  id: number;
  productId: number;
  pic: { uri: string };
  name: string;
  spec: string;
  auxPrice: number;
  auxSalesIntegral: number;
  diGrade: number;
  weight: number;
  quantity: number;
  buyUpperLimit: number;
  retreateQuantity: number;
  unit: string;
  baseUnit: string;
  auxUnit: string;
  auxRate: number;
  orderId: number;
  orderItemId: number;
  oddNumber: string;
  isChecked: boolean;
  auxiliaryunits?: { Name: string; Translated: number }[];
  unitindex?: number;
  translated?: number;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` when something was written, so that the opener is true again. */
    SupplierRetreatList: { storeId?: number; storeName?: string; refresh?: (changed: boolean) => void };
    /** refresh is called on every leaving, changed or not. */
    SupplierRetreatDetail: { oddNumber: string; refresh?: (changed: boolean) => void };
    SupplierRetreatApply: { storeId?: number; storeName?: string; refresh?: (changed: boolean) => void };
    SupplierOrderChoose: {
      storeId: number;
      selectGoods: SupplierOrderChooseLine[];
      onCallBack: (goodsIds: number[], lines: SupplierOrderChooseLine[]) => void;
    };
  }
}

export const routes = {
  SupplierRetreatList: { load: comingSoon },
  SupplierRetreatDetail: { load: comingSoon },
  SupplierRetreatApply: { load: comingSoon },
  SupplierOrderChoose: { load: comingSoon },
} satisfies PageEntries;
