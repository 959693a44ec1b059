import type { PageEntries } from '@/frame/entries';
import type { ChosenGoods, OrderGoods } from '@/models/orders/goodsLines';
import type { GoodsRecord, SupplierGroup } from '@/models/orders/goodsRecords';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `callback` gets `sources` as it is by then; a method, so openers may name fuller types. */
    OrderGoodsList:
      | { type: 0; sources: ChosenGoods[]; isEdit?: boolean; callback?(sources: ChosenGoods[]): void }
      | { type: 1; sources: SupplierGroup[]; callback(sources: SupplierGroup[]): void }
      | { type: 2; sources: OrderGoods[]; areaId: number; storeId: number; callback(sources: OrderGoods[]): void }
      | { type: 3; sources: GoodsRecord[]; callback(sources: GoodsRecord[]): void }
      | { type: 4; sources: GoodsRecord[] };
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
