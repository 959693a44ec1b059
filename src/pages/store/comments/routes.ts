import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    ProductComment: { productId: number; sellerId: number };
    CommentList: undefined;
    CommentDetail: { commentId: number };
    CommentPost: { orderNumber: string; refresh?: (reload: boolean) => void };
  }
}

export const routes = {
  ProductComment: { load: comingSoon },
  CommentList: { load: comingSoon, visit: ['CommentList', '评论列表'] },
  CommentDetail: { load: comingSoon, visit: ['CommentDetail', '评论详情'] },
  CommentPost: { load: comingSoon, visit: ['Comment', '评论页面'] },
} satisfies PageEntries;
