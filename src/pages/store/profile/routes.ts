import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    PerfectProfile: { profileToken: string };
  }
}

export const routes = {
  PerfectProfile: { load: () => import('./PerfectProfile') },
} satisfies PageEntries;
