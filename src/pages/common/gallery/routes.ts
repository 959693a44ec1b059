import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Gallery: undefined;
  }
}

export const routes = {
  Gallery: { load: () => import('.') },
} satisfies PageEntries;
