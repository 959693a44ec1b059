import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** First route of the stack; no page opens it. */
    StartUp: undefined;
    /** `title` is the heading in the page. `routeName` is where back leads (`Home` unless given). */
    Error: {
      title?: string;
      message?: string;
      messages?: string[];
      buttons?: { title: string; callback: () => void }[];
      routeName?: 'Home';
    };
    Accounts: undefined;
  }
}

export const routes = {
  StartUp: { load: () => import('./StartUp'), keepsSwipe: false },
  Error: { load: () => import('./ErrorPage') },
  Accounts: { load: () => import('./Accounts') },
} satisfies PageEntries;
