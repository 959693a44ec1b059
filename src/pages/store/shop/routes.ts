import type { PageEntries } from '@/frame/entries';

export interface ProductChooseItem {
  productId: number;
  productName: string;
  productCode: string;
  salesPrice: number;
  defaultPic: string;
  imageSource: { uri: string };
}

declare module '@/core/navigation/pages' {
  interface Pages {
    ScantyGoods: undefined;
    ProductChoose: {
      isShowArea?: boolean;
      isShowScan?: boolean;
      isShowStock?: boolean;
      productIds?: number[];
      maxCount?: number;
      onCallBack?: (productIds: number[], items: ProductChooseItem[]) => void;
    };
    PackageSaleList: { showBack?: boolean };
    /** `joined` runs once staff have put the package into a customer's cart. */
    PackageSaleDetail: { packageList: { Id?: number; BuyerId?: number }[]; joined?: () => void };
  }
}

export const routes = {
  ScantyGoods: { load: () => import('./ScantyGoods'), visit: ['ScantyGoods', '缺货登记'] },
  ProductChoose: { load: () => import('./ProductChoose') },
  PackageSaleList: { load: () => import('./PackageSaleList'), visit: ['PackageSaleList', '套餐列表'] },
  PackageSaleDetail: { load: () => import('./PackageSaleDetail') },
} satisfies PageEntries;
