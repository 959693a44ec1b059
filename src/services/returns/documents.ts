import { type Data, type Done, reading } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';
import { callPage, callRecord } from '@/core/http/http';
import { list } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import { cdata, toXml } from '@/core/utils/xml';
import { type RetreatModel, toRetreatModels } from '@/models/orders/orderRecord';
import type { DocumentGoods } from '@/models/stock/goodsLine';
import { worded } from '@/services/refusals';

/** A return, an exchange (2), a repair (3) or goods that staff take back (4). */
export interface Retreat {
  Id: number;
  OddNumber: string;
  /** 0 in review, 10 accepted, 20 on its way, 30 received, 40 replaced, 50 done, -10 refused, -20 cancelled. */
  Status: number;
  RetreatStatus?: string;
  ReType: number;
  Type?: string;
  /** 0 to the balance, 1 to a bank card, 2 back the way it was paid, 3 to the credit line. */
  RefundType?: number;
  Amount?: number;
  Total?: number;
  Integral?: number;
  Quantity?: number;
  BankName?: string;
  AccountName?: string;
  Account?: string;
  Reason?: string;
  Remark?: string;
  AddTime?: string;
  to_name?: string;
  toFKId?: number;
  /** Of goods that staff take back: the customer, the depot and how the goods come. */
  fromFKId?: number;
  from_name?: string;
  depotId?: number;
  MoveMode?: string;
  MoveCode?: string;
  MoveUnit?: string;
  ContactMode?: string;
  ShipProvince?: string;
  ShipCity?: string;
  ShipArea?: string;
  ShipAddress?: string;
}

export interface GoodsBatch {
  batch: string;
  num: number;
  stock?: number;
}

export interface RetreatItem extends DocumentGoods {
  Id: number;
  OrderId: number;
  OrderItemId: number;
  /** Of the order. */
  OddNumber?: string;
  ProductId: number;
  Quantity: number;
  SalesIntegral?: number;
  DeductionIntegral?: number;
  Payables?: number;
  FKId?: number;
  DepotId?: number;
  ModelSpec?: string;
  Manufacturer?: string;
  Med_ProductionDate?: string;
  Med_EffectivePeriod?: string;
  /** Above 0: the goods that the buyer wants instead. */
  BarterGoodsId?: number;
  BarterProductId?: number;
  BarterGoodsName?: string;
  BarterDefaultPic?: string;
  /** The batches that the goods are of. */
  morebatch?: GoodsBatch[];
}

export interface RetreatDetail {
  Retreat: Retreat;
  RetreatItem: RetreatItem[];
  /** `OddNumber` is URL-encoded; `IsTaken`: where the goods go back to. */
  RetreatLogistics: { Id: number; LogisticsName?: string; OddNumber?: string; TakeAddress?: string; IsTaken?: 0 | 1 }[];
  /** `Descs` is URL-encoded. */
  RetreatLog: { ProcInfo?: string; Descs?: string; Operator?: string; ProcTime?: string }[];
  ToStorage: { Id: number; depotName: string; checked?: 0 | 1 }[];
}

/** A page of documents comes as one row that holds them and, apart, the goods of all. */
export const pageOfRetreats = (api: string, fields: object, done: Done<ListPage<RetreatModel>>): void => {
  const read = ({ rows: [page = {}], total }: ListPage<Data>) => ({
    rows: toRetreatModels(page.Return, page.ReturnItems),
    total,
  });
  callPage(api, fields, reading(read, done));
};

export const getDetail = (oddNumber: string, done: Done<RetreatDetail>): void => {
  const read = (from: Partial<RetreatDetail>) => ({
    Retreat: from.Retreat ?? ({} as Retreat),
    RetreatItem: list<RetreatItem>(from.RetreatItem),
    RetreatLogistics: list<RetreatDetail['RetreatLogistics'][number]>(from.RetreatLogistics),
    RetreatLog: list<RetreatDetail['RetreatLog'][number]>(from.RetreatLog),
    ToStorage: list<RetreatDetail['ToStorage'][number]>(from.ToStorage),
  });
  const failed = (message: string) => `操作失败：${message}`;
  callRecord('order.retreat.get', { OddNumber: toBase64(oddNumber) }, reading(read, worded(done, failed)));
};

/** The goods of a document on their way, as every step that moves them sends them. */
export const getSendRetreatXml = (RetreatId: number, items: readonly RetreatItem[], DepotId = 0) => ({
  RetreatId,
  DepotId,
  IsBatch: 0,
  Retreat: toXml({
    DepotId,
    Goods: {
      Good: items.map((one) => ({
        OrderId: one.OrderId,
        RetreatId,
        ItemId: one.OrderItemId,
        ProductId: one.ProductId,
        GoodsId: one.GoodsId,
        Name: cdata(one.GoodsName),
        Quantity: one.Quantity,
        Price: one.Payables,
      })),
    },
  }),
  RetreatItem: toXml({ Item: items.map(({ Id }) => ({ Id, BarterGoodsId: 0 })) }),
  status: true,
});
