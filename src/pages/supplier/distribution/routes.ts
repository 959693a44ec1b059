import type { PageEntries } from '@/frame/entries';
import type { CashAccount } from '@/services/payment/bankAccounts';

declare module '@/core/navigation/pages' {
  interface Pages {
    DistributionMain: undefined;
    DistributionApply: undefined;
    /** `commissionMode` 0 is money, 1 points. */
    DistributionCashApply: { commissionMode: 0 | 1; cashAmount: number; refresh: (reload: boolean) => void };
    /** The form hands `AccountType` over as the text "1"; the withdrawal page tests it for 1. */
    DistributionAddAccount: { onCallBackEvent: (action: 'set', record: CashAccount) => void };
    DistributionCashList: undefined;
    DistributionCommission: { distributorId?: number };
    DistributionOrderList: undefined;
    DistributionOrderDetail: { orderId: number };
    DistributionSubCustomer: undefined;
    DistributionRank: undefined;
  }
}

export const routes = {
  DistributionMain: { load: () => import('./DistributionMain'), visit: ['DistributionMain', '分销中心'] },
  DistributionApply: { load: () => import('./DistributionApply'), visit: ['DistributionApply', '申请分销'] },
  DistributionCashApply: { load: () => import('./DistributionCashApply'), visit: ['DistributionCashOut', '提现'] },
  DistributionAddAccount: { load: () => import('@/frame/BankAccountPage') },
  DistributionCashList: {
    load: () => import('./DistributionCashList'),
    visit: ['DistributionCashOutList', '提现记录'],
  },
  DistributionCommission: {
    load: () => import('./DistributionCommission'),
    visit: ['DistributionCommission', '分销佣金'],
  },
  DistributionOrderList: {
    load: () => import('./DistributionOrderList'),
    visit: ['DistributionOrderList', '分销订单'],
  },
  DistributionOrderDetail: {
    load: () => import('./DistributionOrderDetail'),
    visit: ['DistributionOrderDetail', '商品清单'],
  },
  DistributionSubCustomer: { load: () => import('./DistributionSubCustomer'), visit: ['DistributionSub', '下级客户'] },
  DistributionRank: { load: () => import('./DistributionRank'), visit: ['DistributionRank', '我的排名'] },
} satisfies PageEntries;
