import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    ProductComment: { productId: number; sellerId: number };
    CommentList: undefined;
    CommentDetail: { commentId: number };
    CommentPost: { orderNumber: string; refresh?: (reload: boolean) => void };
  }
}

export const routes = {
  ProductComment: { load: () => import('./ProductComment') },
  CommentList: { load: () => import('./CommentList'), visit: ['CommentList', '评论列表'] },
  CommentDetail: { load: () => import('./CommentDetail'), visit: ['CommentDetail', '评论详情'] },
  CommentPost: { load: () => import('./CommentPost'), visit: ['Comment', '评论页面'] },
} satisfies PageEntries;
