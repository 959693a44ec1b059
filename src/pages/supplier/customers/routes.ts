import type { CustomerList } from '@/components/customers/customerList';
import type { PageEntries } from '@/frame/entries';
import type { CustomerRow } from '@/models/customers/customer';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierStoreList: {
      pageType: (typeof CustomerList)[keyof typeof CustomerList];
      callback?: (customer: CustomerRow) => void;
      currentType?: 'todayorder' | 'month';
      followUp?: 'over' | 'never';
    };
    /** passed 0 audits; 1 or none edits. Without storeId it adds. */
    SupplierStoreAdd: { storeId?: number; passed?: number; refresh: (changed: boolean) => void };
    SupplierStoreSummary: { storeId: number; refresh: (changed: boolean) => void };
    SupplierStoreMap: undefined;
    SupplierStoreInvitation: undefined;
    /** Call `refresh` when something was written, so that the opener is true again. */
    SupplierStoreDetail: { storeId: number; refresh?: (changed: boolean) => void };
    StoreContactAdd: { storeId: number; contactId?: number; refresh: (changed: boolean) => void };
    WXUserList: { storeId: number; callback: (userId: number) => void };
  }
}

export const routes = {
  SupplierStoreList: { load: () => import('./SupplierStoreList') },
  SupplierStoreAdd: { load: () => import('./SupplierStoreAdd') },
  SupplierStoreSummary: { load: () => import('./SupplierStoreSummary') },
  SupplierStoreMap: { load: () => import('./SupplierStoreMap') },
  SupplierStoreInvitation: { load: () => import('./SupplierStoreInvitation') },
  SupplierStoreDetail: { load: () => import('./SupplierStoreDetail') },
  StoreContactAdd: { load: () => import('./StoreContactAdd') },
  WXUserList: { load: () => import('./WXUserList') },
} satisfies PageEntries;
