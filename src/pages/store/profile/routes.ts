import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    PerfectProfile: { profileToken: string };
  }
}

export const routes = {
  PerfectProfile: { load: comingSoon },
} satisfies PageEntries;
