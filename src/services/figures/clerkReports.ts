import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callPage, callRecord } from '@/core/http/http';
import { list, num, record, text } from '@/core/utils/read';
import { cdata, toXml } from '@/core/utils/xml';
import { partyFields, userToken } from '@/services/identity';
import { filled, type Paging, whichPage } from '@/services/paged';

/** A day, month, quarter or year with its text: "2026-05-08", "2026-05", "2026-2", "2026". */
export interface Period {
  dateType: 1 | 2 | 3 | 4;
  dateTime: string;
}

type PeriodPage = Paging & Period;
type OfClerk = Period & { clerkId: number };
/** 1 counts orders, 2 adds up their amounts. */
type Measured = OfClerk & { type: 1 | 2 };

/** One point of a curve. */
export interface Point {
  Label: string;
  count?: number;
}

export interface VisitReportRow {
  ClerkId: number;
  ClerkName?: string;
  Face?: string;
  /** Customers visited, and visits. */
  ClientCount?: number;
  RecordCount?: number;
  /** In percent of the clerk's customers. */
  CoverRate?: number;
  GoalCount?: number;
}

export interface CustomerVisitReport {
  CustomerCount?: number;
  SignCount?: number;
  CoverRate?: number;
  FinishRate?: number;
  Detail?: { Label: string; CustomerCount?: number }[];
}

export interface CustomerOrderReport {
  OrderCustomerCount?: number;
  GovernCustomerCount?: number;
  Detail?: { Label: string; OrderCustomerCount?: number }[];
}

/** What a clerk was to sell and collect, and how much of it is done, in percent. */
export interface SalesGoal {
  Goal?: number;
  BackMoneyGoal?: number;
  SalesCompletionRate?: number;
  BackMoneyCompletionRate?: number;
}

export interface SalesReport {
  OrderCount?: number;
  ReceivedCount?: number;
  OrderSource?: { SourceName: string; SourceCount?: number }[];
  OrderType?: { TypeName: string; TypeCount?: number }[];
  PaymentType?: { PaymentName: string; PaymentCount?: number }[];
  ReceivedAmount?: { PaymentName: string; PayablesCount?: number }[];
}

export interface Receipt {
  PaymentName?: string;
  TotalAmount?: number;
  UserName?: string;
  OddNumber?: string;
  AddTime?: string;
}

export interface CommissionReport {
  TotalAmount?: number;
  SalesAmount?: number;
  ManagementAmount?: number;
  UnSettleAmount?: number;
  CurrentMonthSalesAmount?: number;
  Sale_Year_Ratio?: number | string;
  Sale_Month_Ratio?: number | string;
  CurrentMonthPercentage?: number;
  Percentage_Year_Ratio?: number | string;
  Percentage_Month_Ratio?: number | string;
}

export interface Commission {
  PercentageType?: string;
  PercentageAmount?: number;
  OrderNumber?: string;
  ProductName?: string;
  CategoryName?: string;
  GenerateTime?: string;
  SettleTime?: string;
  SettleStatus?: string;
}

export interface CommissionPage extends ListPage<Commission> {
  /** The period that the rows cover, and what they come to. */
  query_date: string;
  amount: number;
}

export interface ReceiptQuery extends Paging {
  clerkId: number;
  /** 1 this week, 2 month, 3 quarter, 4 year. */
  dateType?: number;
  paymentId?: number;
  customerId?: number;
  beginTime?: string;
  endTime?: string;
}

export interface CommissionQuery extends Paging {
  clerkId: number;
  isSettle: 0 | 1;
  customerId?: number;
  /** 0 for managing, 1 for selling; -1 both. */
  percentageType?: number;
  beginTime?: string;
  endTime?: string;
  /** An order's number. */
  keyword?: string;
}

export interface PaymentKind {
  Id: number;
  Name: string;
  Icon?: string;
  /** Whose channel takes the money. */
  ChannelId?: number;
}

const V3_1 = { version: '3.1' };

const party = () => ({ Token: userToken(), ...partyFields() });
const inPeriod = ({ dateType, dateTime }: Period) => ({ DateType: dateType, QueryDate: dateTime });
const ofClerk = (query: OfClerk) => ({ ClerkId: query.clerkId, Token: userToken(), ...inPeriod(query) });
const measured = (query: Measured) => ({ ...ofClerk(query), Type: query.type });

/** A page whose rows lie one level deeper, in `detail`. */
interface DetailPage {
  count?: number;
  data?: { detail?: unknown; query_date?: string; amount?: number };
}

