import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callNumber, callPage, callRecord, WRITES } from '@/core/http/http';
import { list, num } from '@/core/utils/read';
import type { Period } from '@/services/figures/clerkReports';
import { partyFields, userToken } from '@/services/identity';
import { filled, firstRow, type Paging, whichPage } from '@/services/paged';
import type { CashAccount } from '@/services/payment/bankAccounts';
import { sharing } from './sharing';

export interface DistributorFigures {
  CumulativeCommission?: number;
  UnSettlementCommission?: number;
  MonthCommission?: number;
  WithdrawableAmount?: number;
  AllDistributor?: number;
  MonthDistributor?: number;
  /** "integral" or 1: commission comes as points, else as money. */
  DistributionCommissionMode?: string | number;
}

/** What stands between a store and being a distributor. */
export interface DistributorLimit {
  Register?: unknown;
  Consume?: number;
  Target?: number;
  /** 0 not applied, 1 under review, 2 approved, below 0 refused. */
  ApplyStatus?: number;
}

export interface SubDistributor {
  DistributorId: number;
  Name?: string;
  addTime?: string;
  Cash?: number;
  POINT?: number;
}

export interface SubDistributorPage extends ListPage<SubDistributor> {
  /** How many there are on the first and the second layer. */
  counts: [number, number];
}

/** How a commission is paid: 2 in points, else in money. */
interface Earned {
  DistributionCommissionMode?: number;
  DistributionCommission?: number;
}

export interface ReferredOrder extends Earned {
  Id: number;
  Relationallevel?: number;
  BuyerName?: string;
  OddNumber?: string;
  PayTypeId?: number;
  OrderStatus?: number;
  PayStatus?: number;
  OrderTime?: string;
  AddTime?: string;
}

export interface ReferredGoods {
  GoodsPic?: string;
  ProductName?: string;
  SpecValue?: string;
  UnitPrice?: number;
  Quantity?: number;
  DistributionCommissionStr?: string;
}

export interface EarnedCommission extends Earned {
  CustomerLevel?: string;
  BuyerName?: string;
  OddNumber?: string;
  DistributionCommissionStr?: string;
  DefaultPic?: string;
  GoodsName?: string;
  SpecValue?: string;
  Price?: number;
  Quantity?: number;
  AddTime?: string;
  SettlementTime?: string;
}

export interface Withdrawal {
  DistributionMode?: number;
  Amount?: number;
  OddNumber?: string;
  Name?: string;
  AddTime?: string;
  AuditTime?: string;
  AuditReason?: string;
  ConfirmTime?: string;
  ConfirmReason?: string;
}

export interface ExpansionGoal {
  ExpandCompletionRatio?: number;
  NewExpandCount?: number;
  GoalExpandCount?: number;
}

/** 0 all time, 1 this week, 2 this month, 3 last month. */
type Ranked = Paging & { timeType?: 0 | 1 | 2 | 3 };

const ranked = (query: Ranked) => ({ TimeType: query.timeType ?? 0, ...whichPage(query), Token: userToken() });
const visitor = () => ({
  VisitorFlag: user.fkFlag,
  ManagerId: user.manager.ManagerId || 0,
  Token: userToken(),
});

/** How many customers the supplier's staff have won. */
const expansion = {
  getCustomerStatistics: (done: Done<{ ExpandCount?: number; CurMonthExpandCount?: number } | undefined>): void =>
    callList('supplier.expandcustomer.total', visitor(), firstRow(done)),

  getCompletionRatio: ({ dateType, dateTime }: Period, done: Done<ExpansionGoal>): void =>
    callRecord(
      'supplier.expandcustomer.completionratio',
      { ...visitor(), TimeType: dateType, TokerTime: dateTime },
      done,
    ),

  getAddCustomerReport: ({ dateType, dateTime }: Period, done: Done<{ Label: string; CustomCount?: number }[]>): void =>
    callList('supplier.expandcustom.statistics', { Token: userToken(), DateType: dateType, QueryDate: dateTime }, done),
};

