import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callPage, callRecord } from '@/core/http/http';
import { cdata, toXml, type XmlFields } from '@/core/utils/xml';
import { type Customer, type CustomerRow, toCustomer, toCustomerRow } from '@/models/customers/customer';
import { partyFields, userToken } from '@/services/identity';
import { filled, type Paging, readingRows, whichPage } from '@/services/paged';

export type CustomerSort =
  | 'NoFollowDay'
  | 'NoOrderDay'
  | 'AddTime'
  | 'NoPayAmount'
  | 'Distance'
  | 'NoPayCount'
  | 'OrderCount'
  | 'OrderTotalAmout'
  | 'DeliveryCount';

export interface CustomerQuery extends Paging {
  /** What the list is for: 0 choosing, 1 all, 2 collecting, 3 ordering, 4 delivering. */
  pageType?: number;
  /** 1 approved, 0 waiting for approval. */
  passed: 0 | 1;
  /** "1" enabled accounts, "-1" deleted ones, "!-1" all but these. */
  status?: '1' | '-1' | '!-1';
  /** Customers whose next visit is overdue, or who were never visited. */
  followUp?: 'over' | 'never';
  /** Customers who came this month, or who ordered today. */
  current?: 'month' | 'todayorder';
  keyword?: string;
  longitude?: number;
  latitude?: number;
  levelId?: number;
  typeId?: number;
  tagId?: number;
  /** Ids joined by ",". */
  wxTagIds?: string;
  noOrderDay?: number;
  noFollowDay?: number;
  /** 1 only customers who owe; -1 all. */
  isArrears?: number;
  onlyArrears?: boolean;
  sortField?: CustomerSort;
  sortDirect?: 'ASC' | 'DESC';
}

export interface TagGroup {
  name: string;
  data: { Id: number; Name: string }[];
}

const STATUS = { '1': '<Status>12</Status>', '-1': '<Status>-1</Status>', '!-1': '<Status Oper="!=">-1</Status>' };

/** The elements that narrow a list down to some customers. */
export function narrowed(query: Omit<CustomerQuery, 'passed'>): string {
  const { longitude = -1, latitude = -1, isArrears = -1 } = query;
  return toXml({
    ...(longitude >= 0 && { lngs: longitude }),
    ...(latitude >= 0 && { lats: latitude }),
    ...filled({
      LevelId: query.levelId,
      TypeId: query.typeId,
      TagId: query.tagId,
      WXTagIds: query.wxTagIds,
      NoOrderDay: query.noOrderDay,
      NoFollowDay: query.noFollowDay,
    }),
    ...(isArrears > -1 && { ArrearsAmount: isArrears }),
  });
}

/** The wished order; customers who came at the same time stand newest first. */
export function sorted({ sortField, sortDirect = 'DESC' }: Pick<CustomerQuery, 'sortField' | 'sortDirect'>): string {
  if (!sortField) return '';
  const by: XmlFields = { [sortField]: sortDirect };
  return toXml(sortField === 'AddTime' ? { ...by, Id: 'DESC' } : by);
}

const toClass = (row: { Id: number; Name?: string; TypeName?: string; IsDefault?: number }) => ({
  id: row.Id,
  name: row.Name || row.TypeName || '',
  isDefault: Number(row.IsDefault) === 1,
});

/** A level, type or warning class of customers. */
export type CustomerClass = ReturnType<typeof toClass>;

/** The supplier that staff and clerk accounts work for. */
const supplier = () => ({ FKFlag: 2, FKId: user.fkId, parentId: 0 });

function classes(api: string, fields: Data, done: Done<CustomerClass[]>, version?: string): void {
  callList(
    api,
    fields,
    reading((rows: Parameters<typeof toClass>[0][]) => rows.map(toClass), done),
    { version },
  );
}

/** Finding customers, and the classes that they are put into. */
export const customerList = {
  getStoreList(query: CustomerQuery, done: Done<ListPage<CustomerRow>>): void {
    const { passed, current, keyword, status } = query;
    const wanted = { Passed: passed, ...filled({ Current: current, Keyword: keyword && cdata(keyword) }) };
    const fields = {
      PageType: query.pageType || 0,
      ...whichPage(query),
      FollowUp: query.followUp ?? '',
      Condition: toXml(wanted) + (status ? STATUS[status] : '') + narrowed(query),
      FKId: user.fkId,
      Orderby: sorted(query),
      onlyArrears: query.onlyArrears ? 1 : 0,
      Token: userToken(),
    };
    callPage('supplier.store.list', fields, readingRows(toCustomerRow, done), { version: '2.0' });
  },

  getStoreLevelList: (done: Done<CustomerClass[]>): void => classes('store.level.list', supplier(), done, '2.0'),

  getStoreTypeList: (done: Done<CustomerClass[]>): void => classes('store.type.list', supplier(), done, '2.0'),

  /** The warning classes: how often customers are to be visited and should order. */
  getStoreTagList: (done: Done<CustomerClass[]>): void => classes('clerk.custom.tag', { Token: userToken() }, done),

  /** The customer tags by group, as they can be given to a customer; without one, those to filter by. */
  getStoreWXTagList: ({ storeId = 0 }: { storeId?: number }, done: Done<TagGroup[]>): void =>
    callList('clerk.custom.wxtag', { UserId: storeId, ...partyFields(), Token: userToken() }, done),

  /** The customer as the edit form takes it. */
  getStore: (storeId: number, done: Done<Customer>): void =>
    callRecord('store.shop.getinfo', { storeId }, reading(toCustomer, done)),
};
