import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` after an order, so that the customer's page is true again. */
    SupplierRetailMain: { buyerId: number; buyerName: string; refresh?: (changed: boolean) => void };
    SupplierRetailProductList: { buyerId: number };
    SupplierRetailPackedList: { buyerId: number };
    SupplierRetailOrderList: { buyerId: number };
    SupplierRetailScanner: { buyerId: number };
    SupplierRetailSetting: { callback: (isShowImage: boolean) => void };
  }
}

export const routes = {
  SupplierRetailMain: { load: () => import('./SupplierRetailMain') },
  SupplierRetailProductList: { load: () => import('./SupplierRetailProductList') },
  SupplierRetailPackedList: { load: () => import('./SupplierRetailPackedList') },
  SupplierRetailOrderList: { load: () => import('./SupplierRetailOrderList') },
  SupplierRetailScanner: { load: () => import('./SupplierRetailScanner') },
  SupplierRetailSetting: { load: () => import('./SupplierRetailSetting') },
} satisfies PageEntries;
