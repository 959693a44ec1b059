import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callPage, callRecord, callReply } from '@/core/http/http';
import { cdata, toXml } from '@/core/utils/xml';
import { clerkReports } from '@/services/figures/clerkReports';
import { partyFields, userToken } from '@/services/identity';
import { filled, type Paging, whichPage } from '@/services/paged';
import { orElse, refusalText } from '@/services/refusals';
import { enterReturn } from '@/services/returns/supplierReturns';
import { type CustomerQuery, customerList, narrowed, sorted } from './customerList';
import { saveClerkStore } from './saveCustomer';
import { type Visit, visits } from './visits';

export interface MonthFigures {
  OrderCount?: number;
  TotalPayables?: number;
  RetreatCount?: number;
  RetreatTotalPayables?: number;
}

/** A customer's latest order and latest visit. */
export interface LatestDeeds {
  Order?: {
    OddNumber?: string;
    Status?: number;
    PayStatus?: number;
    PayTypeId?: number;
    PayName?: string;
    AddTime?: string;
    Payables?: number;
    PayableIntegral?: number;
    DeductionIntegral?: number;
  } | null;
  Record?: Visit | null;
}

const V3_1 = { version: '3.1' };
const clerk = () => ({ ClerkId: user.fkId, Token: userToken() });

/** What the summary of a customer shows. */
const summary = {
  getStoreInfo: customerList.getStore,

  /** How many orders wait to be delivered and to be paid. */
  getStoreOrderCount: (storeId: number, done: Done<{ DeliveryCount?: number; ReceivablesCount?: number }>): void =>
    callRecord('clerk.order.customerreceivablesdelivery', { UserId: storeId }, done),

  /** `month`: "yyyy-MM". */
  getStoreStatistics: (storeId: number, month: string, done: Done<MonthFigures>): void =>
    callRecord('supplier.order.customerdetailnumber', { FKFlag: 1, FKId: storeId, QueryDate: month }, done, V3_1),

  getStoreLast: (storeId: number, done: Done<LatestDeeds>): void =>
    callRecord('clerk.custom.last', { ...clerk(), StoreId: storeId }, done),
};

/** What the server offers to clerks beside what the app's pages use. */
const offered = {
  getClerkInfo: (done: Done<Data>): void => callRecord('clerk.info.get', { ClerkId: user.fkId }, done),
  getClerkStatistics: (done: Done<Data>): void => callRecord('clerk.govern.statistics', clerk(), done),
  getClerkDepotList: (done: Done<Data[]>): void => callList('clerk.depot.list', { Token: userToken() }, done),
  saveStore: saveClerkStore,

  getClerkStorePage(
    query: Omit<CustomerQuery, 'passed' | 'current'> & { dateType?: 'day' | 'month' },
    done: Done<ListPage<Data>>,
  ): void {
    const { dateType, keyword, pageType = 0 } = query;
    const when = dateType === 'day' ? { todayorder: 1 } : dateType === 'month' ? { Current: 'month' } : {};
    const Condition = toXml({ ...when, ...(keyword && { Keyword: cdata(keyword) }) }) + narrowed(query);
    const fields = { PageType: pageType, ...whichPage(query), Orderby: sorted(query), Condition, Token: userToken() };
    callPage('clerk.govern.page', fields, done);
  },

  getClerkStockPage: (query: Paging & { keyword?: string }, done: Done<ListPage<Data>>): void =>
    callPage('clerk.stock.distribution', { ...clerk(), ...whichPage(query), Keyword: query.keyword || '' }, done),

  getClerkOrderGoodsPage(query: Paging & { storeId: number; keywords?: string }, done: Done<ListPage<Data>>): void {
    const fields = { UserId: query.storeId, Token: userToken(), ...whichPage(query), Keyword: query.keywords || '' };
    callPage('clerk.order.goodsselector', fields, done);
  },

  getClerkOrderPage(
    query: Paging & { storeId?: number; clerkId?: number; status?: number; keyword?: string; endTime?: string },
    done: Done<ListPage<Data>>,
  ): void {
    const { storeId, clerkId, status = 0, keyword = '', endTime } = query;
    const fields = {
      FromFKFlag: 1,
      ToFKFlag: user.fkFlag,
      ToFKId: user.fkId,
      ...whichPage(query),
      Status: status,
      SearchKeyword: keyword,
      SortField: 'o.Id',
      SortDirect: 'DESC',
      ...filled({ FKId: storeId, FromFKId: storeId, ClerkId: clerkId, endorderaddtime: endTime }),
    };
    callPage('order.order.listbybuyers', fields, done, { version: '2.0' });
  },

  submitRetreatApply: enterReturn('clerk.order.manualretreat'),

  submitMergePay({ orderIds, payTypeId }: { orderIds: string; payTypeId: number }, done: Done<Data>): void {
    const fields = { ...partyFields(), Token: userToken(), IsClerk: 1, OrderIds: orderIds, PayTypeId: payTypeId };
    callReply('order.trade.mergepay', fields, (reply) => {
      const merged = reply.Content as { Result?: number | string } | null;
      if (reply.Success && merged && Number(merged.Result) === 1) done(true, merged);
      else done(false, refusalText(reply, orElse('订单支付失败')));
    });
  },
};

/** A clerk's field work: customers, visits and what comes of them. */
export const ClerkService = { ...summary, ...visits, ...clerkReports, ...offered };
