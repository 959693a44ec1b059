import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage, WRITES } from '@/core/http/http';
import { userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';

export interface CreditAccount {
  Id?: number;
  /** The limit, and what is left of it. */
  CreditMoney?: number;
  EnbBalance?: number;
}

export interface CreditBill {
  Id: number;
  AccountId: number;
  BeginDate?: string;
  EndDate?: string;
  /** The last day to repay it. */
  LastRepayTime?: string;
  /** 0 open, 1 and 2 a repayment is under way, 3 repaid in part, 4 settled. */
  Status?: number;
  /** The orders paid on credit, less refunds, less what is repaid, plus interest. */
  RepayAmount?: number;
  RefundAmount?: number;
  AccountPaid?: number;
  ShouldOverdueAmount?: number;
}

/** An order in a bill. */
export interface BillOrder {
  Id: number;
  OrderId?: number;
  OddNumber?: string;
  PayAmount?: number;
}

export interface BillLine {
  OddNumber?: string;
  Name?: string;
  /** 1 repayment, 2 refund, 3 refund to the prepaid balance, 4 refund notice, else an order. */
  DetailType?: number;
  PayAmount?: number;
  PayTime?: string;
  Remark?: string;
}

/** A repayment that waits to be paid. */
export interface Repayment {
  Id?: number;
  OddNumber?: string;
  /** 1 overdue, 2 interest, else ordinary. */
  PaidType?: number;
  RepayAmount?: number;
  TotalAmount?: number;
  OverdueAmount?: number;
  /** What the cashier is given, behind "data=". */
  PaySign?: string;
}

/** Buying on credit: the account, its bills and their repayment. */
export const CreditService = {
  /** A store without credit has no account. */
  getAccount: (done: Done<CreditAccount | null>): void =>
    callOptional('credit.account.get', { Token: userToken() }, done),

  getBillPage(
    query: { pageIndex?: number; pageSize?: number; accountId?: number; billType?: 0 | 1 },
    done: Done<ListPage<CreditBill>>,
  ): void {
    const fields = {
      ...whichPage(query),
      SortField: 'b.Id',
      SortDirect: 'DESC',
      billType: query.billType || 0,
      accountId: query.accountId || '',
      FKWay: 2,
      Token: userToken(),
    };
    callPage('credit.bill.list', fields, done);
  },

  /** The lines of a bill: 0 orders, 1 refunds, 2 repayments. */
  getBillOrderPage(
    query: { pageIndex?: number; pageSize?: number; accountId?: number; billId?: number; typeId?: number },
    done: Done<ListPage<BillLine>>,
  ): void {
    const fields = {
      ...whichPage(query),
      SortField: 'Id',
      SortDirect: 'DESC',
      accountId: query.accountId || '',
      typeId: query.typeId || 0,
      BillId: query.billId || 0,
      Token: userToken(),
    };
    callPage('credit.bill.orderlist', fields, done);
  },

  getBillDetailById: (billId: number, done: Done<CreditBill | null>): void =>
    callOptional('credit.bill.detail', { billId: billId || '', Token: userToken() }, done),

  getBillOrdersById: (billId: number, done: Done<BillOrder[]>): void =>
    callList('credit.bill.orders', { Id: billId || '', Token: userToken() }, done),

  /** The repayment itself, or the one that is under way for a bill. */
  loadRepay: ({ billId, repayId }: { billId?: number; repayId?: number }, done: Done<Repayment | null>): void =>
    callOptional(
      'credit.repay.pay',
      { billId: billId || 0, repayId: repayId || 0, StoreId: user.fkId, Token: userToken() },
      done,
    ),

  /** Asks for a repayment of whole bills, or of some orders of one bill. */
  requestRepay(
    repay: { amount: number | string; accountId: number; billIds: number[]; orderIds?: number[] },
    done: Done<{ Id?: number } | null>,
  ): void {
    const orders = repay.orderIds ?? [];
    const fields = {
      Amount: repay.amount || 0,
      accountId: repay.accountId || 0,
      billIds: repay.billIds.join(',') || 0,
      orderIds: orders.join(',') || 0,
      type: orders.length ? 1 : 0,
      Token: userToken(),
    };
    callOptional('credit.repay.prepay', fields, done, WRITES);
  },

  // Misspelt on the server.
  cancelRepay: (repayId: number, done: Done<unknown>): void =>
    call('credit.repay.canel', { Id: repayId || 0, Token: userToken() }, done),
};
