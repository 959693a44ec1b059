import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Group: undefined;
    Presale: undefined;
    MarketList: { groupType: number; fkWay: number; showBack?: boolean };
    PanicBuy: { showBack?: boolean };
    MOrderDetail: { orderId: number; flag: 1 | 2; refresh: (reload: boolean) => void };
  }
}

export const routes = {
  Group: { load: () => import('./Group'), visit: ['GroupOrders', '我的拼团列表'] },
  Presale: { load: () => import('./Presale'), visit: ['BookOrders', '我的预售列表'] },
  MarketList: { load: () => import('./MarketList') },
  PanicBuy: { load: () => import('./PanicBuy'), visit: ['PanicBuyList', '限时特价列表'] },
  MOrderDetail: { load: () => import('./MOrderDetail') },
} satisfies PageEntries;
