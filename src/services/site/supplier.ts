import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callCheck, callList, callPage, callRecord } from '@/core/http/http';
import { cdata, toXml } from '@/core/utils/xml';
import { callerFields, partyFields, userToken } from '@/services/identity';
import { type Form, forms } from '@/services/orders/forms';
import { salesOrders } from '@/services/orders/salesOrder';
import { type Paging, whichPage } from '@/services/paged';
import { ending, orElse, worded } from '@/services/refusals';
import { purchases } from '@/services/stock/purchases';
import { stockDocuments } from '@/services/stock/stockDocuments';

export type { AgingProduct, DeliveryPlace, SalesOrderLine, SalesOrderRequest } from '@/services/orders/salesOrder';

const V3 = { version: '3.0' };
const V3_1 = { version: '3.1' };

export interface Supplier {
  Id: number;
  Name: string;
}

/** The staff member who is logged in. */
export interface ManagerInfo {
  Name?: string;
  UserName?: string;
  /** A picture's path. */
  Face?: string;
}

/** A member of the staff, as pickers name one. */
export interface NamedClerk {
  Id: number;
  Name: string;
}

export interface ClerkRow {
  ClerkId: number;
  Name?: string;
  Mobile?: string;
}

/** What a clerk has earned so far. */
export interface ClerkCommissions {
  ClerkId: number;
  Name?: string;
  AmountCount?: number;
  NotSettleAmountCount?: number;
  SalesAmountCount?: number;
  ManageAmountCount?: number;
}

export interface CommissionQuery extends Paging {
  sortField: 'ClerkId' | 'AmountCount' | 'NotSettleAmountCount';
  sortDirect?: 'ASC' | 'DESC';
  keyword?: string;
  token?: string;
}

/** From whom the supplier buys. */
export interface Vendor {
  SupplierId?: number;
  Id: number;
  Name: string;
  Tel?: string;
}

export interface SupplierRecord {
  Name?: string;
  Address?: string;
  /** What it trades in; lines end with "<br/>". */
  Intro?: string;
}

/** The supplier's own record. */
export const SupplierProfileService = {
  getSupplierInfo: (done: Done<SupplierRecord>): void =>
    callRecord(
      'supplier.supplier.get',
      { ...partyFields(), Id: user.fkId, Keyword: 'SupplierCover' },
      worded(done, orElse('信息获取失败')),
      V3,
    ),

  saveSetting(form: Form, done: Done<string>): void {
    const fields = { ...forms.getValues(form), ...partyFields(), Id: user.fkId, CoverKeyword: 'SupplierCover' };
    const failed = (message: string) => `保存失败:${message}`;
    call('supplier.supplier.edit', fields, ending('保存成功', failed, done), V3);
  },
};

const people = {
  getSupplierInfo: (done: Done<Data>): void => callRecord('supplier.manager.get', { Token: userToken() }, done, V3),

  /** Offered to pages still to come: no page of this app calls it. */
  getSupplierLogo: (done: Done<{ Logo?: string }[]>): void =>
    callList('core.picture.getlogo', { Token: userToken() }, done, V3),

  getManagerInfo: (done: Done<ManagerInfo>): void =>
    callRecord('account.clerk.parsetoken', { Token: userToken() }, done, V3),

  /** Offered to pages still to come: no page of this app calls it. */
  hasDataMarketAuthority: (done: Done<unknown>): void =>
    callCheck('supplier.datamarket.authority', callerFields(), done, V3),

  /** The sales clerks to whom customers can be given. */
  getManagerClerks(done: Done<NamedClerk[]>): void {
    // Some servers write `Id`.
    const toClerk = ({ ClerkId, Id = 0, Name = '' }: Partial<NamedClerk> & { ClerkId?: number }): NamedClerk => ({
      Id: ClerkId ?? Id,
      Name,
    });
    callList(
      'supplier.manager.clerks',
      { Token: userToken() },
      reading((rows: Parameters<typeof toClerk>[0][]) => rows.map(toClerk), done),
      V3,
    );
  },

  getSupplierClerkPages(query: Paging & { keyword?: string; token?: string }, done: Done<ListPage<ClerkRow>>): void {
    const Condition = toXml({ Keyword: cdata(query.keyword) });
    callPage('supplier.clerk.page', { Condition, ...whichPage(query), Token: query.token || '' }, done, V3_1);
  },

  getSupplierClerkCommissions(query: CommissionQuery, done: Done<ListPage<ClerkCommissions>>): void {
    const { sortField, sortDirect = 'ASC', keyword = '', token = '' } = query;
    const Orderby = toXml({ [sortField]: sortDirect, ...(sortField === 'ClerkId' && { Id: 'DESC' }) });
    const fields = { Orderby, KeyWord: keyword, ...whichPage(query), Token: token };
    callPage('supplier.clerk.commissions', fields, done, V3_1);
  },

  /** From whom the supplier can buy. */
  getSupplierManagerPages: (query: Paging & { keyword?: string }, done: Done<ListPage<Vendor>>): void =>
    callPage(
      'supplier.manager.getvendor',
      { KeyWord: query.keyword || '', ...whichPage(query), ...callerFields() },
      done,
      V3,
    ),

  /** Who may be credited with an order of the customer, and how it may pay. */
  getStoreClerkList: (storeId: number, done: Done<NamedClerk[]>): void =>
    callList('supplier.store.clerklist', { StoreId: storeId, ...callerFields() }, done, V3),

  getStorePaytype: (storeId: number, done: Done<{ Id: number; TypeName: string }[]>): void =>
    callList('supplier.manager.getpaytypebystoreid', { StoreId: storeId, ...callerFields() }, done, V3),

  /** The suppliers that serve an area, the nearest one first. */
  getSupplierByArea: (Province: string, City: string, done: Done<Supplier[]>): void =>
    callList('supplier.supplier.getsupplierbyarea', { Province, City }, done, V3),
};

/** What a supplier's staff manage: people, stock documents, purchases, orders that they write themselves. */
export const SupplierService = { ...people, ...stockDocuments, ...purchases, ...salesOrders };
