import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierRecycleList: undefined;
    SupplierRecycleDetail: { oddNumber: string; refresh: (reload: boolean) => void };
    SupplierRecycleApply: { oddNumber?: string; refresh: (reload: boolean) => void };
  }
}

export const routes = {
  SupplierRecycleList: { load: comingSoon },
  SupplierRecycleDetail: { load: comingSoon },
  SupplierRecycleApply: { load: comingSoon },
} satisfies PageEntries;
