import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierStockScan: undefined;
    /** Any search text; empty lists all goods. */
    SupplierStockList: { barCode: string };
    SupplierStockSetting: { callback: (isZeroDepot: boolean) => void };
  }
}

export const routes = {
  SupplierStockScan: { load: () => import('./SupplierStockScan') },
  SupplierStockList: { load: () => import('./SupplierStockList') },
  SupplierStockSetting: { load: () => import('./SupplierStockSetting') },
} satisfies PageEntries;
