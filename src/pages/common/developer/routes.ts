import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** No menu opens it. */
    ChartTest: undefined;
    Psd: undefined;
    TestPage: undefined;
    TestLog: undefined;
  }
}

export const routes = {
  ChartTest: { load: () => import('./ChartTest') },
  Psd: { load: () => import('./Psd') },
  TestPage: { load: () => import('./TestPage') },
  TestLog: { load: () => import('./TestLog') },
} satisfies PageEntries;
