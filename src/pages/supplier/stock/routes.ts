import { comingSoon, type PageEntries } from '../../entries';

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
  SupplierStorageList: { load: comingSoon },
  SupplierStorageDetail: { load: comingSoon },
  SupplierAddStorage: { load: comingSoon },
  SupplierOutboundList: { load: comingSoon },
  SupplierOutboundDetail: { load: comingSoon },
  SupplierAddOutbound: { load: comingSoon },
} satisfies PageEntries;