/** What clerks and their customers have achieved. */
export const clerkReports = {
  /** Clerks by their visits. */
  getSignBookReport(
    query: PeriodPage & {
      keyword?: string;
      reorderType?: 'customerAsc' | 'customerDesc' | 'recordAsc' | 'recordDesc';
    },
    done: Done<ListPage<VisitReportRow>>,
  ): void {
    const { keyword, dateType, dateTime, reorderType = 'customerDesc' } = query;
    const Condition = toXml({ Keyword: cdata(keyword), DateType: dateType, SignDate: dateTime });
    const fields = { ...party(), ...whichPage(query), QueryType: 1, ReorderType: reorderType, Condition };
    callPage('supplier.signbook.report', fields, done, V3_1);
  },

  /** The ranking of the clerks' visits. */
  getClerkVisitPage(query: PeriodPage, done: Done<ListPage<VisitReportRow>>): void {
    const Condition = toXml({ DateType: query.dateType, SignDate: query.dateTime });
    callPage('supplier.signbook.report', { ...party(), ...whichPage(query), Condition }, done, V3_1);
  },

  /** The ranking of what the clerks' customers ordered. */
  getClerkAchievementPage(
    query: PeriodPage,
    done: Done<ListPage<{ Face?: string; Name?: string; Count?: number; Payables?: number }>>,
  ): void {
    const period = { ReportType: query.dateType, ReportTime: query.dateTime };
    callPage('clerk.govern.performance', { ...party(), ...whichPage(query), ...period }, done);
  },

  /** The ranking of the customers that clerks brought. */
  getClerkTokerPage(query: PeriodPage, done: Done<ListPage<{ Face?: string; Name?: string; count?: number }>>): void {
    const period = { TimeType: query.dateType, TokerTime: query.dateTime };
    callPage('supplier.expandcustom.page', { ...party(), ...whichPage(query), ...period }, done);
  },

  /** The ranking of the customers by what they bought. */
  getClerkPurchasePage(
    query: Paging & {
      periodType: 'thisday' | 'thisweek' | 'thismonth' | 'thisquarter' | 'thisyear';
      orderby: 'asc' | 'desc';
    },
    done: Done<ListPage<{ Name?: string; Payables?: number }>>,
  ): void {
    const fields = {
      Token: userToken(),
      ToFKFlag: user.fkFlag,
      ToFKId: user.fkId,
      ...whichPage(query),
      Condition: toXml({ passed: 1, period: query.periodType }),
      Orderby: toXml({ productamount: query.orderby }),
    };
    callPage('supplier.customer.storepurchasetop', fields, done, V3_1);
  },

  getCustomerVisitReport: (period: Period, done: Done<CustomerVisitReport>): void =>
    callRecord('supplier.signbook.customercountreport', ofClerk({ ...period, clerkId: user.fkId }), done, V3_1),

  getCustomerOrderReport: (period: Period, done: Done<CustomerOrderReport>): void =>
    callRecord('order.customer.countreport', { Token: userToken(), ...inPeriod(period) }, done, V3_1),

  getPerformanceGoalReport: (query: OfClerk, done: Done<SalesGoal[]>): void =>
    callList('clerk.performance.goal', ofClerk(query), done),

  getAchievementReport: (query: Measured, done: Done<SalesReport>): void =>
    callRecord('clerk.clerk.salesperformance', measured(query), done),

  getAchievementCurve: (query: Measured, done: Done<Point[]>): void =>
    callList('clerk.order.performancecurve', measured(query), done),

  /** The payments that a clerk's customers made. */
  getAchievementDetail(query: ReceiptQuery, done: Done<ListPage<Receipt>>): void {
    const { clerkId, dateType = 2, paymentId, customerId, beginTime, endTime } = query;
    const fields = {
      ClerkId: clerkId,
      Token: userToken(),
      DateType: dateType,
      ...whichPage(query),
      ...filled({
        PaymentId: paymentId,
        CustomerId: customerId,
        StartTime: beginTime && `${beginTime} 00:00:00`,
        EndTime: endTime && `${endTime} 23:59:59`,
      }),
    };
    callRecord<DetailPage>('clerk.clerk.receiveddetail', fields, (ok, page) =>
      ok ? done(true, { rows: list(record(page.data).detail), total: num(page.count) }) : done(false, page),
    );
  },

  getPerformanceReport: (clerkId: number, done: Done<CommissionReport>): void =>
    callRecord('clerk.performance.percentage', { ClerkId: clerkId, Token: userToken() }, done),

  getPerformanceCurve: (query: OfClerk, done: Done<{ SalesRoyalty?: Point[]; ManageRoyalty?: Point[] }>): void =>
    callRecord('clerk.performance.percentagecurve', ofClerk(query), done),

  /** A clerk's commissions, one by one. */
  getPerformanceDetail(query: CommissionQuery, done: Done<CommissionPage>): void {
    const { clerkId, isSettle, customerId, percentageType = -1, beginTime, endTime, keyword } = query;
    const fields = {
      ClerkId: clerkId,
      Token: userToken(),
      IsSettle: isSettle,
      ...whichPage(query),
      ...(percentageType >= 0 && { PercentageType: percentageType }),
      ...filled({ CustomerId: customerId, StartTime: beginTime, EndTime: endTime, OrderNumber: keyword }),
    };
    callRecord<DetailPage>('clerk.performance.percentagedetail', fields, (ok, page) => {
      if (!ok) return done(false, page);
      const { detail, query_date, amount } = record<NonNullable<DetailPage['data']>>(page.data);
      done(true, { rows: list(detail), total: num(page.count), query_date: text(query_date), amount: num(amount) });
    });
  },

  getClerkPaymentList: (done: Done<PaymentKind[]>): void => callList('payment.kind.list', { Token: userToken() }, done),
};
