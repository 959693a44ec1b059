import { type Data, type Done, found, reading } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callPage } from '@/core/http/http';
import { callerFields } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';

const V3 = { version: '3.0' };

/** A document that brings goods into a depot or takes them out, as lists show it. */
export interface InventoryRow {
  Id: number;
  ODDNumber?: string;
  ModeName?: string;
  AddTime?: string;
  /** 1 a draft, -1 cancelled, else posted. */
  IsDraft?: number;
}

/** How the goods of a document travel, and where from or to. */
export interface DocumentWay {
  /** "DELIVERY" brought, "ZT" fetched. */
  MoveMode?: string;
  /** The carrier, its number for the parcel, whom to call. */
  MoveUnit?: string;
  MoveCode?: string;
  ContactMode?: string;
  ShipAddressProvince?: string;
  ShipAddressCity?: string;
  ShipAddressArea?: string;
  ShipAddressDetail?: string;
  Remark?: string;
}

export interface InventoryHead extends InventoryRow, DocumentWay {
  DepotId?: number;
  DepotName?: string;
  Brokerage?: string;
  Operator?: string;
}

/** Quantities in base units. */
export interface InventoryItem {
  GoodsId: number;
  ProductId?: number;
  ProductName?: string;
  Name?: string;
  SpecValue?: string;
  GoodsCode?: string;
  BarCode?: string;
  DefaultPic?: string;
  Unit?: string;
  PreStock?: number;
  Quantity?: number;
  AfterStock?: number;
}

export interface InventoryDetail {
  Inventory?: InventoryHead[];
  Items?: InventoryItem[];
}

export interface InventoryQuery extends Paging {
  isOut: 0 | 1;
  /** How the goods came or went; none: all. */
  mode?: number | '';
  keyword?: string;
  beginTime?: string;
  endTime?: string;
}

export interface InventoryInput {
  /** Above 0: the draft that is written anew. */
  inventoryId?: number;
  /** The document's head, and its goods, as elements. */
  inventoryXml: string;
  goodsXml: string;
}

/** Stock-in and stock-out documents. */
export const stockDocuments = {
  getInventoryPages(query: InventoryQuery, done: Done<ListPage<InventoryRow>>): void {
    const { isOut, mode = '', keyword = '', beginTime = '', endTime = '' } = query;
    const wanted = { IsOut: isOut, Mode: mode, KeyWord: keyword, StrTime: beginTime, EntTime: endTime };
    callPage('supplier.manager.getcrkdbysupplierid', { ...wanted, ...whichPage(query), ...callerFields() }, done, V3);
  },

  /** What of some goods lies in one depot. */
  getProductProStockByDepotId(
    { depotId, goodsIds }: { depotId: number; goodsIds: readonly number[] },
    done: Done<{ GoodsId: number; Stock?: number }[]>,
  ): void {
    const fields = { DepotId: depotId || 0, GoodsIds: goodsIds.join(','), ...callerFields() };
    callList('supplier.manager.getprostockbypid', fields, done, V3);
  },

  /** Answers with a list of the one document. */
  getInventoryDetail(inventoryId: number, done: Done<InventoryDetail>): void {
    const first = reading(([document]: InventoryDetail[]) => document, found('', done));
    const fields = { InventoryId: inventoryId, ...callerFields() };
    callList('supplier.manager.getinventorydetail', fields, first, { ...V3, method: 'GET' });
  },

  saveInventory({ inventoryId = 0, inventoryXml, goodsXml }: InventoryInput, done: Done<unknown>): void {
    const fields: Data = { Inventory: inventoryXml, Goods: goodsXml, ...callerFields() };
    if (inventoryId > 0) fields.InStorageId = inventoryId;
    call('supplier.manager.saveinventory', fields, done, V3);
  },

  cancelInventory: (inventoryId: number, done: Done<unknown>): void =>
    call('supplier.manager.InventoryCancel', { InventoryId: inventoryId, ...callerFields() }, done, V3),
};
