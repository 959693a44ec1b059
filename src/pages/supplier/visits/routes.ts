import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `dateTime` is a month, "yyyy-MM", or a day of it; without, the running month shows. */
    SupplierVisitMain: { clerkId?: number; clerkName?: string; dateTime?: string };
    /** `dateTime` is a month, "yyyy-MM". Call `refresh` after a new visit. */
    SupplierVisitList: {
      storeId?: number;
      storeName?: string;
      dateTime?: string;
      refresh?: (changed: boolean) => void;
    };
    SupplierVisitAdd: { storeId?: number; storeName?: string; refresh: (changed: boolean) => void };
    /** No page opens it. */
    SupplierVisitDetail: { signId: number };
    SupplierVisitRoute: undefined;
  }
}

export const routes = {
  SupplierVisitMain: { load: () => import('./SupplierVisitMain') },
  SupplierVisitList: { load: () => import('./SupplierVisitList') },
  SupplierVisitAdd: { load: () => import('./SupplierVisitAdd') },
  SupplierVisitDetail: { load: () => import('./SupplierVisitDetail') },
  SupplierVisitRoute: { load: () => import('./SupplierVisitRoute') },
} satisfies PageEntries;
