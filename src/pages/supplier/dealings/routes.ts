import type { PageEntries } from '@/frame/entries';
import type { DaySpan } from '@/kit/fields/DayRows';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** With days, what is open of these alone. */
    SupplierDealingPay: {
      storeId: number;
      storeName?: string;
      status?: number;
      refresh?: (changed: boolean) => void;
    } & Partial<DaySpan>;
    SupplierDealingMain: undefined;
    /** With the days that the amounts beneath are of. */
    SupplierDealingInfo: { buyerId: number; buyerName: string } & Partial<DaySpan>;
    SupplierDealingErp: undefined;
  }
}

export const routes = {
  SupplierDealingPay: { load: () => import('./SupplierDealingPay') },
  SupplierDealingMain: { load: () => import('./SupplierDealingMain') },
  SupplierDealingInfo: { load: () => import('./SupplierDealingInfo') },
  SupplierDealingErp: { load: () => import('./SupplierDealingErp') },
} satisfies PageEntries;
