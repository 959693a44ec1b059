import type { PageEntries } from '@/frame/entries';

export interface PromotionInfoGoods {
  Id: number;
  FKId: number;
  ProductId: number;
  Name?: string;
  SpecValue?: string;
  BarCode?: string;
  GoodsCode?: string;
  AllProductPicUrl?: string;
  DefaultPic?: string;
  SalesPrice?: number;
  SalesIntegral?: number;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierMall: undefined;
    ShareToker: undefined;
    ShareCard: undefined;
    SupplierCouponList: { maxCount: number; couponIds: number[]; onCallBack: (ids: number[]) => void };
    /** `pageType` 1 is the chooser; only then is `onCallBack` called. */
    PromotionList: { pageType?: number; onCallBack?: (item: { id: number; name: string }) => void };
    PromotionDetail: { id: number; fkId: number; fkFlag: number };
    PromotionInfo:
      | { pageType: 0; datas: { Name?: string; Province?: string; City?: string; Area?: string; Address?: string }[] }
      | { pageType: 1; datas: PromotionInfoGoods[] };
  }
}

export const routes = {
  SupplierMall: { load: () => import('./SupplierMall') },
  ShareToker: { load: () => import('./ShareToker') },
  ShareCard: { load: () => import('./ShareCard'), visit: ['DistributionCard', '我的名片'] },
  SupplierCouponList: { load: () => import('./SupplierCouponList') },
  PromotionList: { load: () => import('./PromotionList') },
  PromotionDetail: { load: () => import('./PromotionDetail'), visit: ['PromotionDetail', '促销详情'] },
  PromotionInfo: { load: () => import('./PromotionInfo') },
} satisfies PageEntries;
