import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` after an order, so that the customer's page is true again. */
    SupplierRetailMain: { buyerId: number; buyerName: string; refresh?: (changed: boolean) => void };
    SupplierRetailProductList: { buyerId: number; refresh: () => void };
    SupplierRetailPackedList: { buyerId: number; refresh: () => void };
    SupplierRetailOrderList: { buyerId: number; refresh: () => void };
    SupplierRetailScanner: { buyerId: number; refresh: () => void };
    SupplierRetailSetting: { callback: (isShowImage: boolean) => void };
  }
}

export const routes = {
  SupplierRetailMain: { load: comingSoon },
  SupplierRetailProductList: { load: comingSoon },
  SupplierRetailPackedList: { load: comingSoon },
  SupplierRetailOrderList: { load: comingSoon },
  SupplierRetailScanner: { load: comingSoon },
  SupplierRetailSetting: { load: comingSoon },
} satisfies PageEntries;
