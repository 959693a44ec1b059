import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierDealingPay: { storeId: number; status?: number; refresh?: (changed: boolean) => void };
    SupplierDealingMain: undefined;
    SupplierDealingInfo: { buyerId: number; buyerName: string };
    SupplierDealingErp: undefined;
  }
}

export const routes = {
  SupplierDealingPay: { load: () => import('./SupplierDealingPay') },
  SupplierDealingMain: { load: () => import('./SupplierDealingMain') },
  SupplierDealingInfo: { load: () => import('./SupplierDealingInfo') },
  SupplierDealingErp: { load: () => import('./SupplierDealingErp') },
} satisfies PageEntries;
