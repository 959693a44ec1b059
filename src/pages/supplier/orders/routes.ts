import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `dateTime` is a month, "yyyy-MM". Call `refresh` when an order was changed. */
    SupplierOrderList: {
      orderStatus?: number;
      storeId?: number;
      dateTime?: string;
      isToday?: boolean;
      refresh?: (changed: boolean) => void;
    };
    SupplierOrderDetail: { oddNumber: string; refresh?: (changed: boolean) => void };
  }
}

export const routes = {
  SupplierOrderList: { load: () => import('./SupplierOrderList') },
  SupplierOrderDetail: { load: () => import('./SupplierOrderDetail') },
} satisfies PageEntries;
