import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierSendList: { storeId: number; storeName?: string; refresh?: (changed: boolean) => void };
    SupplierSendSure: {
      oddNumber: string;
      storeId: number;
      storeName?: string;
      dispatchId: number;
      refresh: (changed: boolean) => void;
    };
    SupplierReceivableList: {
      storeId: number;
      storeName?: string;
      status?: number;
      endTime?: string;
      refresh?: (changed: boolean) => void;
    };
  }
}

export const routes = {
  SupplierSendList: { load: () => import('./SupplierSendList') },
  SupplierSendSure: { load: () => import('./SupplierSendSure') },
  SupplierReceivableList: { load: () => import('./SupplierReceivableList') },
} satisfies PageEntries;
