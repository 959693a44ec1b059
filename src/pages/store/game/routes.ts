import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Promotions: { showBack?: boolean };
    /** Comes from a link as text, possibly empty: read it as a number; 0 is no game. */
    LuckDraw: { id: number | string };
    GameRecord: undefined;
  }
}

export const routes = {
  Promotions: { load: () => import('./Promotions'), visit: ['PromotionList', '促销大全'] },
  LuckDraw: { load: () => import('./LuckDraw'), visit: ['SquaredPaper', '九宫格'] },
  GameRecord: { load: () => import('./GameRecord'), visit: ['GameRecordList', '游戏记录列表'] },
} satisfies PageEntries;
