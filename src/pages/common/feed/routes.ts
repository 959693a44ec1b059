import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    InteractionMain: { showTitleBar?: boolean };
    /** `interactionId` is a post just deleted, to be written again. */
    InteractionAdd: { interactionId?: number; refresh?: () => void };
    InteractionRange: {
      scopeType: number;
      chooseIds: number[];
      chooseNames: string[];
      onCallBack: (scopeType: number, ids: number[], names: string[]) => void;
    };
    InteractionDetail: { interactionId: number };
    InteractionVideo: { interactionId: number };
    InteractionSuccess: { id: number; type: 1 | 2 };
    /** `userId` is a `ManagerId`; none or 0 is the user's own page. */
    InteractionDiscover: { userId?: number };
    /** `type` 2 starts on the fans tab. */
    InteractionFans: { type?: number; userId?: number };
    InteractionSearch: { keywords: string; callback: (keyword: string) => void };
    NoticeDetail: { interactionId: number };
  }
}

export const routes = {
  InteractionMain: { load: () => import('./InteractionMain') },
  InteractionAdd: { load: () => import('./InteractionAdd') },
  InteractionRange: { load: () => import('./InteractionRange') },
  InteractionDetail: { load: () => import('./InteractionDetail') },
  InteractionVideo: { load: () => import('./InteractionVideo') },
  InteractionSuccess: { load: () => import('./InteractionSuccess') },
  InteractionDiscover: { load: () => import('./InteractionDiscover') },
  InteractionFans: { load: () => import('./InteractionFans') },
  InteractionSearch: { load: () => import('./InteractionSearch') },
  NoticeDetail: { load: () => import('./NoticeDetail') },
} satisfies PageEntries;
