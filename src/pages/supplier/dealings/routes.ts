import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierDealingPay: { storeId: number; status?: number; refresh?: (changed: boolean) => void };
    SupplierDealingMain: undefined;
    SupplierDealingInfo: { buyerId: number; buyerName: string };
    SupplierDealingErp: undefined;
  }
}

export const routes = {
  SupplierDealingPay: { load: comingSoon },
  SupplierDealingMain: { load: comingSoon },
  SupplierDealingInfo: { load: comingSoon },
  SupplierDealingErp: { load: comingSoon },
} satisfies PageEntries;
