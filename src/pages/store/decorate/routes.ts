import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    DecorateNotice: { messageId: number };
    CustomPage: { pageId: number };
  }
}

export const routes = {
  DecorateNotice: { load: () => import('./DecorateNotice'), visit: ['NoticeDetail', '公告详情'] },
  CustomPage: { load: () => import('./CustomPage'), visit: ['CustomIndex', '自定义首页'] },
} satisfies PageEntries;
