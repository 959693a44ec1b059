import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callPage, callRecord } from '@/core/http/http';
import { callerFields } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';
import type { DocumentWay } from './stockDocuments';

const V3 = { version: '3.0' };

export interface PurchaseRow {
  Id: number;
  BillCode?: string;
  /** "5101": goods bought from a vendor. */
  BillType?: string;
  BillDate?: string;
  BillStatus?: string;
  IfClosed?: number;
}

/** A line of a purchase as the server keeps it. */
export interface PurchaseItem {
  GID: number;
  GoodsId?: number;
  PID?: number;
  DefaultPic?: string;
  ProductName?: string;
  SpecValue?: string;
  GoodsCode?: string;
  BarCode?: string;
  Price?: number;
  /** In the chosen unit, which holds `Radix` base units. */
  Qty?: number;
  Unit?: string;
  Radix?: number;
  AuxiliaryUnits?: { Name: string; Translated: number }[];
  /** Of the whole line. */
  Weight?: number;
  Volume?: number;
  TotalMoney?: number;
  /** Rates, where the server keeps them here. */
  Discount?: number;
  Tax?: number;
}

export interface PurchaseDetail extends PurchaseRow, DocumentWay {
  /** The vendor, and the supplier that receives the goods. */
  DID?: number;
  DName?: string;
  EName?: string;
  /** Amounts, or rates. */
  Discount?: number;
  Tax?: number;
  CutOffMoney?: number;
  RealDealMoney?: number;
  SINID?: number;
  SINName?: string;
  Bills?: PurchaseItem[];
}

export interface PurchaseInput {
  /** Above 0: the document that is written anew. */
  id?: number;
  billType: string;
  billCode?: string;
  billDate: string;
  /** The vendor; none is 0. */
  supplierId?: number;
  supplierName?: string;
  /** Amounts of the whole document. */
  discount: number;
  tax: number;
  cutOffMoney: number;
  realDealMoney: number;
  depotId: number;
  depotName: string;
  planDate?: string;
  moveMode: 'DELIVERY' | 'ZT';
  moveCode?: string;
  moveUnit?: string;
  contactMode?: string;
  province: string;
  city: string;
  area: string;
  address: string;
  userDefine?: string;
  brief?: string;
  remark?: string;
  /** The goods as `row` elements. */
  goodsXml: string;
}

/** What the supplier buys from vendors. */
export const purchases = {
  getPurchasePages(
    query: Paging & { keyword?: string; beginTime?: string; endTime?: string },
    done: Done<ListPage<PurchaseRow>>,
  ): void {
    const { keyword = '', beginTime = '', endTime = '' } = query;
    const wanted = { BillCode: keyword, BeginDate: beginTime, EndDate: endTime };
    callPage('supplier.manager.getinventorylist', { ...wanted, ...whichPage(query), ...callerFields() }, done, V3);
  },

  savePurchaseStorage(input: PurchaseInput, done: Done<unknown>): void {
    const { id = 0 } = input;
    const fields = {
      BillType: input.billType,
      BillCode: input.billCode || '',
      BillDate: input.billDate,
      DID: input.supplierId || 0,
      DName: input.supplierName || '',
      EID: user.fkId,
      EName: user.name,
      Discount: input.discount,
      Tax: input.tax,
      SINID: input.depotId,
      SINName: input.depotName,
      PlanDate: input.planDate || '',
      MoveCode: input.moveCode || '',
      MoveMode: input.moveMode,
      MoveUnit: input.moveUnit || '',
      ContactMode: input.contactMode || '',
      ShipAddressProvince: input.province,
      ShipAddressCity: input.city,
      ShipAddressArea: input.area,
      ShipAddressDetail: input.address,
      UserDefine: input.userDefine || '',
      Brief: input.brief || '',
      Remark: input.remark || '',
      Bills: input.goodsXml,
      CutOffMoney: input.cutOffMoney,
      RealDealMoney: input.realDealMoney,
      ...callerFields(),
      ...(id > 0 && { Id: id }),
    };
    call('supplier.manager.savecgrkstorage', fields, done, V3);
  },

  getPurchaseStorageDetail: (inventoryId: number, done: Done<PurchaseDetail>): void =>
    callRecord('supplier.manager.getinstoragedetail', { Id: inventoryId, ...callerFields() }, done, {
      ...V3,
      method: 'GET',
    }),

  cancelPurchaseStorage: (id: number, done: Done<unknown>): void =>
    call('supplier.manager.cancelcgrkstorage', { Id: id, ...callerFields() }, done, V3),

  /** Misspelt on the server. */
  deletePurchaseStorage: (id: number, done: Done<unknown>): void =>
    call('supplier.manager.deletegrkstorage', { Id: id, ...callerFields() }, done, V3),
};
