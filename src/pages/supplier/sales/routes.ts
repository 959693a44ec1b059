import type { PageEntries } from '@/frame/entries';

export interface SupplierOrderProductLine {
  goodsId: number;
  orderItemId: number;
  sellerId: number;
  productId: number;
  productName: string;
  specValue: string;
  goodsCode: string;
  barCode: string;
  defaultPic: string;
  imageSource: { uri: string };
  /** "": the field has been emptied. */
  auxPrice: number | '';
  salePrice?: number | '';
  auxSalesIntegral: number;
  stock: number;
  auxQty: number;
  quantity: number;
  auxUnit: string;
  auxRate: number;
  unit: string;
  defaultUnit: string;
  auxiliaryUnits: { name: string; translated: number }[];
  weight: number;
  volume: number;
  status: number;
  isGift: number;
  /** It was one before its kind was changed, and because of it. */
  isGiftByKind?: boolean;
  giftType?: number;
  giftTypeText?: string;
  buyRemark?: string;
  quotaDiscount?: number;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Call `refresh` when something was written, so that the opener is true again. */
    SupplierSalesOrder: { storeId: number; storeName: string; refresh?: (changed: boolean) => void };
    /** Units are { name, translated }: openers convert theirs. The page hands the list back as it is by then; a method, so openers may name fuller types. */
    SupplierOrderProduct: {
      goodslist: SupplierOrderProductLine[];
      callback(goodslist: SupplierOrderProductLine[]): void;
    };
  }
}

export const routes = {
  SupplierSalesOrder: { load: () => import('./SupplierSalesOrder') },
  SupplierOrderProduct: { load: () => import('./SupplierOrderProduct') },
} satisfies PageEntries;