/** The referral scheme: who brings customers earns a commission on what they buy. */
export const DistributionService = {
  ...sharing,
  ...expansion,

  getDistributionStatistics: (done: Done<DistributorFigures | undefined>): void =>
    callList('distribution.distributor.datastatistics', { ...visitor(), VisitorId: user.fkId }, firstRow(done)),

  /** Here a month is 1, a quarter 2 and a year 3. */
  getDistributorAddCustomerReport: (
    { dateType, dateTime }: Period,
    done: Done<{ AuditTime: string; DistributorCount?: number }[]>,
  ): void =>
    callList(
      'distribution.distributor.addcustomersummary',
      { Token: userToken(), DateType: dateType - 1, QueryDate: dateTime },
      done,
    ),

  getDistributorLimit: (done: Done<DistributorLimit>): void =>
    callRecord('distribution.distributor.limit', { Token: userToken() }, done),

  /** Answers with 2 when the application is approved at once. `again`: after a refusal. */
  applyDistributor: (again: boolean, done: Done<number>): void =>
    callNumber('distribution.distributor.apply', { retry: again ? 1 : 0, Token: userToken() }, done, WRITES),

  getSubDistributorPage(query: Paging & { layer?: 1 | 2 }, done: Done<SubDistributorPage>): void {
    const { layer = 1 } = query;
    const fields = { Layer: layer, ...whichPage(query), Token: userToken() };
    callRecord<{ data?: unknown; layonecount?: number; laytwocount?: number }>(
      'distribution.distributor.subdistributor',
      fields,
      (ok, page) => {
        if (!ok) return done(false, page);
        const counts: [number, number] = [num(page.layonecount), num(page.laytwocount)];
        done(true, { rows: list(page.data), total: counts[layer - 1], counts });
      },
    );
  },

  getDistributionOrderPage: (query: Paging & { keyword?: string }, done: Done<ListPage<ReferredOrder>>): void =>
    callPage(
      'distribution.distributor.order',
      { Keyword: query.keyword || '', ...whichPage(query), Token: userToken() },
      done,
    ),

  getDistributionOrderProductPage: (query: Paging & { orderId: number }, done: Done<ListPage<ReferredGoods>>): void =>
    callPage(
      'distribution.distributor.products',
      { DistributionOrderId: query.orderId, ...whichPage(query), Token: userToken() },
      done,
    ),

  /** Commissions to be settled (1) or settled (2): the user's own, or those earned through one sub-distributor. */
  getDistributionCommissionPage(
    query: Paging & { status?: 1 | 2; distributorId?: number },
    done: Done<ListPage<EarnedCommission>>,
  ): void {
    const { status = 1, distributorId = 0 } = query;
    const through = distributorId > 0 ? 'subdistributioncommission' : 'distributioncommission';
    const fields = {
      Status: status,
      ...whichPage(query),
      Token: userToken(),
      ...filled({ DistributorId: distributorId }),
    };
    callPage(`distribution.distributor.${through}`, fields, done);
  },

  getDistributionInviteRankPage: (query: Ranked, done: Done<ListPage<{ Name?: string; count?: number }>>): void =>
    callPage('distribution.distributor.rank', ranked(query), done),

  getDistributionCommissionRankPage: (
    query: Ranked,
    done: Done<ListPage<{ Name?: string; AmountCount?: number; IntegralCount?: number }>>,
  ): void => callPage('distribution.distributor.commission', ranked(query), done),

  /** Asks for earned commission; account 0 means points, or the balance with the supplier. */
  applyCashOut(
    { inPoints, amount, cashAccountId = 0 }: { inPoints: boolean; amount: number | string; cashAccountId?: number },
    done: Done<unknown>,
  ): void {
    const DistributionCommissionMode = inPoints ? 'integral' : 'cash';
    const fields = { DistributionCommissionMode, Amount: amount, CashAccountId: cashAccountId, Token: userToken() };
    call('distribution.distributor.distributionwithdrawadd', fields, done);
  },

  /** Withdrawals under review (1), approved (2), paid (3) or refused (0). */
  getDistributionCashListPage: (query: Paging & { status: 0 | 1 | 2 | 3 }, done: Done<ListPage<Withdrawal>>): void =>
    callPage(
      'distribution.distributor.distributionwithdrawlist',
      { Status: query.status, ...whichPage(query), Token: userToken() },
      done,
    ),

  getDistributionAccountList: (done: Done<CashAccount[]>): void =>
    callList('finance.cashaccount.distributionlist', { Token: userToken(), ...partyFields(), UserId: 0 }, done),
};
