import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    TransferContainer: { url: string; title?: string; showBack?: boolean; callback?: (params: unknown) => void };
  }
}

export const routes = {
  TransferContainer: { load: () => import('./TransferContainer'), visit: ['Transfer', '中转页面'] },
} satisfies PageEntries;
