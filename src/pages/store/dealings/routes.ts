import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` when something was written, so that the opener is true again. */
    StoreDealingMain: { storeId: number; storeName?: string; refresh?: (changed: boolean) => void };
    /** `storeName`: for staff, whose bills these are. `branchId`: whose show at first, by default those of all branches. */
    StoreDealingErp: { storeId?: number; storeName?: string; branchId?: number };
  }
}

export const routes = {
  StoreDealingMain: { load: () => import('./StoreDealingMain'), visit: ['Dealing', '往来对账'] },
  StoreDealingErp: { load: () => import('./StoreDealingErp') },
} satisfies PageEntries;
