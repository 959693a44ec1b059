import { refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';
import { book } from './prestore.ts';

type Of = { state: State };

interface Account {
  Id: number;
  StoreId: number;
  CreditMoney: number;
}

interface Bill {
  Id: number;
  AccountId: number;
  BeginDate: string;
  EndDate: string;
  LastRepayTime: string;
}

/** One line of a bill. `TypeId`: 0 an order paid on credit, 1 a refund, 2 a repayment. */
export interface CreditLine {
  Id: number;
  BillId: number;
  TypeId: 0 | 1 | 2;
  /** 0 order, 1 repayment, 2 refund. */
  DetailType: 0 | 1 | 2;
  OrderId: number;
  OddNumber: string;
  Name: string;
  PayAmount: number;
  PayTime: string;
  Remark: string;
}

/** A repayment that waits to be paid. */
export interface Repay {
  Id: number;
  AccountId: number;
  BillIds: number[];
  /** The orders that it pays; empty: whole bills. */
  Orders: number[];
  OddNumber: string;
  PaidType: number;
  RepayAmount: number;
  TotalAmount: number;
  OverdueAmount: number;
  Status: 'waiting' | 'paid' | 'cancelled';
}

interface Credit {
  accounts: Account[];
  /** Newest first. */
  bills: Bill[];
  lines: CreditLine[];
  repays: Repay[];
}

type NewLine = Pick<CreditLine, 'BillId' | 'TypeId' | 'PayAmount' | 'Name'> & Partial<CreditLine>;

function add(lines: CreditLine[], line: NewLine): void {
  const Id = lines.length + 1;
  const DetailType = ([0, 2, 1] as const)[line.TypeId];
  const OddNumber = `SX${String(Id).padStart(8, '0')}`;
  lines.unshift({ Id, DetailType, OrderId: 0, OddNumber, PayTime: stamp(new Date()), Remark: '', ...line });
}

const payment = (order: { Id: number; OddNumber: string }, PayAmount: number) => ({
  TypeId: 0 as const,
  OrderId: order.Id,
  OddNumber: order.OddNumber,
  Name: '订单授信支付',
  PayAmount,
});

/** Orders on account of the last thirty days stand in the newest bill; three older ones show how bills end. */
const credit = records((state): Credit => {
  const all: Credit = { accounts: [], bills: [], lines: [], repays: [] };
  const onAccount = state.orders.filter((order) => order.PayTypeId === 3 && order.PayStatus === 1);
  for (const store of state.stores.filter((one) => onAccount.some((order) => order.StoreId === one.Id))) {
    const AccountId = all.accounts.length + 1;
    all.accounts.push({ Id: AccountId, StoreId: store.Id, CreditMoney: 20000 * store.LevelId });
    for (let month = 3; month >= 0; month -= 1) {
      const Id = all.bills.length + 1;
      const from = -30 * (month + 1) + 1;
      all.bills.unshift({
        Id,
        AccountId,
        BeginDate: day(from, '00:00:00'),
        EndDate: day(from + 29, '23:59:59'),
        LastRepayTime: day(from + 44, '23:59:59'),
      });
      if (!month) {
        for (const order of onAccount.filter((one) => one.StoreId === store.Id).reverse()) {
          add(all.lines, { BillId: Id, ...payment(order, order.Payables), PayTime: order.PayTime });
        }
        continue;
      }
      const sums = [month * 310.5, 428 + month * 12];
      sums.forEach((sum, at) => {
        const order = {
          Id: 8000 + Id * 10 + at,
          OddNumber: `${day(from + 6 + at)
            .slice(0, 10)
            .replaceAll('-', '')}80${Id}${at}`,
        };
        add(all.lines, { BillId: Id, ...payment(order, sum), PayTime: day(from + 6 + at, '14:20:00') });
      });
      const Name = '缺货退款';
      add(all.lines, { BillId: Id, TypeId: 1, Name, PayAmount: 28, PayTime: day(from + 12, '10:05:00') });
      const due = cents(sums.reduce((sum, one) => sum + one, -28));
      const repaid = { BillId: Id, TypeId: 2 as const, Name: '账单还款', PayTime: day(from + 36, '09:40:00') };
      add(all.lines, { ...repaid, PayAmount: month > 1 ? due : 300 });
    }
  }
  return all;
});

const accountOf = (of: Of, storeId: number) => credit(of).accounts.find((one) => one.StoreId === storeId);

const linesOf = (of: Of, billId: number, typeId: number) =>
  credit(of).lines.filter((line) => line.BillId === billId && line.TypeId === typeId);

const sum = (lines: CreditLine[]) => cents(lines.reduce((total, line) => total + line.PayAmount, 0));

const waiting = (of: Of, billId: number) =>
  credit(of).repays.find((one) => one.Status === 'waiting' && one.BillIds.includes(billId));

const DAY = 86_400_000;

/** What is left of a bill, and the interest once its last day has passed: 0.05 % a day. */
function dueOf(of: Of, bill: Bill) {
  const due = cents(sum(linesOf(of, bill.Id, 0)) - sum(linesOf(of, bill.Id, 1)) - sum(linesOf(of, bill.Id, 2)));
  const late = Math.ceil((Date.now() - Date.parse(bill.LastRepayTime.replace(' ', 'T'))) / DAY);
  return { due, interest: due > 0 && late > 0 ? cents(due * 0.0005 * late) : 0 };
}

function toRow(of: Of, bill: Bill) {
  const { due, interest } = dueOf(of, bill);
  const AccountPaid = sum(linesOf(of, bill.Id, 2));
  const repay = waiting(of, bill.Id);
  const paying = repay && (repay.RepayAmount < due ? 1 : 2);
  return {
    ...bill,
    Status: paying ?? (due <= 0 && linesOf(of, bill.Id, 0).length ? 4 : AccountPaid ? 3 : 0),
    RepayAmount: sum(linesOf(of, bill.Id, 0)),
    RefundAmount: sum(linesOf(of, bill.Id, 1)),
    AccountPaid,
    ShouldOverdueAmount: interest,
  };
}

/** A store's limit and what is left of it; nothing for a store that buys without credit. */
export function creditOf(of: Of, storeId: number) {
  const account = accountOf(of, storeId);
  if (!account) return undefined;
  const owed = credit(of)
    .bills.filter((bill) => bill.AccountId === account.Id)
    .reduce((total, bill) => total + dueOf(of, bill).due, 0);
  return { Id: account.Id, CreditMoney: account.CreditMoney, EnbBalance: cents(account.CreditMoney - owed) };
}

export const billsOf = (of: Of, storeId: number) =>
  credit(of)
    .bills.filter((bill) => bill.AccountId === accountOf(of, storeId)?.Id)
    .map((bill) => toRow(of, bill));

export const billLines = linesOf;

/** Pays an order on account: it joins the store's newest bill. */
export function chargeCredit(of: Of, storeId: number, order: { Id: number; OddNumber: string }, amount: number): void {
  const account = creditOf(of, storeId) ?? refuse('您还没有开通授信账户');
  if (account.EnbBalance < amount) refuse('授信可用额度不足');
  const { bills, lines } = credit(of);
  const bill = bills.find((one) => one.AccountId === account.Id) ?? refuse('授信账单不存在');
  add(lines, { BillId: bill.Id, ...payment(order, amount) });
}

/** Takes what comes back for an order on account off its bill, as far as that is still owed, and answers with how much it was. */
export function refundCredit(of: Of, order: { Id: number; OddNumber: string }, amount: number): number {
  const { bills, lines } = credit(of);
  const paid = lines.find((line) => line.TypeId === 0 && line.OrderId === order.Id);
  const bill = bills.find((one) => one.Id === paid?.BillId);
  // The money for an order on account may have gone to staff: then it stands on no bill.
  if (!bill) return 0;
  const PayAmount = Math.min(amount, Math.max(0, dueOf(of, bill).due));
  const { OddNumber } = order;
  if (PayAmount > 0)
    add(lines, { BillId: bill.Id, TypeId: 1, OrderId: order.Id, OddNumber, Name: '订单退款', PayAmount });
  return PayAmount;
}

/** Opens a repayment of whole bills, or of some orders of one bill. */
export function askRepay(of: Of, storeId: number, amount: number, billIds: number[], orders: number[]): Repay {
  const { repays } = credit(of);
  const bills = billsOf(of, storeId).filter((bill) => billIds.includes(bill.Id));
  if (!bills.length || bills.length < billIds.length) refuse('账单不存在');
  if (bills.some((bill) => waiting(of, bill.Id))) refuse('账单正在还款中，请先完成支付');
  const due = cents(bills.reduce((total, one) => total + one.RepayAmount - one.RefundAmount - one.AccountPaid, 0));
  const interest = cents(bills.reduce((total, one) => total + one.ShouldOverdueAmount, 0));
  if (amount <= 0 || amount > cents(due + interest)) refuse('还款金额不能超过实际应还金额');
  const ordered = openOrders(of, billIds[0] ?? 0).filter((line) => orders.includes(line.OrderId));
  if (orders.length && sum(ordered) !== amount) refuse('还款金额与所选订单不符');
  const OverdueAmount = cents(Math.max(0, amount - due));
  const Id = repays.length + 1;
  const repay: Repay = {
    Id,
    AccountId: accountOf(of, storeId)?.Id ?? 0,
    BillIds: billIds,
    Orders: orders,
    OddNumber: `HK${stamp(new Date()).replace(/\D/g, '')}${Id}`,
    PaidType: interest > 0 ? 1 : 0,
    RepayAmount: amount,
    TotalAmount: cents(amount - OverdueAmount),
    OverdueAmount,
    Status: 'waiting',
  };
  repays.push(repay);
  return repay;
}

export const repayOf = (of: Of, repayId: number, billId = 0): Repay | undefined =>
  repayId ? credit(of).repays.find((one) => one.Id === repayId) : waiting(of, billId);

/** What the cashier is given for a repayment (sponsor type 4, the repayment's id). */
export const repaySign = (repay: Repay, storeId: number): string =>
  `data=20|2|0|1|${storeId}|${SITE.Proprietor}|${SITE.ProprietorId}|4|${repay.Id}|${repay.OddNumber}|${repay.RepayAmount}|1|1`;

/** What happens once a repayment has been paid: its money goes to its bills, the oldest first, and the rest to the balance. */
export function settleRepay(of: Of, repayId: number): void {
  const repay = repayOf(of, repayId);
  if (repay?.Status !== 'waiting') return refuse('还款单已失效');
  const { accounts, bills, lines } = credit(of);
  repay.Status = 'paid';
  let left = repay.TotalAmount;
  for (const bill of bills.filter((one) => repay.BillIds.includes(one.Id)).reverse()) {
    const part = cents(Math.min(left, dueOf(of, bill).due));
    left = cents(left - part);
    const { OddNumber } = repay;
    if (part > 0) add(lines, { BillId: bill.Id, TypeId: 2, OddNumber, Name: '账单还款', PayAmount: part });
  }
  // Goods may have come back since it was opened.
  const storeId = accounts.find((one) => one.Id === repay.AccountId)?.StoreId ?? 0;
  if (left > 0) book(of, storeId, { PayName: '退款', Remark: `${repay.OddNumber}多还的款项`, DepositMoney: left });
}

/** The orders of a bill with what is left of each. Money beyond what those that were repaid by themselves cost has paid the oldest. */
export function openOrders(of: Of, billId: number): CreditLine[] {
  const repaid = credit(of)
    .repays.filter((repay) => repay.Status === 'paid' && repay.BillIds.includes(billId))
    .flatMap((repay) => repay.Orders);
  const isRepaid = (line: CreditLine) => repaid.includes(line.OrderId);
  const [orders, refunds] = [linesOf(of, billId, 0), linesOf(of, billId, 1)];
  const back = refunds.filter((one) => !one.OrderId || isRepaid(one));
  let whole = cents(sum(linesOf(of, billId, 2)) + sum(back) - sum(orders.filter(isRepaid)));
  return orders
    .filter((line) => !isRepaid(line))
    .reverse()
    .map((line) => {
      const left = cents(line.PayAmount - sum(refunds.filter((one) => one.OrderId === line.OrderId)));
      const part = Math.min(left, whole);
      whole = cents(whole - part);
      return { ...line, PayAmount: cents(left - part) };
    })
    .filter((line) => line.PayAmount > 0)
    .reverse();
}
