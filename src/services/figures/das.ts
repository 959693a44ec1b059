import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callOptional, callPage } from '@/core/http/http';
import { num, text } from '@/core/utils/read';
import { userToken } from '@/services/identity';
import { figuresOf, firstRow, type Paging, whichPage } from '@/services/paged';

/** The figures of a period, by name, in the order in which the server lists them. */
export type Overall = Partial<
  Record<'customers' | 'orders' | 'payables' | 'visit_customers' | 'visit_pages' | 'visit_views', number>
>;

/** A customer as the lists of the statistics know it. */
export interface DasCustomer {
  userId: number;
  name: string;
  code: string;
  tel: string;
}

export interface NewCustomer extends DasCustomer {
  addTime?: string;
}

export interface ReturningCustomer extends DasCustomer {
  views?: number;
  /** The page on which the customer left. */
  pageTitle?: string;
  viewTime?: string;
  terminalId?: number | string;
}

/** A customer with whom something is to be done; which of the fields stand there goes by the kind of warning. */
export interface WarnedCustomer extends DasCustomer {
  AddTime?: string;
  LoginTime?: string;
  VisitTime?: string;
  orders?: number;
  payables?: number;
  maxPayables?: number;
}

export interface CustomerFigures {
  registerTime?: string;
  /** Of the last order. */
  orderTime?: string;
  orders?: number;
  payables?: number;
}

export interface ViewedPage {
  pageTitle?: string;
  views?: number;
  /** The product, on the page of one. */
  detailText?: string;
  terminalId?: number | string;
  lastViewTime?: string;
}

/** Customers who were active within 7 days, and who were not for more than 7 and 15. */
export interface Activity {
  lt7?: number;
  gt7?: number;
  gt15?: number;
}

/** Customers whose debts are older than so many days. */
export interface Debts {
  customers?: number;
  days: number;
  orders?: number;
  payables?: number;
}

/** 1 logins, 2 orders, 3 visits, 4 debts; below 0 who has been inactive. */
export type WarnKind = 1 | -1 | 2 | -2 | 3 | -3 | 4;

type DaysPage = Paging & { days?: number };

const V3_1 = { version: '3.1' };
const site = () => ({ Token: userToken(), proprietorId: dns.proprietorId });
const visitor = () => ({ ClerkId: user.fkId, Token: userToken() });

const asked = (query: DaysPage) => {
  const { PageIndex: pageIndex, PageSize: pageSize } = whichPage(query);
  return { pageIndex, pageSize, days: query.days || 0, ...site() };
};

/** The operations name a customer's fields in two ways. */
const toCustomer = <T extends DasCustomer>(row: Data): T =>
  ({
    ...row,
    userId: num(row.userId ?? row.Id),
    name: text(row.name) || text(row.Name),
    code: text(row.code) || text(row.Code),
    tel: text(row.tel) || text(row.Tel),
  }) as T;

const customers = <T extends DasCustomer>(done: Done<ListPage<T>>): Done<ListPage<Data>> =>
  reading(({ rows, total }) => ({ rows: rows.map((row) => toCustomer<T>(row)), total }), done);

const WARNINGS = { 1: 'marketing.customer.logins', 2: 'store.order.statistics.page', 4: 'marketing.customer.arrears' };

/** What customers do in the mall, and who has gone quiet. */
export const DasService = {
  getOverall: (type: 'day' | 'week' | 'month' | 'year', done: Done<Overall>): void =>
    callOptional(
      'marketing.customer.overall',
      { type, Token: userToken(), ProprietorId: dns.proprietorId },
      figuresOf(done),
    ),

  /** How many customers registered, day by day. */
  getCustomerOverall: (days: number, done: Done<{ legend: string[]; customers: number[] }>): void =>
    callOptional<Data>(
      'marketing.increase.customer',
      { days, ...site() },
      figuresOf(
        reading((counts) => ({ legend: Object.keys(counts), customers: Object.values(counts).map(num) }), done),
      ),
    ),

  getOrderOverall: (days: number, done: Done<{ legend?: string[]; payables?: number[]; orders?: number[] }>): void =>
    callOptional('marketing.increase.order', { days, ...site() }, figuresOf(done)),

  /** Newly registered customers. */
  getRecruitPage: (query: DaysPage & { keyword?: string }, done: Done<ListPage<NewCustomer>>): void =>
    callPage('marketing.customer.norder', { ...asked(query), keyword: query.keyword || '' }, customers(done)),

  /** Customers who came back to the mall. */
  getVisitPage: (query: DaysPage, done: Done<ListPage<ReturningCustomer>>): void =>
    callPage('marketing.customer.comeback', asked(query), customers(done)),

  getVisitDetail: (storeId: number, done: Done<CustomerFigures>): void =>
    callOptional('marketing.customer.statistics', { storeId: storeId || 0, ...site() }, figuresOf(done)),

  /** The pages that a customer looked at; `views` counts those of the day. */
  getCustomerVisited(
    query: Paging & { userId: number; type: 'day' | 'product' | 'other' },
    done: Done<ListPage<ViewedPage> & { views: number }>,
  ): void {
    const { days: _, ...page } = asked(query);
    callOptional<{ count?: number; data?: ViewedPage[]; views?: number }>(
      'marketing.customer.visited',
      { storeId: query.userId, category: query.type, ...page },
      figuresOf(
        reading(({ count, data, views }) => ({ rows: data ?? [], total: num(count), views: num(views) }), done),
      ),
    );
  },

  getCustomerLoginOverall: (done: Done<Activity | undefined>): void =>
    callList('marketing.statistics.login', site(), firstRow(done)),

  getCustomerOrderOverall: (done: Done<Activity | undefined>): void =>
    callList('store.order.latesituation', site(), firstRow(done), V3_1),

  getCustomerVisitOverall: (done: Done<Activity>): void =>
    callOptional<{ VisitInSevenDay?: number; VisitOutSevenDay?: number; VisitOutFifteenDay?: number }>(
      'supplier.signbook.visitwarn',
      visitor(),
      figuresOf(
        reading((of) => ({ lt7: of.VisitInSevenDay, gt7: of.VisitOutSevenDay, gt15: of.VisitOutFifteenDay }), done),
      ),
      V3_1,
    ),

  getCustomerDebtOverall: (done: Done<Debts[]>): void => callList('marketing.statistics.arrears', site(), done),

  /** The customers behind a warning; `days` as the warning counts them. */
  getWarnPage(query: DaysPage & { type: WarnKind }, done: Done<ListPage<WarnedCustomer>>): void {
    const kind = Math.abs(query.type) as 1 | 2 | 3 | 4;
    if (kind !== 3) return callPage(WARNINGS[kind], asked(query), customers(done), kind === 2 ? V3_1 : undefined);
    const api = query.type > 0 ? 'supplier.signbook.daysin' : 'supplier.signbook.daysout';
    callPage(api, { ...visitor(), Days: query.days || 0, ...whichPage(query) }, customers(done), V3_1);
  },
};
