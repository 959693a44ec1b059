import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierHome: undefined;
    SupplierMain: undefined;
  }
}

export const routes = {
  SupplierHome: { load: comingSoon, keepsSwipe: false },
  SupplierMain: { load: comingSoon, visit: ['SupplierAdmin', '管理中心'], keepsSwipe: false },
} satisfies PageEntries;
