import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Tabs {
    Cart: undefined;
    StoreMain: undefined;
    Category: Pages['ProductCategory'];
    Discover: Pages['InteractionMain'];
  }

  interface Pages {
    /** Openers also name its tabs (`Cart`, `StoreMain`, `Category`, `Discover`), which are no routes of the stack. */
    Home: undefined;
  }
}

export const routes = {
  Home: { load: () => import('./StoreHome'), visit: ['Home', '首页'], keepsSwipe: false },
} satisfies PageEntries;
