import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Credit: undefined;
    CreditBill: { billId: number; accountId: number };
    CreditDetail: { typeId: 0 | 1 | 2; billId: number; accountId: number };
    CreditList: { accountId: number };
    /** Exactly one of the two is passed. */
    CreditRepay: { repayId?: number; billId?: number };
  }
}

export const routes = {
  Credit: { load: () => import('./Credit') },
  CreditBill: { load: () => import('./CreditBill'), visit: ['WaitBillList', '待还款账单列表'] },
  CreditDetail: { load: () => import('./CreditDetail'), visit: ['BillDetail', '账单详情'] },
  CreditList: { load: () => import('./CreditList'), visit: ['BillList', '账单列表'] },
  CreditRepay: { load: () => import('./CreditRepay'), visit: ['BillPayComfirm', '账单支付确认'] },
} satisfies PageEntries;
