import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierStorageList: undefined;
    SupplierStorageDetail: { inventoryId: number; refresh: (reload: boolean) => void };
    SupplierAddStorage: { inventoryId?: number; refresh: (reload: boolean) => void };
    SupplierOutboundList: undefined;
    SupplierOutboundDetail: { inventoryId: number; refresh: (reload: boolean) => void };
    SupplierAddOutbound: { inventoryId?: number; refresh: (reload: boolean) => void };
  }
}

export const routes = {
  SupplierStorageList: { load: () => import('./SupplierStorageList') },
  SupplierStorageDetail: { load: () => import('./SupplierStorageDetail') },
  SupplierAddStorage: { load: () => import('./SupplierAddStorage') },
  SupplierOutboundList: { load: () => import('./SupplierOutboundList') },
  SupplierOutboundDetail: { load: () => import('./SupplierOutboundDetail') },
  SupplierAddOutbound: { load: () => import('./SupplierAddOutbound') },
} satisfies PageEntries;
