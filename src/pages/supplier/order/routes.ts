import type { PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierOrderDetail: { oddNumber: string; refresh?: (changed: boolean) => void };
  }
}

export const routes = {
  SupplierOrderDetail: { load: () => import('./SupplierOrderDetail') },
} satisfies PageEntries;
