import { comingSoon, type PageEntries } from '../../entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Recharge: undefined;
    RechargeDetail: undefined;
    Integral: { refresh?: (reload: boolean) => void };
    Arrears: undefined;
  }
}

export const routes = {
  Recharge: { load: comingSoon, visit: ['Recharge', '预存款充值'] },
  RechargeDetail: { load: comingSoon, visit: ['RechargeDetail', '预存款明细'] },
  Integral: { load: comingSoon, visit: ['Integral', '采购积分'] },
  Arrears: { load: comingSoon, visit: ['Arrears', '欠款订单列表'] },
} satisfies PageEntries;
