import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierHome: undefined;
    SupplierMain: undefined;
  }
}

export const routes = {
  SupplierHome: { load: () => import('./SupplierHome'), keepsSwipe: false },
  SupplierMain: { load: () => import('./SupplierMain'), visit: ['SupplierAdmin', '管理中心'], keepsSwipe: false },
} satisfies PageEntries;
