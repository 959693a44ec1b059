import type { PageEntries } from '@/frame/entries';

export interface OrderGoodsListConfirmGoods {
  GoodsId: number;
  DefaultPic?: string;
  ProductName?: string;
  SpecValue?: string;
  IsGift?: number;
  Unit?: string;
  Quantity?: number;
  AuxPrice?: number;
  AuxQty?: number;
  AuxUnit?: string;
  AuxSalesIntegral?: number;
  Med_ProductionDate?: string;
  Med_EffectivePeriod?: string;
  Discount?: string | number;
  DiscountType?: number;
  BuyRemark?: string;
}

export interface OrderGoodsListEditItem {
  Id: number;
  orderItemId: number;
  goodsId: number;
  isGift: number;
  status: number;
  imageSource: { uri: string };
  defaultPic: string;
  productName: string;
  specValue: string;
  modelSpec: string;
  manufacturer: string;
  productionDate: string;
  effectivePeriod: string;
  auxPrice: number | string;
  auxQty: number;
  auxRate: number;
  auxUnit: string;
  unit: string;
  defaultUnit: string;
  quantity: number;
  stock: number;
  quotaDiscount: number;
  auxSalesIntegral: number;
  auxDeductionIntegral: number;
  auxiliaryUnits: { name: string; translated: number }[];
  buyRemark?: string;
}

export interface OrderGoodsListGroupGoods {
  GoodsId: number;
  DefaultPic?: string;
  ProductName?: string;
  GoodsName?: string;
  SpecValue?: string;
  GroupPrice?: number;
  Unit?: string;
  Quantity: number;
  Earnest?: number;
  Flag?: number;
  GroupType?: number;
  ModelSpec?: string;
  Manufacturer?: string;
  Med_ProductionDate?: string;
  Med_EffectivePeriod?: string;
  BuyRemark?: string;
}

export interface OrderGoodsListItem {
  Id: number;
  goodsId: number;
  productId: number;
  sellerId: number;
  discountType: number;
  discountId: number;
  isGift: number;
  giftTypeText?: string;
  imageSource: { uri: string };
  productName: string;
  specValue: string;
  modelSpec: string;
  manufacturer: string;
  productionDate: string;
  effectivePeriod: string;
  auxPrice: number;
  auxQty: number;
  auxUnit: string;
  auxSalesIntegral: number;
  auxDeductionIntegral: number;
  quantity: number;
  unit: string;
  sippingQuantity: number;
  buyRemark?: string;
}

export interface OrderGoodsListSupplier {
  Products?: {
    Goods?: OrderGoodsListConfirmGoods[];
    ZeroStockBuy?: number;
    Other?: { EditionInfo?: { ModelSpec?: string; Manufacturer?: string; ApprovalNumber?: string } };
    ProGifts?: { Name?: string; Quantity?: number }[];
  }[];
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `callback` gets `sources` as it is by then; a method, so openers may name fuller types. Callers convert units to `{ name, translated }`. */
    OrderGoodsList:
      | { type: 0; sources: OrderGoodsListItem[]; isEdit?: boolean; callback?(sources: OrderGoodsListItem[]): void }
      | { type: 1; sources: OrderGoodsListSupplier[]; callback(sources: OrderGoodsListSupplier[]): void }
      | {
          type: 2;
          sources: OrderGoodsListEditItem[];
          areaId: number;
          storeId: number;
          callback(sources: OrderGoodsListEditItem[]): void;
        }
      | { type: 3; sources: OrderGoodsListGroupGoods[]; callback(sources: OrderGoodsListGroupGoods[]): void }
      | { type: 4; sources: OrderGoodsListGroupGoods[] };
    OrderList: { orderStatus?: number };
    OrderDetail: { oddNumber: string; refresh?: (reload: boolean) => void };
    /** `name` is the courier company's. */
    Logistics: { mobile: string; name: string; number: string };
  }
}

export const routes = {
  OrderGoodsList: { load: () => import('./OrderGoodsList') },
  OrderList: { load: () => import('./OrderList'), visit: ['BuyOrders', '采购订单列表'] },
  OrderDetail: { load: () => import('./OrderDetail'), visit: ['BuyOrderDetail', '采购订单详情'] },
  Logistics: { load: () => import('./Logistics'), visit: ['LogisticsTracking', '物流跟踪'] },
} satisfies PageEntries;
