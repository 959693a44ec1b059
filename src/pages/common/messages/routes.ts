import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    AboutUs: { refresh?: (isDeveloper: boolean) => void };
    MessageList: { showBack?: boolean };
    MessageDetail: { messageId: number };
  }
}

export const routes = {
  AboutUs: { load: () => import('./AboutUs') },
  MessageList: { load: () => import('./MessageList'), visit: ['MessageList', '消息列表'] },
  MessageDetail: { load: () => import('./MessageDetail'), visit: ['MessageInfo', '消息详情'] },
} satisfies PageEntries;
