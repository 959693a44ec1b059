import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierRecycleList: undefined;
    SupplierRecycleDetail: { oddNumber: string; refresh: (reload: boolean) => void };
    SupplierRecycleApply: { oddNumber?: string; refresh: (reload: boolean) => void };
  }
}

export const routes = {
  SupplierRecycleList: { load: () => import('./SupplierRecycleList') },
  SupplierRecycleDetail: { load: () => import('./SupplierRecycleDetail') },
  SupplierRecycleApply: { load: () => import('./SupplierRecycleApply') },
} satisfies PageEntries;
