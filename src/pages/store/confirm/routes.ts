import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    OrderConfirm: {
      productinfo: string;
      worker: boolean;
      user?: { buyerId: number; buyerName?: string };
      onPlaced?: () => void;
      onSubmitNoticed?: () => void;
      onCallBack?: () => void;
    };
    /** 1 group buy, 2 presale. */
    GroupOrderComfirm: { groupFlag: 1 | 2; productinfo: string };
  }
}

export const routes = {
  OrderConfirm: { load: () => import('./OrderConfirmPage'), visit: ['OrderConfirm', '订单确认'] },
  GroupOrderComfirm: { load: () => import('./GroupOrderComfirm') },
} satisfies PageEntries;
