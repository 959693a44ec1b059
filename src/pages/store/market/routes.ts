import { comingSoon, type PageEntries } from '../../entries';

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
  Group: { load: comingSoon, visit: ['GroupOrders', '我的拼团列表'] },
  Presale: { load: comingSoon, visit: ['BookOrders', '我的预售列表'] },
  MarketList: { load: comingSoon },
  PanicBuy: { load: comingSoon, visit: ['PanicBuyList', '限时特价列表'] },
  MOrderDetail: { load: comingSoon },
} satisfies PageEntries;
