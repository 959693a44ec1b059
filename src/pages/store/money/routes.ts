import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Recharge: undefined;
    RechargeDetail: undefined;
    Integral: { refresh?: (reload: boolean) => void };
    Arrears: undefined;
  }
}

export const routes = {
  Recharge: { load: () => import('./Recharge'), visit: ['Recharge', '预存款充值'] },
  RechargeDetail: { load: () => import('./RechargeDetail'), visit: ['RechargeDetail', '预存款明细'] },
  Integral: { load: () => import('./Integral'), visit: ['Integral', '采购积分'] },
  Arrears: { load: () => import('./Arrears'), visit: ['Arrears', '欠款订单列表'] },
} satisfies PageEntries;
