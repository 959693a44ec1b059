import type { PageEntries } from '@/frame/entries';
import type { Vendor } from '@/services/site/supplier';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierPurchaseList: undefined;
    SupplierPurchaseDetail: { inventoryId: number; refresh: (reload: boolean) => void };
    SupplierPurchaseApply: { inventoryId?: number; refresh: (reload: boolean) => void };
    SupplierManagerList: { callback: (vendor: Vendor) => void };
  }
}

export const routes = {
  SupplierPurchaseList: { load: () => import('./SupplierPurchaseList') },
  SupplierPurchaseDetail: { load: () => import('./SupplierPurchaseDetail') },
  SupplierPurchaseApply: { load: () => import('./SupplierPurchaseApply') },
  SupplierManagerList: { load: () => import('./SupplierManagerList') },
} satisfies PageEntries;
