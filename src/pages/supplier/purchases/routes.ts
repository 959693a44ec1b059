import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierPurchaseList: undefined;
    SupplierPurchaseDetail: { inventoryId: number; refresh: (reload: boolean) => void };
    SupplierPurchaseApply: { inventoryId?: number; refresh: (reload: boolean) => void };
    SupplierManagerList: { callback: (vendor: { SupplierId: number; Name: string }) => void };
  }
}

export const routes = {
  SupplierPurchaseList: { load: comingSoon },
  SupplierPurchaseDetail: { load: comingSoon },
  SupplierPurchaseApply: { load: comingSoon },
  SupplierManagerList: { load: comingSoon },
} satisfies PageEntries;
