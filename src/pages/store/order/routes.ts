import type { PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    OrderDetail: { oddNumber: string; refresh?: (reload: boolean) => void };
    /** `name` is the courier company's. */
    Logistics: { mobile: string; name: string; number: string };
  }
}

export const routes = {
  OrderDetail: { load: () => import('./OrderDetail'), visit: ['BuyOrderDetail', '采购订单详情'] },
  Logistics: { load: () => import('./Logistics'), visit: ['LogisticsTracking', '物流跟踪'] },
} satisfies PageEntries;
