import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `customer`: from whom staff collect. */
    TradePay: { recordToken: string; customer?: string; refresh?: (reload: boolean) => void };
    TradeSuccess: {
      recordToken: string;
      /** Paid by bank transfer: the money is not there yet. */
      isRemitted?: boolean;
      refresh?: (reload: boolean) => void;
      callback?: () => void;
    };
  }
}

export const routes = {
  TradePay: { load: () => import('./TradePay'), visit: ['Cashier', '收银台'], keepsSwipe: false },
  TradeSuccess: { load: () => import('./TradeSuccess'), visit: ['PaySuccess', '支付成功'], keepsSwipe: false },
} satisfies PageEntries;
