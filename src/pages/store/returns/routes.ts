import type { PageEntries } from '@/frame/entries';
import type { CashAccount } from '@/services/payment/bankAccounts';

declare module '@/core/navigation/pages' {
  interface Pages {
    RetreatApply: { oddNumber: string; orderPrice: number; refresh: (reload: boolean) => void };
    RetreatList: undefined;
    RetreatDetail: { oddNumber: string; refresh?: (reload: boolean) => void };
    AddBankAccount: { onCallBackEvent?: (action: 'set', account: CashAccount) => void };
  }
}

export const routes = {
  RetreatApply: { load: () => import('./RetreatApply'), visit: ['ApplyRetreat', '申请退换货'] },
  RetreatList: { load: () => import('./RetreatList'), visit: ['RetreatList', '退换货列表'] },
  RetreatDetail: { load: () => import('./RetreatDetail'), visit: ['RetreatDetail', '退换货详情'] },
  AddBankAccount: { load: () => import('@/frame/BankAccountPage'), visit: ['FinanceAccountList', '资金帐户列表'] },
} satisfies PageEntries;
