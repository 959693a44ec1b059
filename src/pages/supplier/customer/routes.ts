import type { PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` when something was written, so that the opener is true again. */
    SupplierStoreDetail: { storeId: number; refresh?: (changed: boolean) => void };
    StoreContactAdd: { storeId: number; contactId?: number; refresh: (changed: boolean) => void };
    WXUserList: { storeId: number; callback: (userId: number) => void };
  }
}

export const routes = {
  SupplierStoreDetail: { load: () => import('./SupplierStoreDetail') },
  StoreContactAdd: { load: () => import('./StoreContactAdd') },
  WXUserList: { load: () => import('./WXUserList') },
} satisfies PageEntries;
