import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** With `assignId` one assignment of the order is shipped. */
    SupplierOrderSendGoods: { oddNumber: string; assignId?: number; refresh: (changed: boolean) => void };
    SupplierOrderModify: {
      oddNumber: string;
      supplierId: number;
      storeId: number;
      refresh: (changed: boolean) => void;
    };
  }
}

export const routes = {
  SupplierOrderSendGoods: { load: () => import('./SupplierOrderSendGoods') },
  SupplierOrderModify: { load: () => import('./SupplierOrderModify') },
} satisfies PageEntries;
