import { now } from '@/core/utils/clock';
import { formatDateTime, readDate } from '@/core/utils/dates';
import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import type { CreditBill } from '@/services/payment/credit';

export const SETTLED = 4;

const texts: Record<number, string | undefined> = { 1: '待支付', 2: '待支付', 3: '部分还清', [SETTLED]: '已完成' };

export const getStatusText = (status: unknown): string => texts[num(status)] ?? '未还清';

/** A repayment has been asked for and waits to be paid. */
export const isPaying = ({ Status }: CreditBill): boolean => [1, 2].includes(num(Status));

/** Whether the bill can be repaid together with others. */
export const canJoin = ({ Status }: CreditBill): boolean => [0, 3].includes(num(Status));

/** What is left of a bill, without its interest and with it. */
export function dueOf(bill: CreditBill): { should: number; interest: number; total: number } {
  const should = toFloat(num(bill.RepayAmount) - num(bill.RefundAmount) - num(bill.AccountPaid));
  const interest = toFloat(bill.ShouldOverdueAmount);
  return { should, interest, total: toFloat(should + interest) };
}

export const isOverdue = ({ LastRepayTime }: CreditBill): boolean => readDate(LastRepayTime).getTime() < now();

export const periodOf = ({ BeginDate, EndDate }: CreditBill): string =>
  [BeginDate, EndDate].map((date) => formatDateTime(date, 'yyyy.MM.dd')).join(' - ');
